import { workshopExtendedRepository as repository } from '@/data/workshop/sections/extended-repository'
import type { WorkshopWarranty } from '@/data/workshop/sections/section-records'
import { workshopWarrantiesQuery } from '@/data/workshop/sections/sections-queries'
import { useFilters } from '@/shell/lists/use-filters'
import { usePageData } from '@/shell/page/use-page-data'
import { askReason } from '@/shell/saving/ask-reason'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { AppFacts, ifAny } from '@/ui/layout/app-facts'
import { AppActions } from '@/ui/lists/app-actions'
import { AppList } from '@/ui/lists/app-list'
import { isolate } from '@/ui/text/isolate'
import WarrantyIcon from '~icons/material-symbols/verified-user-outline-rounded'
import { BranchFilter, FilterRow } from './section-filters'
import { SectionPage } from './section-page'
import { useOrderLink } from './use-order-link'

export function WorkshopWarrantiesPage() {
  const filters = useFilters('workshop-warranties', { branchId: '' })
  const page = usePageData(workshopWarrantiesQuery(filters.values))
  return (
    <SectionPage
      title="الضمان وإعادة الصيانة"
      subtitle="متابعة ضمان أوامر الصيانة وطلبات إعادة العمل"
      icon={WarrantyIcon}
      of={page}
      filters={
        <FilterRow filters={filters}>
          <BranchFilter {...filters.field('branchId')} />
        </FilterRow>
      }
    >
      {(warranties, empty) => (
        <AppList
          label="الضمانات"
          rows={warranties}
          keyOf={warranty => warranty.id}
          card={warranty => <WarrantyCard warranty={warranty} />}
          cardHeight={280}
          empty={empty}
        />
      )}
    </SectionPage>
  )
}

const reopen = ({ id, title }: WorkshopWarranty) =>
  askReason({
    title: 'إعادة الصيانة',
    message: title,
    label: 'سبب إعادة الصيانة',
    required: true,
    submitLabel: 'حفظ',
    send: reason => repository.reopenWarranty(id, reason),
  })

const closeRework = ({ id, title }: WorkshopWarranty) =>
  askReason({
    title: 'إغلاق إعادة الصيانة',
    message: title,
    label: 'النتيجة والإجراء المنفذ',
    required: true,
    submitLabel: 'حفظ',
    send: resolution => repository.closeWarrantyRework(id, resolution),
  })

function WarrantyCard({ warranty }: { warranty: WorkshopWarranty }) {
  const { id, title, isReworkOpen, reworkStatus } = warranty
  const href = useOrderLink()(id)
  return (
    <AppCard label={title} href={href} padding="px-4 py-3" className="flex flex-col gap-2">
      <div className="flex flex-wrap justify-between gap-2 font-bold">
        {isolate(title)}
        {reworkStatus && (
          <AppCardStatus label={`إعادة الصيانة: ${reworkStatus}`} tone={isReworkOpen ? 'warning' : 'neutral'} />
        )}
      </div>
      {warranty.text && <p className="line-clamp-5 text-sm text-muted">{isolate(warranty.text)}</p>}
      <AppFacts
        dense
        facts={[
          ifAny('العميل', warranty.customer),
          ifAny('السيارة', warranty.vehicle),
          ifAny('الفرع', warranty.branch),
          ifAny('الضمان', warranty.period),
          ifAny('الشروط', warranty.terms),
          ifAny('الصيانة القادمة', warranty.nextService),
          ifAny('العداد القادم', warranty.nextOdometer),
          ifAny('السبب', warranty.reworkReason),
          ifAny('النتيجة', warranty.reworkResolution),
        ]}
      />
      <AppActions
        className="mt-auto flex-wrap"
        actions={[
          href && { label: 'فتح الأمر', href },
          isReworkOpen
            ? { label: 'إغلاق إعادة الصيانة', onPress: () => closeRework(warranty) }
            : { label: 'فتح إعادة صيانة', onPress: () => reopen(warranty) },
        ]}
      />
    </AppCard>
  )
}
