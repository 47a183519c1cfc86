import { useQueryClient } from '@tanstack/react-query'
import { useMemo, useState } from 'react'
import { seconds } from '@/data/admin/admin-requests'
import { adminStoresQuery } from '@/data/admin/stores/admin-stores-queries'
import {
  adminSubscriptionsOverviewQuery,
  adminSubscriptionsQuery,
  expiringSubscriptionsQuery,
} from '@/data/admin/subscriptions/admin-subscriptions-queries'
import { adminSubscriptionsRepository } from '@/data/admin/subscriptions/admin-subscriptions-repository'
import {
  mergeSubscriptionSources,
  reconcileWithAuthoritativeOverview,
  subscriptionIdentity,
  subscriptionsFromStores,
  subscriptionsFromUsers,
  waitsForVerification,
  withRenewals,
} from '@/data/admin/subscriptions/subscription-rows'
import { adminUsersQuery } from '@/data/admin/users/admin-users-queries'
import type { MerchantSubscriptionModel } from '@/data/subscriptions/subscription-models'
import { usePageData } from '@/shell/page/use-page-data'
import { useAction } from '@/shell/saving/use-action'
import { expiringAmong } from './subscription-lists'

/** The rows and the counters of the page. `paused` while a decision is under way. */
export function useSubscriptions({ paused }: { paused: boolean }) {
  const overview = usePageData(adminSubscriptionsOverviewQuery())
  const told = usePageData(expiringSubscriptionsQuery())
  const list = usePageData(
    { ...adminSubscriptionsQuery(), refetchOnMount: 'always' },
    { every: seconds(10), rests: paused },
  )

  // Where the list gives nothing although the counters know of subscriptions, the stores and users still carry them.
  const total = overview.data?.subscriptionTotal ?? 0
  const isLacking = total > 0 && (list.data ? !list.data.length : list.error !== null)
  const mayHideRenewal = list.data?.some(waitsForVerification) ?? false
  const stores = usePageData({ ...adminStoresQuery(), enabled: isLacking || mayHideRenewal })
  const users = usePageData({ ...adminUsersQuery(), enabled: isLacking })
  const recovered = useMemo(() => {
    if (!isLacking) return undefined
    const fromStores = subscriptionsFromStores(stores.data?.map(store => store.raw) ?? [])
    const fromUsers = subscriptionsFromUsers(users.data?.map(user => user.raw) ?? [])
    return reconcileWithAuthoritativeOverview(mergeSubscriptionSources(fromStores, fromUsers), overview.data)
  }, [isLacking, stores.data, users.data, overview.data])

  const known = recovered?.length ? recovered : list.data
  const rows = useMemo(() => known && withRenewals(known, stores.data), [known, stores.data])
  const expiring = useMemo(() => rows && expiringAmong(rows, told.data), [rows, told.data])
  return {
    rows: { ...list, data: rows },
    overview: overview.data,
    expiring,
    isSyncing: isLacking && !rows?.length,
  }
}

export type Reviews = ReturnType<typeof useReviews>

/** Decisions on requests. The notes are held here, so that they outlive a poll, a search and a change of tab. */
export function useReviews() {
  const client = useQueryClient()
  const [notes, setNotes] = useState<Record<string, string>>({})
  const [decisions, setDecisions] = useState<Record<string, Decision>>({})
  const setNote = (identity: string, note: string) => setNotes(all => ({ ...all, [identity]: note }))

  const review = useAction(
    (identity: string, id: string, decision: Decision) => {
      setDecisions(all => ({ ...all, [identity]: decision }))
      const note = notes[identity] ?? ''
      return decision === 'approve'
        ? adminSubscriptionsRepository.approveSubscription(id, note)
        : adminSubscriptionsRepository.rejectSubscription(id, note)
    },
    {
      done: decided => (decided.status === 'REJECTED' ? 'تم رفض الاشتراك' : 'تم اعتماد الاشتراك'),
      async onDone(decided, identity) {
        setNote(identity, '')
        const { queryKey } = adminSubscriptionsQuery()
        // A poll that left before the decision would bring the request back.
        await client.cancelQueries({ queryKey })
        client.setQueryData(queryKey, rows => rows?.map(row => (row.id && row.id === decided.id ? decided : row)))
      },
    },
  )

  return {
    busy: review.busy,
    of(row: MerchantSubscriptionModel) {
      const identity = subscriptionIdentity(row)
      return {
        note: { value: notes[identity] ?? '', onChange: (note: string) => setNote(identity, note) },
        underWay: review.busyWith(identity) ? decisions[identity] : undefined,
        decide: (decision: Decision) => review.run(identity, row.id, decision),
      }
    },
  }
}

type Decision = 'approve' | 'reject'
