import { addressOf } from '@/core/routes/address'
import {
  categoryLabel,
  priorityLabel,
  priorityPill,
  reviewTargetLabel,
  statusPill,
} from '@/data/support/support-labels'
import type { ComplaintModel, ReviewModel, SupportTicketModel } from '@/data/support/support-models'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { AppEmptyState } from '@/ui/feedback/states'
import type { RowActions } from '@/ui/lists/app-actions'
import { AppList } from '@/ui/lists/app-list'
import type { Column, Columns } from '@/ui/lists/columns'

// The same rows for the customer, the support desk's lists and its hub.

interface ListProps<Row> {
  rows: readonly Row[]
  /** Said when there are none. */
  empty: string
}

const statusColumn: Column<{ status: string }> = {
  title: 'الحالة',
  cell: row => <AppCardStatus {...statusPill(row.status)} />,
  sortBy: row => row.status,
  onCard: 'corner',
}

export function TicketList({ rows, empty, manageMode }: ListProps<SupportTicketModel> & { manageMode: boolean }) {
  const columns: Columns<SupportTicketModel> = [
    { title: 'التذكرة', cell: ticket => ticket.subject, note: ticket => ticket.ticketNumber },
    {
      title: 'الأولوية',
      cell: ({ priority }) => (manageMode ? <AppCardStatus {...priorityPill(priority)} /> : priorityLabel(priority)),
    },
    { title: 'التصنيف', cell: ticket => categoryLabel(ticket.category) },
    manageMode && { title: 'المنشأة', cell: ticket => ticket.organizationName },
    statusColumn,
  ]
  return (
    <AppList
      label="التذاكر"
      steady
      rows={rows}
      keyOf={ticket => ticket.id}
      columns={columns}
      href={({ id }) => addressOf(manageMode ? '/support/tickets/:id' : '/customer/support-tickets/:id', { id })}
      empty={<AppEmptyState title={empty} />}
    />
  )
}

const complaintColumns: Columns<ComplaintModel> = [
  { title: 'الشكوى', cell: complaint => complaint.subject, note: complaint => complaint.complaintNumber },
  { title: 'الأهمية', cell: complaint => <AppCardStatus {...priorityPill(complaint.severity)} /> },
  statusColumn,
]

export const ComplaintList = ({ rows, empty }: ListProps<ComplaintModel>) => (
  <AppList
    label="الشكاوى"
    steady
    rows={rows}
    keyOf={complaint => complaint.id}
    columns={complaintColumns}
    empty={<AppEmptyState title={empty} />}
  />
)

const reviewColumns: Columns<ReviewModel> = [
  {
    title: 'التقييم',
    cell: review => `${review.rating}/5 — ${review.title}`,
    note: review => review.body || 'بدون تعليق نصي',
    sortBy: review => review.rating,
  },
  { title: 'النوع', cell: review => reviewTargetLabel(review.targetType) },
  { title: 'التفاعل', cell: review => `ردود: ${review.repliesCount} | مرفقات: ${review.mediaCount}` },
  statusColumn,
]

export const ReviewList = ({
  rows,
  empty,
  actions,
}: ListProps<ReviewModel> & { actions?: (review: ReviewModel) => RowActions }) => (
  <AppList
    label="التقييمات"
    steady
    rows={rows}
    keyOf={review => review.key}
    columns={reviewColumns}
    actions={actions}
    empty={<AppEmptyState title={empty} />}
  />
)
