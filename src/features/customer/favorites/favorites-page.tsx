import { type ReactNode, useState } from 'react'
import { currentEntry } from '@/core/routes/go'
import { type CustomerFavoritesData, preferencesFor } from '@/data/favorites/favorites-models'
import { favoritesQuery } from '@/data/favorites/favorites-queries'
import { customerFavoritesRepository } from '@/data/favorites/favorites-repository'
import { offlineMessage } from '@/data/marketplace/customer-home'
import { queryClient } from '@/data/query/query-client'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { useAction } from '@/shell/saving/use-action'
import { AppCardSkeletonList } from '@/ui/feedback/skeletons'
import { StaleNotice } from '@/ui/feedback/stale-notice'
import { AppEmptyState } from '@/ui/feedback/states'
import { type AppTab, AppTabs } from '@/ui/layout/app-tabs'
import HeartIcon from '~icons/material-symbols/favorite-outline-rounded'
import PartIcon from '~icons/material-symbols/inventory-2-outline-rounded'
import ActiveBellIcon from '~icons/material-symbols/notifications-active-outline-rounded'
import BellIcon from '~icons/material-symbols/notifications-outline-rounded'
import StoreIcon from '~icons/material-symbols/storefront-outline-rounded'
import { editAlerts } from './alerts-sheet'
import { AlertCard, FavoriteListingCard, FollowedProviderCard } from './favorite-cards'

type Tab = 'listings' | 'providers' | 'alerts'

const tabs: readonly AppTab<Tab>[] = [
  { value: 'listings', label: 'القطع', icon: PartIcon },
  { value: 'providers', label: 'المتابعة', icon: StoreIcon },
  { value: 'alerts', label: 'التنبيهات', icon: ActiveBellIcon },
]

/** The chosen tab by visit, so that back from a provider shows the providers again. */
const lastTabs = new Map<string, Tab>()

export function FavoritesPage() {
  // Shown at once as it was, and loaded anew: other devices and the market have changed it since.
  const favorites = usePageData({ ...favoritesQuery(), staleTime: 0 })
  const [visit] = useState(() => currentEntry().name)
  const [tab, setTab] = useState<Tab>(lastTabs.get(visit) ?? 'listings')
  const open = (next: Tab) => {
    lastTabs.set(visit, next)
    setTab(next)
  }
  return (
    <AppScaffold title="المفضلة" onRefresh={favorites.reload}>
      <PageState of={favorites} errorTitle="تعذر تحميل المفضلة" loading={<AppCardSkeletonList count={4} />}>
        {data => (
          <div className="grid grid-cols-1 gap-4">
            <AppTabs label="المفضلة" tabs={tabs} value={tab} onChange={open} />
            {data.isOffline && (
              <StaleNotice message={offlineMessage} onRetry={favorites.reload} retrying={favorites.reloading} />
            )}
            {/* Without a line nobody is told that they follow nothing. */}
            {(!data.isOffline || data[tab].length > 0) && (
              <>
                {tab === 'listings' && <ListingsTab favorites={data} />}
                {tab === 'providers' && <ProvidersTab favorites={data} />}
                {tab === 'alerts' && <AlertsTab favorites={data} onManage={() => open('listings')} />}
              </>
            )}
          </div>
        )}
      </PageState>
    </AppScaffold>
  )
}

const Cards = ({ children }: { children: ReactNode }) => (
  <div className="grid grid-cols-1 gap-4 md:grid-cols-2">{children}</div>
)

/** What was taken away is gone from the page at once; the server's list follows. */
const show = (change: (now: CustomerFavoritesData) => Partial<CustomerFavoritesData>) =>
  queryClient.setQueryData(favoritesQuery().queryKey, now => now && { ...now, ...change(now) })

function ListingsTab({ favorites }: { favorites: CustomerFavoritesData }) {
  const remove = useAction((id: string) => customerFavoritesRepository.removeListingFavorite(id), {
    onDone: (_, id) => show(({ listings }) => ({ listings: listings.filter(one => one.id !== id) })),
  })
  if (!favorites.listings.length) {
    return (
      <AppEmptyState
        icon={HeartIcon}
        title="لا توجد قطع محفوظة"
        message="افتح تفاصيل أي قطعة واضغط زر القلب لحفظها ومتابعة تغير السعر والتوفر."
        actionLabel="تصفح القطع"
        actionHref="/marketplace/search"
      />
    )
  }
  return (
    <Cards>
      {favorites.listings.map(listing => (
        <FavoriteListingCard
          key={listing.id}
          listing={listing}
          removing={remove.busyWith(listing.id)}
          onRemove={() => remove.run(listing.id)}
          onAlerts={() => editAlerts({ listing, preferences: preferencesFor(favorites, listing.id) })}
        />
      ))}
    </Cards>
  )
}

function ProvidersTab({ favorites }: { favorites: CustomerFavoritesData }) {
  const unfollow = useAction((id: string) => customerFavoritesRepository.unfollowProvider(id), {
    onDone: (_, id) => show(({ providers }) => ({ providers: providers.filter(one => one.id !== id) })),
  })
  if (!favorites.providers.length) {
    return (
      <AppEmptyState
        icon={StoreIcon}
        title="لا توجد متاجر أو ورش متابَعة"
        message="افتح ملف أي مزود واضغط متابعة ليظهر هنا مع عروضه وتنبيهاته."
        actionLabel="تصفح السوق"
        actionHref="/marketplace/search"
      />
    )
  }
  return (
    <Cards>
      {favorites.providers.map(provider => (
        <FollowedProviderCard
          key={provider.id}
          provider={provider}
          removing={unfollow.busyWith(provider.id)}
          onUnfollow={() => unfollow.run(provider.id)}
        />
      ))}
    </Cards>
  )
}

function AlertsTab({ favorites, onManage }: { favorites: CustomerFavoritesData; onManage: () => void }) {
  if (!favorites.alerts.length) {
    return (
      <AppEmptyState
        icon={BellIcon}
        title="لا توجد تنبيهات الآن"
        message="عند انخفاض سعر قطعة محفوظة أو عودة قطعة للمخزون ستظهر التنبيهات هنا."
        actionLabel="إدارة المفضلة"
        onAction={onManage}
      />
    )
  }
  return (
    <Cards>
      {favorites.alerts.map(alert => (
        <AlertCard key={alert.id} alert={alert} />
      ))}
    </Cards>
  )
}
