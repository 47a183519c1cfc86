import { queryOptions } from '@tanstack/react-query'
import { merchantShipmentsRepository as repository, type ShipmentFilters } from './merchant-shipments-repository'

export const merchantShipmentsQuery = ({ status = 'ALL', query = '', deliveryMethod = 'ALL' }: ShipmentFilters = {}) =>
  queryOptions({
    queryKey: ['merchant', 'shipments', status, query.trim(), deliveryMethod],
    queryFn: () => repository.getMerchantShipments({ status, query, deliveryMethod }),
  })

export const merchantShipmentDetailQuery = (id: string) =>
  queryOptions({ queryKey: ['merchant', 'shipment', id], queryFn: () => repository.getMerchantShipmentDetail(id) })

export const merchantDriversQuery = () =>
  queryOptions({ queryKey: ['merchant', 'drivers'], queryFn: () => repository.getMerchantDeliveryDrivers() })
