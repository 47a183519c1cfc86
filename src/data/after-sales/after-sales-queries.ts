/*
 * Pairs each after-sales read with a react-query cache key, so that the same data is fetched once
 * and can be invalidated by key. A fetch goes to the shared repository, and its raw maps become
 * models here, except for the summary, which is reshaped in place. What depends on an order is
 * keyed under `['orders', orderId]`, the rest under `['after-sales']`. A list's key is the start
 * of its details' keys, so invalidating `['after-sales', 'returns']` by prefix also reaches each
 * cached return.
 */
import { queryOptions } from '@tanstack/react-query'
import { firstText } from '@/core/read/read'
import { afterSalesRepository as repository } from '@/data/after-sales/after-sales-repository'
import { CustomerDisputeModel, CustomerDisputeOptionsModel } from './dispute-models'
import { CustomerReturnOptionsModel, CustomerReturnRequestModel } from './return-models'

export const returnOptionsQuery = (orderId: string) =>
  queryOptions({
    queryKey: ['orders', orderId, 'return-options'],
    queryFn: async () => CustomerReturnOptionsModel.fromMap(await repository.getReturnOptions(orderId)),
  })

export const customerReturnsQuery = () =>
  queryOptions({
    queryKey: ['after-sales', 'returns'],
    // `fromMap` is handed over bare: it gets the index as a second argument and must not need its
    // class as the caller.
    queryFn: async () => (await repository.getMyReturns()).map(CustomerReturnRequestModel.fromMap),
  })

export const customerReturnDetailQuery = (id: string) =>
  queryOptions({
    queryKey: ['after-sales', 'returns', id],
    queryFn: async () => CustomerReturnRequestModel.fromMap(await repository.getReturnDetail(id)),
  })

export const disputeOptionsQuery = (orderId: string) =>
  queryOptions({
    queryKey: ['orders', orderId, 'dispute-options'],
    queryFn: async () => CustomerDisputeOptionsModel.fromMap(await repository.getDisputeOptions(orderId)),
  })

export const myDisputesQuery = () =>
  queryOptions({
    queryKey: ['after-sales', 'disputes'],
    queryFn: async () => (await repository.getMyDisputes()).map(CustomerDisputeModel.fromMap),
  })

export const disputeDetailQuery = (id: string) =>
  queryOptions({
    queryKey: ['after-sales', 'disputes', id],
    queryFn: async () => CustomerDisputeModel.fromMap(await repository.getDisputeDetail(id)),
  })

export const customerAfterSalesSummaryQuery = () =>
  queryOptions({
    queryKey: ['after-sales', 'summary'],
    async queryFn() {
      const summary = await repository.getAfterSalesSummary()
      // Figures stay texts, and one that reads as empty becomes '0'.
      const figure = (key: string) => firstText(summary, key) || '0'
      return {
        returns: { active: figure('returns.active'), overdue: figure('returns.overdue') },
        disputes: { active: figure('disputes.active'), overdue: figure('disputes.overdue') },
        openTickets: figure('support.open'),
        points: figure('rewards.points'),
      }
    },
  })
