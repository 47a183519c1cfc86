import { useRef } from 'react'
import { counted } from '@/core/format/counted'
import type { Address } from '@/core/routes/address'
import { listingBranchesQuery } from '@/data/merchant/listings/listings-queries'
import { allOrders } from '@/shell/navigation/paths'
import { usePageData } from '@/shell/page/use-page-data'
import { AppCard } from '@/ui/cards/app-card'
import { AppIconContainer } from '@/ui/cards/app-card-details'
import { AppPanel } from '@/ui/cards/app-panel'
import { DashboardMetricCard, EnterpriseResponsiveGrid } from '@/ui/dashboard/metrics'
import type { Icon } from '@/ui/icon'
import AddIcon from '~icons/material-symbols/add-box-outline-rounded'
import ArchiveIcon from '~icons/material-symbols/archive-outline-rounded'
import ReturnIcon from '~icons/material-symbols/assignment-return-outline-rounded'
import ReportIcon from '~icons/material-symbols/bar-chart-rounded'
import ChatIcon from '~icons/material-symbols/forum-outline-rounded'
import DisputeIcon from '~icons/material-symbols/gavel-rounded'
import BoxIcon from '~icons/material-symbols/inventory-2-outline-rounded'
import BellIcon from '~icons/material-symbols/notifications-outline-rounded'
import PaymentsIcon from '~icons/material-symbols/payments-outline-rounded'
import ReceiptIcon from '~icons/material-symbols/receipt-long-outline-rounded'
import SettingsIcon from '~icons/material-symbols/settings-outline-rounded'
import StoreIcon from '~icons/material-symbols/store-outline-rounded'
import WarningIcon from '~icons/material-symbols/warning-outline-rounded'
import { currencyLabel, figure } from './hub-rules'
import type { Hub } from './use-hub'

const lowStockOf = ({ listings }: Hub) => listings?.filter(listing => listing.needsStockAttention).length

export function PrimaryKpis({ hub }: { hub: Hub }) {
  const summary = hub.dashboard?.summary
  const published = hub.listings?.filter(listing => listing.isCurrentlyPublished).length
  return (
    <EnterpriseResponsiveGrid>
      <DashboardMetricCard
        label="مبيعات الفترة"
        icon={PaymentsIcon}
        tone="success"
        value={<Figure value={summary?.totalSales} caption={summary && currencyLabel(summary.currency)} />}
      />
      <DashboardMetricCard
        label="طلبات جديدة"
        icon={ReceiptIcon}
        value={<Figure value={summary?.newOrders} caption={nounOf(summary?.newOrders, 'طلب', 'طلبات')} />}
      />
      <DashboardMetricCard
        label="المنتجات"
        icon={BoxIcon}
        value={<Figure value={hub.listings?.length} caption={`(${published} منشور)`} />}
      />
      <DashboardMetricCard
        label="تنبيه مخزون"
        icon={WarningIcon}
        tone="warning"
        value={
          <Figure value={summary?.lowStockProducts} caption={nounOf(summary?.lowStockProducts, 'منتج', 'منتجات')} />
        }
      />
    </EnterpriseResponsiveGrid>
  )
}

export function BranchScopeKpis({ hub }: { hub: Hub }) {
  // A person's access may name one branch by both of its identifiers, so the branches themselves are counted.
  const branches = usePageData(listingBranchesQuery())
  return (
    <EnterpriseResponsiveGrid>
      <DashboardMetricCard
        label="الفروع المسندة"
        icon={StoreIcon}
        value={<Figure value={branches.data?.length} caption={nounOf(branches.data?.length, 'فرع', 'فروع')} />}
      />
      {hub.showsListings && (
        <DashboardMetricCard
          label="منتجات النطاق"
          icon={BoxIcon}
          value={<Figure value={hub.listings?.length} caption={`(${lowStockOf(hub)} منخفض)`} />}
        />
      )}
    </EnterpriseResponsiveGrid>
  )
}

/** The noun alone: the figure beside it is larger. */
const nounOf = (count = 0, one: string, many: string) => counted(count, one, many).replace(`${count} `, '')

