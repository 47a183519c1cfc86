import { normalizeDigits } from '@/core/phone/yemen-phone'
import { addressOf } from '@/core/routes/address'
import { recordChoices } from '@/core/texts/labels'
import { showEdit } from '@/data/query/show-edit'
import {
  eligibleMembersQuery,
  specialtiesQuery,
  techniciansQuery,
  workshopBranchesQuery,
} from '@/data/workshop/operations/operations-queries'
import { workshopOperationsRepository } from '@/data/workshop/operations/operations-repository'
import type { Named } from '@/data/workshop/operations/readers'
import type { Technician } from '@/data/workshop/operations/technician'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { FilterBar } from '@/shell/lists/filter-bar'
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
import PersonAddIcon from '~icons/material-symbols/person-add-outline-rounded'
import { WorkshopPermissionGate } from '../workshop-permission-gate'
import { LeaveDialog, TechnicianLeavesDialog } from './leave-dialogs'
import { TechnicianDialog } from './technician-dialog'
import { WorkOf } from './work-of'

const statuses = [
  { value: 'ACTIVE', label: 'نشط' },
  { value: 'INACTIVE', label: 'غير نشط' },
  { value: '', label: 'الكل' },
]

const bookingChoices = [
  { value: '', label: 'الكل' },
  { value: 'yes', label: 'يستقبل الحجوزات' },
  { value: 'no', label: 'موقوف عن الحجوزات' },
]

const noFilters = { q: '', branchId: '', status: 'ACTIVE', bookings: '' }

function TechnicianFilterFields({ filters }: { filters: Filters<typeof noFilters> }) {
  const branches = usePageData(workshopBranchesQuery())
  return (
    <>
      <AppDropdown
        label="الفرع"
        choices={recordChoices(branches.data, 'كل الفروع المسموحة')}
        {...filters.field('branchId')}
      />
      <AppDropdown label="الحالة" choices={statuses} {...filters.field('status')} />
      <AppDropdown label="استقبال الحجوزات" choices={bookingChoices} {...filters.field('bookings')} />
    </>
  )
}

function columnsWith(specialties: Named[]): Columns<Technician> {
  const nameOf = (id: string) => specialties.find(one => one.id === id)?.name ?? 'تخصص'
  return [
    {
      title: 'الفني',
      cell: one => one.name,
      note: one => `${one.title || 'فني'} • ${one.branchName || 'بدون فرع'}`,
      sortBy: one => one.name,
    },
    { title: 'التخصصات', cell: one => [...new Set(one.specialties.ids.map(nameOf))].join('، ') || 'بدون تخصصات' },
    { title: 'الحجوزات', cell: one => (one.acceptsBookings ? 'يستقبل الحجوزات' : 'لا يستقبل الحجوزات') },
    {
      title: 'الحالة',
      cell: ({ isActive }) => (
        <AppCardStatus label={isActive ? 'نشط' : 'غير نشط'} tone={isActive ? 'success' : 'neutral'} />
      ),
      onCard: 'corner',
    },
  ]
}

export function WorkshopTechniciansPage() {
  const filters = useFilters('workshop-technicians', noFilters)
  const { branchId, status, bookings } = filters.values
  const q = useSettled(normalizeDigits(filters.values.q), 500)
  const page = useSources(
    {
      technicians: techniciansQuery({
        branchId,
        q,
        status,
        acceptsBookings: bookings ? bookings === 'yes' : undefined,
      }),
      branches: workshopBranchesQuery(),
      members: eligibleMembersQuery(),
      specialties: specialtiesQuery(),
    },
    { needs: ['technicians', 'branches', 'members', 'specialties'] },
  )
  const { data } = page
  const scope = useBranchScope(data?.branches ?? [])

  const setBookings = useAction(
    (_id: string, technician: Technician) =>
      workshopOperationsRepository.updateTechnician(
        technician.id,
        { acceptsBookings: !technician.acceptsBookings },
        technician,
      ),
    {
      onDone: (_result, id, { acceptsBookings }) =>
        showEdit(techniciansQuery(), id, { acceptsBookings: !acceptsBookings }),
    },
  )
  const remove = useAction((id: string) => workshopOperationsRepository.deleteTechnician(id), {
    done: 'تم تحديث سجل الفني',
  })

  const openEditor = (technician?: Technician) =>
    data && ask(TechnicianDialog, { ...data, branches: data.branches.filter(one => scope.manages(one.id)), technician })

  async function confirmRemoval({ id, name }: Technician) {
    const message = `${name}\n\nإذا كان للفني حجوزات أو أوامر صيانة سابقة فسيتم تعطيله بدل حذف سجله حفاظًا على التاريخ.`
    const dependents = <WorkOf technicianId={id} />
    if (await confirm({ title: 'إزالة الفني', message, dependents, confirmLabel: 'متابعة', danger: true }))
      await remove.run(id)
  }

  function actionsOf(technician: Technician): RowActions {
    const { id } = technician
    const mayChange = !technician.branchId || scope.manages(technician.branchId)
    const showLeaves = () => ask(TechnicianLeavesDialog, { technician, mayChange })
    const registerLeave = async () => (await ask(LeaveDialog, { technicianId: id })) && showLeaves()
    return [
      mayChange && { label: 'تعديل بيانات الفني', onPress: () => openEditor(technician) },
      { label: 'سجل الإجازات', onPress: showLeaves },
      mayChange && {
        label: 'الجدول الأسبوعي والاستراحات',
        href: addressOf('/workshop/technicians/:id/schedule', { id }),
      },
      mayChange && { label: 'تسجيل إجازة', onPress: registerLeave },
      mayChange && {
        label: 'تغيير استقبال الحجوزات',
        onPress: () => setBookings.run(id, technician),
        busy: setBookings.busyWith(id),
      },
      mayChange && {
        label: 'حذف / تعطيل الفني',
        danger: true,
        onPress: () => confirmRemoval(technician),
        busy: remove.busyWith(id),
      },
    ]
  }

  return (
    <DashboardShell
      title="الفنيون"
      subtitle="إدارة الفنيين والتخصصات والجداول والإجازات وتوفر الحجز حسب الفرع"
      onRefresh={page.reload}
    >
      <FilterBar
        filters={filters}
        hint="بحث بالاسم أو المسمى أو التخصص"
        fields={TechnicianFilterFields}
        found={data?.technicians.length}
        action={
          <WorkshopPermissionGate capability="technicians">
            <AppButton
              small
              icon={PersonAddIcon}
              label="إضافة فني"
              busy={page.loading}
              onPress={data && (() => openEditor())}
            />
          </WorkshopPermissionGate>
        }
      />
      <PageState of={page} errorTitle="تعذر تحميل البيانات">
        {({ technicians, specialties }) => (
          <AppList
            label="الفنيون"
            rows={technicians}
            keyOf={one => one.id}
            columns={columnsWith(specialties)}
            actions={actionsOf}
            empty={<AppEmptyState title="لا يوجد فنيون مطابقون للفلاتر الحالية." />}
          />
        )}
      </PageState>
    </DashboardShell>
  )
}
