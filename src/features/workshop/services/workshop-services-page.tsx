import { counted } from '@/core/format/counted'
import { recordChoices } from '@/core/texts/labels'
import {
  serviceCatalogQuery,
  specialtiesQuery,
  workshopBranchesQuery,
  workshopServicesQuery,
} from '@/data/workshop/operations/operations-queries'
import { workshopOperationsRepository } from '@/data/workshop/operations/operations-repository'
import { priceLabel, type WorkshopService } from '@/data/workshop/operations/service'
import { BookingsAhead } from '@/features/shared/dependents/bookings-ahead'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { FilterBar, NothingFound } from '@/shell/lists/filter-bar'
import { type Filters, useFilters } from '@/shell/lists/use-filters'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { useSources } from '@/shell/page/use-sources'
import { useBranchScope } from '@/shell/rights/use-rights'
import { useAction } from '@/shell/saving/use-action'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { ask } from '@/ui/dialogs/ask'
import { confirm } from '@/ui/dialogs/confirm'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { useSettled } from '@/ui/fields/use-settled'
import type { RowActions } from '@/ui/lists/app-actions'
import { AppList } from '@/ui/lists/app-list'
import type { Columns } from '@/ui/lists/columns'
import AddIcon from '~icons/material-symbols/add-rounded'
import { WorkshopPermissionGate } from '../workshop-permission-gate'
import { isFor, ServiceDialog } from './service-dialog'

const statuses = [
  { value: 'ACTIVE', label: 'النشطة' },
  { value: 'ARCHIVED', label: 'المؤرشفة' },
  { value: '', label: 'الكل' },
]

const columns: Columns<WorkshopService> = [
  {
    title: 'الخدمة',
    cell: service => service.name,
    note: service => (service.isMobileAvailable ? 'متاحة كخدمة متنقلة' : ''),
    sortBy: service => service.name,
  },
  { title: 'السعر', cell: priceLabel, sortBy: service => service.price },
  {
    title: 'المدة',
    cell: service => counted(service.durationMinutes ?? 0, 'دقيقة', 'دقائق'),
    sortBy: service => service.durationMinutes,
  },
  { title: 'الفرع', cell: service => service.branchName || 'كل الفروع' },
  {
    title: 'الحالة',
    cell: ({ isArchived }) => (
      <AppCardStatus label={isArchived ? 'مؤرشفة' : 'نشطة'} tone={isArchived ? 'neutral' : 'success'} />
    ),
    onCard: 'corner',
  },
]

const noFilters = { q: '', branchId: '', status: 'ACTIVE' }

function ServiceFilterFields({ filters }: { filters: Filters<typeof noFilters> }) {
  const branches = usePageData(workshopBranchesQuery())
  return (
    <>
      <AppDropdown label="الفرع" choices={recordChoices(branches.data, 'كل الفروع')} {...filters.field('branchId')} />
      <AppDropdown label="الحالة" choices={statuses} {...filters.field('status')} />
    </>
  )
}

export function WorkshopServicesPage() {
  const filters = useFilters('workshop-services', noFilters)
  const q = useSettled(filters.values.q.trim(), 500)
  const page = useSources(
    {
      services: workshopServicesQuery({ ...filters.values, q }),
      branches: workshopBranchesQuery(),
      catalog: serviceCatalogQuery(),
      specialties: specialtiesQuery(),
    },
    { needs: ['services', 'branches', 'catalog', 'specialties'] },
  )
  const { data } = page
  const scope = useBranchScope(data?.branches ?? [])

  const archive = useAction((id: string) => workshopOperationsRepository.archiveService(id), {
    done: 'تم حذف الخدمة أو أرشفتها بأمان حسب وجود سجلات مرتبطة',
  })
  const restore = useAction((id: string) => workshopOperationsRepository.restoreService(id), {
    done: 'تمت استعادة الخدمة',
  })

  async function confirmArchiving(service: WorkshopService) {
    const { id, name } = service
    const message = `ستُحذف خدمة «${name}» نهائيًا، أو تُؤرشف إن كانت لها سجلات مرتبطة.`
    const dependents = (
      <BookingsAhead where={isFor(service)} advice="نفّذها في موعدها، أو ألغها من «الحجوزات» حتى لا يأتي أصحابها." />
    )
    if (await confirm({ title: 'حذف / أرشفة', message, dependents, confirmLabel: 'متابعة', danger: true }))
      await archive.run(id)
  }

  const openEditor = (service?: WorkshopService) =>
    data && ask(ServiceDialog, { ...data, branches: data.branches.filter(branch => scope.manages(branch.id)), service })

  const actionsOf = (service: WorkshopService): RowActions => [
    { label: 'تعديل', onPress: () => openEditor(service) },
    service.isArchived
      ? { label: 'استعادة', onPress: () => restore.run(service.id), busy: restore.busyWith(service.id) }
      : {
          label: 'حذف / أرشفة',
          danger: true,
          onPress: () => confirmArchiving(service),
          busy: archive.busyWith(service.id),
        },
  ]

  return (
    <DashboardShell title="خدمات الورشة" subtitle="إدارة الأسعار والمدة والتوفر لكل فرع" onRefresh={page.reload}>
      <FilterBar
        filters={filters}
        hint="بحث في خدمات الورشة"
        fields={ServiceFilterFields}
        found={data?.services.length}
        action={
          <WorkshopPermissionGate capability="services">
            <AppButton
              small
              icon={AddIcon}
              label="إضافة خدمة"
              busy={page.loading}
              onPress={data && (() => openEditor())}
            />
          </WorkshopPermissionGate>
        }
      />
      <PageState of={page} errorTitle="تعذر تحميل البيانات">
        {({ services }) => (
          <AppList
            label="خدمات الورشة"
            rows={services}
            keyOf={service => service.id}
            columns={columns}
            actions={service => (!service.branchId || scope.manages(service.branchId) ? actionsOf(service) : [])}
            empty={
              filters.active ? (
                <NothingFound />
              ) : (
                <AppEmptyState title="لا توجد خدمات. أضف أول خدمة وحدد سعرها ومدتها." />
              )
            }
          />
        )}
      </PageState>
    </DashboardShell>
  )
}