function Figure({ value, caption }: { value: number | undefined; caption?: string }) {
  return (
    <span className="flex flex-wrap items-baseline gap-x-2">
      <bdi>{figure(value)}</bdi>{' '}
      {value !== undefined && <span className="text-sm font-normal text-muted">{caption}</span>}
    </span>
  )
}

/** What waits for the merchant, customers first. Without the right to open it, an entry only tells. */
export function AttentionStrip({ hub }: { hub: Hub }) {
  const entries: [
    count: number | undefined,
    one: string,
    many: string,
    icon: Icon,
    to: Address,
    isPressing?: boolean,
  ][] = [
    [hub.newOrders, 'طلب جديد', 'طلبات جديدة', ReceiptIcon, allOrders, true],
    [hub.waitingChats, 'محادثة تنتظر الرد', 'محادثات تنتظر الرد', ChatIcon, '/merchant/customer-chats', true],
    [hub.pendingReturns, 'مرتجع ينتظر القرار', 'مرتجعات تنتظر القرار', ReturnIcon, '/merchant/returns', true],
    [hub.openDisputes, 'نزاع مفتوح', 'نزاعات مفتوحة', DisputeIcon, '/merchant/disputes', true],
    [lowStockOf(hub), 'منخفض المخزون', 'منخفضة المخزون', WarningIcon, '/merchant/listings'],
    [hub.listings?.filter(listing => listing.isArchived).length, 'مؤرشف', 'مؤرشفة', ArchiveIcon, '/merchant/listings'],
    [hub.notifications?.unreadCount, 'غير مقروء', 'غير مقروءة', BellIcon, '/merchant/notifications'],
  ]
  // What comes up later stands behind those that may be about to be pressed.
  const shown = useRef(new Set<string>()).current
  for (const [count, text] of entries) if (count) shown.add(text)
  const placeOf = (text: string) => [...shown].indexOf(text)
  const waiting = entries.filter(([count]) => count).sort(([, one], [, other]) => placeOf(one) - placeOf(other))
  if (!waiting.length) return null
  return (
    <section aria-label="يحتاج انتباهك" className="grid grid-cols-2 gap-2 md:grid-cols-4">
      {waiting.map(([count = 0, one, many, Icon, to, isPressing]) => (
        <AppCard
          key={one}
          label={counted(count, one, many)}
          href={hub.linkTo(to)}
          tone={isPressing ? 'warning' : 'standard'}
          padding="px-3 py-1"
          className="flex min-h-12 items-center gap-2 text-sm font-bold"
        >
          <Icon aria-hidden className={`size-5 shrink-0 ${isPressing ? 'text-warning' : 'text-muted'}`} />
          <span>{counted(count, one, many)}</span>
        </AppCard>
      ))}
    </section>
  )
}

export function QuickActions({ hub }: { hub: Hub }) {
  const candidates: [label: string, icon: Icon, to: Address, isOffered?: boolean][] = [
    ['إضافة منتج', AddIcon, '/merchant/listings/create'],
    ['الطلبات', ReceiptIcon, '/merchant/orders'],
    ['المنتجات', BoxIcon, '/merchant/listings'],
    ['التقارير', ReportIcon, '/merchant/reports'],
    ['الفروع', StoreIcon, '/merchant/branches', hub.isOwner],
    ['الإعدادات', SettingsIcon, '/merchant/settings', hub.isOwner],
  ]
  const shortcuts = candidates.filter(([, , to, isOffered = true]) => isOffered && hub.offers(to))
  if (!shortcuts.length) return null
  return (
    <AppPanel title="وصول سريع">
      <div className="grid grid-cols-3 gap-2 md:grid-cols-6">
        {shortcuts.map(([label, icon, to]) => (
          <AppCard
            key={to}
            label={label}
            href={to}
            padding="p-2"
            className="flex flex-col items-center gap-1 text-center text-sm font-bold"
          >
            <AppIconContainer icon={icon} tone="primary" size="size-9" />
            <span>{label}</span>
          </AppCard>
        ))}
      </div>
    </AppPanel>
  )
}
