import { useAuth } from '@/data/auth/auth-controller'
import type { EmployeeModel } from '@/data/organizations/models/employee'
import { availablePermissionsQuery, branchesQuery, employeesQuery } from '@/data/organizations/organizations-queries'
import { organizationManagementRepository } from '@/data/organizations/organizations-repository'
import { AlsoTechnician } from '@/features/shared/dependents/also-technician'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { FilterBar, NothingFound } from '@/shell/lists/filter-bar'
import { useFilters } from '@/shell/lists/use-filters'
import { useSearch } from '@/shell/lists/use-search'
import { PageState } from '@/shell/page/page-state'
import { useSources } from '@/shell/page/use-sources'
import { useBranchScope } from '@/shell/rights/use-rights'
import { useAction } from '@/shell/saving/use-action'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { ask } from '@/ui/dialogs/ask'
import { confirm } from '@/ui/dialogs/confirm'
import { AppEmptyState } from '@/ui/feedback/states'
import type { RowActions } from '@/ui/lists/app-actions'
import { AppList } from '@/ui/lists/app-list'
import type { Columns } from '@/ui/lists/columns'
import PersonAddIcon from '~icons/material-symbols/person-add-outline-rounded'
import { noWorkshopText, useWorkshopId } from '../own-workshop'
import { WorkshopPermissionGate } from '../workshop-permission-gate'
import { EmployeeActivityDialog } from './employee-activity-dialog'
import { WorkshopEmployeeDialog } from './workshop-employee-dialog'
import { workshopRightLabel } from './workshop-right-label'

const isActive = (employee: EmployeeModel) => employee.status === 'ACTIVE'

const columns: Columns<EmployeeModel> = [
  { title: 'الموظف', cell: one => one.title, note: one => one.phone || one.email || '—', sortBy: one => one.title },
  {
    title: 'الفروع',
    cell: one => (one.allBranches ? 'جميع فروع الورشة' : one.branches.map(({ name }) => name || 'فرع').join('، ')),
  },
  {
    title: 'الصلاحيات',
    cell: one => (one.isOwner ? 'جميع الصلاحيات' : one.permissions.map(workshopRightLabel).join('، ')),
  },
  {
    title: 'الحالة',
    cell: one => <AppCardStatus label={isActive(one) ? 'نشط' : 'موقوف'} tone={isActive(one) ? 'success' : 'warning'} />,
    onCard: 'corner',
  },
]

export function WorkshopTeamPermissionsManagementPage() {
  const workshopId = useWorkshopId()
  const enabled = workshopId !== ''
  const page = useSources(
    {
      employees: { ...employeesQuery(workshopId), enabled },
      permissions: { ...availablePermissionsQuery(workshopId), enabled },
      branches: { ...branchesQuery(workshopId), enabled },
    },
    { needs: ['employees', 'permissions', 'branches'] },
  )
  const { data } = page
  const filters = useFilters('workshop-team', { q: '' })
  const found = useSearch(data?.employees, filters.values.q, one => [one.displayName, one.phone, one.email])
  const ownId = useAuth(state => state.user?.id)
  const isOwner = useAuth(state => state.isWorkshopOwner)
  const scope = useBranchScope(data?.branches ?? [])

  const setStatus = useAction((id: string, status: 'ACTIVE' | 'SUSPENDED') =>
    organizationManagementRepository.updateEmployeeStatus(workshopId, id, status),
  )
  const remove = useAction((id: string) => organizationManagementRepository.removeEmployee(workshopId, id))
  const openEditor = (employee?: EmployeeModel) =>
    data && ask(WorkshopEmployeeDialog, { ...data, workshopId, employee })

  async function confirmRemoval(employee: EmployeeModel) {
    const { id, title } = employee
    const dependents = <AlsoTechnician employee={employee} />
    const message = `سيتم إلغاء وصول ${title} إلى هذه الورشة فقط. لن يتم حذف حساب المستخدم.`
    if (await confirm({ title: 'إزالة الموظف', message, dependents, confirmLabel: 'إزالة', danger: true }))
      await remove.run(id)
  }

  async function changeStatus(employee: EmployeeModel) {
    const message = 'لن يستطيع العمل في هذه الورشة حتى تفعّله من جديد.'
    const dependents = <AlsoTechnician employee={employee} />
    const question = { title: `إيقاف ${employee.title}`, message, dependents, confirmLabel: 'إيقاف مؤقت', danger: true }
    if (!isActive(employee) || (await confirm(question)))
      await setStatus.run(employee.id, isActive(employee) ? 'SUSPENDED' : 'ACTIVE')
  }

  function actionsOf(employee: EmployeeModel): RowActions {
    const { id, allBranches, branches } = employee
    const isInOwnBranches = !scope.isLimited || (!allBranches && branches.every(branch => scope.manages(branch.id)))
    const mayChange = !employee.isOwner && employee.userId !== ownId && isInOwnBranches
    return [
      mayChange && { label: 'الصلاحيات والفروع', onPress: () => openEditor(employee) },
      { label: 'سجل النشاط', onPress: () => ask(EmployeeActivityDialog, { workshopId, employee }) },
      mayChange && {
        label: isActive(employee) ? 'إيقاف مؤقت' : 'تفعيل',
        danger: isActive(employee),
        onPress: () => changeStatus(employee),
        busy: setStatus.busyWith(id),
      },
      mayChange && {
        label: 'إزالة من الورشة',
        danger: true,
        onPress: () => confirmRemoval(employee),
        busy: remove.busyWith(id),
      },
    ]
  }

  return (
    <DashboardShell
      title="الفريق والصلاحيات"
      subtitle="إدارة موظفي هذه الورشة فقط وتحديد ما يمكن لكل موظف رؤيته وإدارته وفروعه المسموحة"
      onRefresh={page.reload}
    >
      <FilterBar
        filters={filters}
        hint="ابحث بالاسم أو الجوال"
        found={data && found.length}
        action={
          <WorkshopPermissionGate capability="employees">
            <AppButton
              small
              icon={PersonAddIcon}
              label="إضافة موظف"
              busy={page.loading}
              onPress={data && (() => openEditor())}
            />
          </WorkshopPermissionGate>
        }
      >
        <p className="text-sm text-muted">
          نطاق دخولك الحالي: {isOwner ? 'جميع فروع الورشة' : 'الفروع المسندة إليك فقط'}
        </p>
      </FilterBar>
      {enabled ? (
        <PageState of={page}>
          {({ employees }) => (
            <AppList
              label="الموظفون"
              rows={found}
              keyOf={one => one.id}
              columns={columns}
              actions={actionsOf}
              empty={employees.length ? <NothingFound /> : <AppEmptyState title="لا يوجد موظفون في الورشة حتى الآن." />}
            />
          )}
        </PageState>
      ) : (
        <AppEmptyState title={noWorkshopText} />
      )}
    </DashboardShell>
  )
}
