import { queryOptions } from '@tanstack/react-query'
import { queryClient } from '@/data/query/query-client'
import type { MerchantShipmentsResponse } from './merchant-shipment'
import type { ShipmentFilters } from './merchant-shipments-repository'

/** The orders' list shows its drivers' names from here, but not before its first rows. */
const load = async () => (await import('./merchant-shipments-repository')).merchantShipmentsRepository

export const merchantShipmentsQuery = ({ status = 'ALL', query = '', deliveryMethod = 'ALL' }: ShipmentFilters = {}) =>
  queryOptions({
    queryKey: ['merchant', 'shipments', status, query.trim(), deliveryMethod],
    queryFn: async () => (await load()).getMerchantShipments({ status, query, deliveryMethod }),
  })

/** Shows an accepted edit at once: a form opened on old values would not send one that is changed back. */
export const changeShipmentsDesk = (change: (desk: MerchantShipmentsResponse) => Partial<MerchantShipmentsResponse>) =>
  queryClient.setQueriesData<MerchantShipmentsResponse>(
    { queryKey: ['merchant', 'shipments'] },
    desk => desk && { ...desk, ...change(desk) },
  )

export const merchantShipmentDetailQuery = (id: string) =>
  queryOptions({
    queryKey: ['merchant', 'shipment', id],
    queryFn: async () => (await load()).getMerchantShipmentDetail(id),
  })

export const merchantDriversQuery = () =>
  queryOptions({ queryKey: ['merchant', 'drivers'], queryFn: async () => (await load()).getMerchantDeliveryDrivers() })
