import { queryOptions } from '@tanstack/react-query'
import { firstText } from '@/core/read/read'
import { logisticsRepository } from './logistics-repository'

/** Whose list of shipments it is. */
export type ShipmentsMode = 'customer' | 'driver' | 'admin'

export const readShipments = (mode: ShipmentsMode) =>
  ({
    customer: logisticsRepository.getMyShipments,
    driver: logisticsRepository.getDriverShipments,
    admin: logisticsRepository.getAdminShipments,
  })[mode]()

/** A page that is opened again shows the last list at once, while the new one is on its way. */
export const shipmentsQuery = (mode: ShipmentsMode) =>
  queryOptions({
    queryKey: ['logistics', 'shipments', mode],
    queryFn: () => readShipments(mode),
    gcTime: Number.POSITIVE_INFINITY,
    staleTime: 20_000,
  })

export const shippingCompanyNamesQuery = () =>
  queryOptions({
    queryKey: ['logistics', 'companies'],
    queryFn: async () =>
      (await logisticsRepository.getShippingCompanies()).map(company => firstText(company, 'nameAr', 'nameEn', 'name')),
  })

export const driverNamesQuery = () =>
  queryOptions({
    queryKey: ['logistics', 'drivers'],
    queryFn: async () => (await logisticsRepository.getDrivers()).map(driver => firstText(driver, 'fullName', 'name')),
  })

export const liveTrackingQuery = (shipmentId: string) =>
  queryOptions({
    queryKey: ['logistics', 'live', shipmentId],
    queryFn: () => logisticsRepository.getShipmentLiveTracking(shipmentId),
  })

export const adminLiveTrackingQuery = () =>
  queryOptions({ queryKey: ['logistics', 'all-live'], queryFn: () => logisticsRepository.getAdminLiveTracking() })
