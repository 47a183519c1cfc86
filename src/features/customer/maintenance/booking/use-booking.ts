import { useState } from 'react'
import type { SecureUploadedFile } from '@/core/files/secure-files'
import { addDays, adenDay } from '@/core/time/aden-time'
import { personalDraft } from '@/data/auth/personal-draft'
import { availabilityQuery, bookingOptionsQuery } from '@/data/maintenance/appointments/appointments-queries'
import type { TimeChoice } from '@/data/maintenance/appointments/appointments-repository'
import type { BookableWorkshop, FreeSlot } from '@/data/maintenance/appointments/booking-offer'
import { usePageData } from '@/shell/page/use-page-data'
import { type Fields, same, useFields } from '@/ui/fields/use-fields'

/** The workshop and service in the page's address. */
export type BookingWish = { organizationId: string; serviceId: string }

const blank = {
  organizationId: '',
  serviceId: '',
  branchId: '',
  vehicleId: '',
  anyTechnician: true,
  technicianId: '',
  date: '',
  /** The slot, with what it was offered for. */
  picked: null as { slot: FreeSlot; under: TimeChoice } | null,
  problemDescription: '',
  customerNote: '',
  photos: [] as readonly SecureUploadedFile[],
}

const withId = <Row extends { id: string }>(rows: readonly Row[] = [], id: string) => rows.find(row => row.id === id)
const onlyOne = <Row>(rows: readonly Row[] = []) => (rows.length === 1 ? rows[0] : undefined)

/**
 * The form holds what the customer chose; whatever they have not chosen follows from the server's answers. What is no
 * longer offered is asked for anew: another workshop or branch must not take its place unseen. A slot counts only for
 * the branch, technician and day that it was offered for.
 */
export function useBooking(catalog: BookableWorkshop[], wish: BookingWish) {
  const form: Fields<typeof blank> = useFields(
    { ...blank, ...wish },
    {
      organizationId: (): string | false => !workshop && 'اختر الورشة',
      serviceId: (): string | false => !service && 'اختر الخدمة',
      branchId: (): string | false => !branch && 'اختر الفرع',
      vehicleId: (): string | false =>
        !!options.data?.requiresVehicle && !vehicle && 'اختر السيارة المطلوبة لهذه الخدمة',
      technicianId: (): string | false => choosesTechnician && !technician && 'اختر الفني أو فعّل أي فني',
    },
    { draft: personalDraft(`brintova.booking.${wish.organizationId}.${wish.serviceId}`) },
  )
  const { values } = form

  // An address may name the workshop by its public identifier; the catalog then holds that one alone.
  const isWished = values.organizationId === wish.organizationId
  const workshop = withId(catalog, values.organizationId) ?? (isWished ? onlyOne(catalog) : undefined)
  const service = values.serviceId ? withId(workshop?.services, values.serviceId) : onlyOne(workshop?.services)
  const offer = { organizationId: workshop?.id ?? '', serviceId: service?.id ?? '' }

  const options = usePageData(bookingOptionsQuery({ ...offer, branchId: values.branchId }))
  const { branches = [], vehicles = [], technicians = [] } = options.data ?? {}
  const branchId = values.branchId || values.picked?.under.branchId
  const branch = branchId ? withId(branches, branchId) : branches[0]
  const vehicle = values.vehicleId
    ? withId(vehicles, values.vehicleId)
    : (vehicles.find(one => one.isDefault) ?? vehicles[0])
  const allowsTechnicianSelection = branch?.allowsTechnicianSelection ?? true
  const choosesTechnician = allowsTechnicianSelection && !values.anyTechnician
  const technician = choosesTechnician ? withId(technicians, values.technicianId) : undefined

  // Midnight must not take the chosen slot away.
  const [openedOn] = useState(() => adenDay())
  const date = values.date >= openedOn ? values.date : addDays(openedOn, 1)
  const choice = { ...offer, branchId: branch?.id ?? '', technicianId: technician?.id ?? '', date }
  const days = usePageData(availabilityQuery(choice))

  return {
    ...{ openedOn, form, catalog, workshop, service, options, branch, vehicle, technician, choice, days },
    allowsTechnicianSelection,
    choosesTechnician,
    slot: values.picked && same(values.picked.under, choice) ? values.picked.slot : null,
    /** The car and the day that were proposed are chosen with it, so a reload finds the same booking. */
    pick: (slot: FreeSlot) => form.set({ picked: { slot, under: choice }, vehicleId: vehicle?.id ?? '', date }),
    /** A change of what the slots depend on. */
    choose: (changes: Partial<typeof blank>) => form.set({ ...changes, picked: null }),
  }
}

export type Booking = ReturnType<typeof useBooking>
