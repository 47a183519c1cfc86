import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useMemo, useState } from 'react'
import { seconds } from '@/data/admin/admin-requests'
import { controlFigures } from '@/data/admin/control-center/control-figures'
import { adminStoresQuery } from '@/data/admin/stores/admin-stores-queries'
import {
  adminSubscriptionsOverviewQuery,
  adminSubscriptionsQuery,
} from '@/data/admin/subscriptions/admin-subscriptions-queries'
import { adminUsersQuery } from '@/data/admin/users/admin-users-queries'
import { verificationRequestsQuery } from '@/data/admin/verifications/admin-verifications-queries'
import { useAuth } from '@/data/auth/auth-controller'
import { usePageData } from '@/shell/page/use-page-data'
import { useMay, useOpens } from '@/shell/rights/use-rights'
import { useNow } from '@/ui/use-now'

const afresh = { refetchOnMount: 'always' } as const

/** Five sources that wait for nobody: each figure shows as soon as its own has answered. */
export function useControlCenter() {
  const seesVerifications = useOpens()('/admin/verifications')
  const overview = usePageData({ ...adminSubscriptionsOverviewQuery(), ...afresh })
  const subscriptions = usePageData({ ...adminSubscriptionsQuery(), ...afresh })
  const organizations = usePageData({ ...adminStoresQuery(), ...afresh })
  const users = usePageData({ ...adminUsersQuery(), ...afresh })
  const verifications = usePageData({ ...verificationRequestsQuery(), ...afresh, enabled: seesVerifications })

  const now = useNow()
  const figures = useMemo(
    () =>
      controlFigures(
        {
          overview: overview.data,
          subscriptions: subscriptions.data,
          organizations: organizations.data,
          users: users.data,
          verifications: verifications.data,
        },
        now,
      ),
    [overview.data, subscriptions.data, organizations.data, users.data, verifications.data, now],
  )

  const sources = [
    { name: 'ملخص الاشتراكات', ...overview },
    { name: 'الاشتراكات', ...subscriptions },
    { name: 'المتاجر والورش', ...organizations },
    { name: 'المستخدمون', ...users },
    ...(seesVerifications ? [{ name: 'طلبات الاعتماد', ...verifications }] : []),
  ]
  const isSynchronizing = sources.some(source => source.reloading)
  const [isRefreshing, setRefreshing] = useState(false)

  async function reload() {
    setRefreshing(true)
    await Promise.all(sources.map(source => source.reload()))
    setRefreshing(false)
  }

  const isUnreachable = sources.every(source => source.error && source.data === undefined)
  useAdminWarmup(!isSynchronizing && sources.every(source => source.data !== undefined))

  return {
    figures,
    isSynchronizing,
    /** Not while the figures only follow what others do: whoever hears the page would be told so every minute. */
    isAwaited: isRefreshing || sources.some(source => source.loading),
    /** Set when nothing has answered, now or earlier. */
    error: isUnreachable ? overview.error : null,
    failed: sources.filter(source => source.error).map(source => source.name),
    reload,
  }
}

/** Loads the office's other lists ahead once this page has all it needs, and only for those who may read them all. */
function useAdminWarmup(isIdle: boolean) {
  const client = useQueryClient()
  const userId = useAuth(state => state.user?.id)
  const readsAll = useMay('manage_system')

  useEffect(() => {
    if (!isIdle || !readsAll || !userId) return
    let isWanted = true
    const timer = setTimeout(async () => {
      const warmup = await import('@/data/admin/admin-warmup').catch(() => null)
      if (warmup && isWanted) void client.prefetchQuery(warmup.adminWarmupQuery(userId))
    }, seconds(2))
    return () => {
      isWanted = false
      clearTimeout(timer)
    }
  }, [client, isIdle, readsAll, userId])
}
