import { formatDay } from '@/core/time/dates'
import { subscriptionIdentity } from '@/data/admin/subscriptions/subscription-rows'
import { planMoney, subscriptionStatusLabel } from '@/data/subscriptions/subscription-labels'
import type { MerchantSubscriptionModel } from '@/data/subscriptions/subscription-models'
import { DetailsList } from '@/features/office/finance/parts/details-list'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import type { Columns } from '@/ui/lists/columns'
import { organizationTypeLabel, SubscriptionCard, subscriptionTone } from './subscription-card'
import { remainingSubscriptionTime } from './subscription-lists'
import type { Reviews } from './use-subscriptions'

type Row = MerchantSubscriptionModel

interface SubscriptionTableProps {
  tab: string
  sections: { title: string; rows: readonly Row[] }[]
  urgent: ReadonlySet<Row>
  reviews: Reviews
}

/** All sections in one table, for a screen with room for a subscription's card beside it. */
export function SubscriptionTable({ tab, sections, urgent, reviews }: SubscriptionTableProps) {
  const sectionOf = new Map(sections.flatMap(({ title, rows }) => rows.map(row => [row, title] as const)))
  const columns: Columns<Row> = [
    {
      title: 'المنشأة',
      cell: row => row.organizationName,
      note: row => organizationTypeLabel(row),
      sortBy: row => row.organizationName,
    },
    {
      title: 'الباقة',
      cell: row => row.planName,
      note: row => planMoney(row.currency, row.amount),
      sortBy: row => row.planName,
    },
    {
      title: 'تاريخ الانتهاء',
      cell: row => row.endsAt && formatDay(row.endsAt),
      note: row => row.endsAt && remainingSubscriptionTime(row.endsAt),
      sortBy: row => row.endsAt,
    },
    {
      title: 'الحالة',
      cell: row => <AppCardStatus label={subscriptionStatusLabel(row.status)} tone={subscriptionTone(row)} />,
      note: row => (urgent.has(row) ? 'الحساب متوقف حتى قرارك' : sectionOf.get(row)),
      sortBy: row => sectionOf.get(row),
    },
  ]
  return (
    <DetailsList
      label="الاشتراكات"
      steady={tab}
      rows={[...sectionOf.keys()]}
      keyOf={subscriptionIdentity}
      columns={columns}
      columnsBeside={columns.filter((_, index) => index % 3 === 0)}
      details={row => ({
        title: row.organizationName,
        content: <SubscriptionCard whole row={row} isUrgent={urgent.has(row)} reviews={reviews} />,
      })}
      actions={() => []}
    />
  )
}
