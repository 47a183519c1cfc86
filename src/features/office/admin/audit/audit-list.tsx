import type { ReactNode } from 'react'
import type { AuditRecord } from '@/data/admin/audit/audit-record'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardMetaList, AppIconContainer } from '@/ui/cards/app-card-details'
import { ask } from '@/ui/dialogs/ask'
import { AppList } from '@/ui/lists/app-list'
import type { Columns } from '@/ui/lists/columns'
import { isolate } from '@/ui/text/isolate'
import { Joined } from '@/ui/text/joined'
import BranchIcon from '~icons/material-symbols/account-tree-outline-rounded'
import PlaceIcon from '~icons/material-symbols/location-on-outline-rounded'
import PersonIcon from '~icons/material-symbols/person-outline-rounded'
import ClockIcon from '~icons/material-symbols/schedule-outline-rounded'
import StoreIcon from '~icons/material-symbols/storefront-outline-rounded'
import { AuditDetailsSheet } from './audit-details-sheet'
import { iconForCategory } from './audit-tabs'
import { SeverityBadge, severityLook } from './severity'

const openDetails = (record: AuditRecord) => ask(AuditDetailsSheet, { record })

const description = (record: AuditRecord) => (
  <Joined parts={[record.entityLabel, record.resultLabel, record.endpointLabel]} />
)

const columns: Columns<AuditRecord> = [
  { title: 'العملية', cell: record => record.title, note: description },
  { title: 'من قام بالعملية', cell: record => record.actorLabel, sortBy: record => record.actorName },
  {
    title: 'المتجر / الورشة',
    cell: record => [record.providerName, record.branchName].filter(Boolean).join(' / ') || '-',
    note: record => record.locationLabel,
  },
  {
    title: 'التاريخ',
    cell: record => <span className="whitespace-nowrap">{isolate(record.timeLabel)}</span>,
    sortBy: record => record.createdAt,
  },
  { title: 'الأولوية', cell: record => <SeverityBadge severity={record.severity} /> },
]

export function AuditList({ records, empty }: { records: readonly AuditRecord[]; empty: ReactNode }) {
  return (
    <AppList
      label="تدفق الأحداث"
      rows={records}
      keyOf={record => record.id}
      columns={columns}
      onOpen={openDetails}
      card={record => <AuditTimelineCard record={record} />}
      cardHeight={150}
      empty={empty}
    />
  )
}

function AuditTimelineCard({ record }: { record: AuditRecord }) {
  const facts = [
    { icon: PersonIcon, text: record.actorLabel },
    { icon: ClockIcon, text: record.timeLabel },
    { icon: StoreIcon, text: record.providerName },
    { icon: BranchIcon, text: record.branchName },
    { icon: PlaceIcon, text: record.locationLabel },
  ]
  return (
    <AppCard label={record.title} onPress={() => openDetails(record)} padding="p-3" className="flex flex-col gap-1">
      <div className="flex flex-wrap items-center gap-2">
        <AppIconContainer
          icon={iconForCategory(record.category)}
          tone={severityLook(record.severity).tone}
          size="size-8"
        />
        <div className="min-w-0 flex-[1_1_8rem] font-bold">{isolate(record.title)}</div>
        <SeverityBadge severity={record.severity} />
      </div>
      <p className="line-clamp-2 text-sm">{description(record)}</p>
      <AppCardMetaList lines={facts.filter(fact => fact.text)} />
    </AppCard>
  )
}
