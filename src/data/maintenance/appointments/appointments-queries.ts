import { queryOptions } from '@tanstack/react-query'
import {
  type AppointmentFilters,
  type OfferChoice,
  workshopAppointmentsRepository as repository,
  type TimeChoice,
} from './appointments-repository'

export const bookingCatalogQuery = (organizationId: string) =>
  queryOptions({
    queryKey: ['appointments', 'catalog', organizationId],
    queryFn: () => repository.catalog(organizationId),
  })

export const bookingOptionsQuery = (choice: OfferChoice) =>
  queryOptions({
    queryKey: ['appointments', 'options', choice],
    queryFn: () => repository.options(choice),
    enabled: Boolean(choice.organizationId && choice.serviceId),
  })

export const availabilityQuery = (choice: TimeChoice) =>
  queryOptions({
    queryKey: ['appointments', 'availability', choice],
    queryFn: () => repository.availability(choice),
    enabled: Boolean(choice.organizationId && choice.serviceId && choice.branchId),
  })

export const myAppointmentsQuery = (status: string) =>
  queryOptions({ queryKey: ['appointments', 'mine', status], queryFn: () => repository.mine(status) })

export const customerAppointmentQuery = (id: string) =>
  queryOptions({ queryKey: ['appointments', 'own', id], queryFn: () => repository.customerDetail(id) })

export const workshopAppointmentsQuery = (filters: AppointmentFilters) =>
  queryOptions({ queryKey: ['workshop', 'appointments', filters], queryFn: () => repository.workshopList(filters) })

export const bookingsAheadQuery = (filters: Parameters<typeof repository.bookingsAhead>[0]) =>
  queryOptions({ queryKey: ['workshop', 'bookings-ahead', filters], queryFn: () => repository.bookingsAhead(filters) })

export const workshopAppointmentQuery = (id: string) =>
  queryOptions({ queryKey: ['workshop', 'appointment', id], queryFn: () => repository.workshopDetail(id) })
