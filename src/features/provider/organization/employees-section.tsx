import { useAuth } from '@/data/auth/auth-controller'
import type { MerchantBranchModel } from '@/data/organizations/models/branch'
import type { EmployeeModel, OfferedPermissionModel } from '@/data/organizations/models/employee'
import { organizationManagementRepository } from '@/data/organizations/organizations-repository'
import { memberStatusLabel, permissionLabel, postLabel } from '@/data/organizations/team-labels'
import { AlsoTechnician } from '@/features/shared/dependents/also-technician'
import { ParcelsWith } from '@/features/shared/dependents/parcels-with'
import { FilterBar, NothingFound } from '@/shell/lists/filter-bar'
import { useFilters } from '@/shell/lists/use-filters'
import { useSearch } from '@/shell/lists/use-search'
import { useBranchScope } from '@/shell/rights/use-rights'
import { useAction } from '@/shell/saving/use-action'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { ask } from '@/ui/dialogs/ask'
import { confirm } from '@/ui/dialogs/confirm'
import { AppEmptyState } from '@/ui/feedback/states'
import { SectionTitle } from '@/ui/layout/section-title'
import { AppList } from '@/ui/lists/app-list'
import type { Columns } from '@/ui/lists/columns'
import PersonAddIcon from '~icons/material-symbols/person-add-outline-rounded'
import { AddEmployeeDialog } from './add-employee-dialog'

const columns: Columns<EmployeeModel> = [
  {
    title: 'الموظف',
    cell: employee => employee.title,
    note: employee => employee.phone,
    sortBy: employee => employee.title,
  },
  {
    title: 'الدور',
    cell: employee => postLabel(employee.role),
    note: employee => (employee.allBranches ? 'جميع الفروع' : employee.branches.map(branch => branch.name).join('، ')),
  },
  { title: 'الصلاحيات', cell: employee => employee.permissions.map(permissionLabel).join('، ') },
  {
    title: 'الحالة',
    cell: employee => (
      <AppCardStatus
        label={memberStatusLabel(employee.status)}
        tone={employee.status === 'ACTIVE' ? 'success' : 'warning'}
      />
    ),
    onCard: 'corner',
  },
]

interface EmployeesSectionProps {
  organizationId: string
  employees: EmployeeModel[]
  branches: MerchantBranchModel[]
  /** Nothing when they could not be loaded; nobody can be added then. */
  permissions: OfferedPermissionModel[] | undefined
}

export function EmployeesSection({ organizationId, employees, branches, permissions }: EmployeesSectionProps) {
  const filters = useFilters('organization-employees', { q: '' })
  const found = useSearch(employees, filters.values.q, employee => [employee.displayName, employee.phone])

  const ownId = useAuth(state => state.user?.id)
  const isWorkshop = useAuth(state => state.hasWorkshopOrganization)
  const dependentsOf = (employee: EmployeeModel) =>
    isWorkshop ? <AlsoTechnician employee={employee} /> : <ParcelsWith driverName={employee.displayName} />
  const scope = useBranchScope(branches)
  const isInOwnBranches = (employee: EmployeeModel) =>
    !scope.isLimited || (!employee.allBranches && employee.branches.every(branch => scope.manages(branch.id)))
  const mayChange = (employee: EmployeeModel) =>
    !employee.isOwner && employee.userId !== ownId && isInOwnBranches(employee)

  const setStatus = useAction(
    (employeeId: string, status: 'ACTIVE' | 'SUSPENDED') =>
      organizationManagementRepository.updateEmployeeStatus(organizationId, employeeId, status),
    { done: (_result, _employeeId, status) => (status === 'ACTIVE' ? 'تم تفعيل الموظف' : 'تم إيقاف الموظف') },
  )
  const remove = useAction(
    (employeeId: string) => organizationManagementRepository.removeEmployee(organizationId, employeeId),
    {
      done: 'تمت إزالة الموظف',
    },
  )

  async function confirmRemoval(employee: EmployeeModel) {
    const sure = await confirm({
      title: 'إزالة الموظف',
      message: `سيفقد ${employee.title} صلاحياته في المؤسسة. لمنعه مؤقتًا استخدم الإيقاف.`,
      dependents: dependentsOf(employee),
      confirmLabel: 'إزالة',
      danger: true,
    })
    if (sure) await remove.run(employee.id)
  }

  async function changeStatus(employee: EmployeeModel) {
    const { id, title, isSuspended } = employee
    const question = {
      title: `إيقاف ${title}`,
      message: 'لن يستطيع العمل في المؤسسة حتى تفعّله من جديد.',
      dependents: dependentsOf(employee),
      confirmLabel: 'إيقاف',
      danger: true,
    }
    if (isSuspended || (await confirm(question))) await setStatus.run(id, isSuspended ? 'ACTIVE' : 'SUSPENDED')
  }

  return (
    <div className="grid grid-cols-1 gap-2">
      <SectionTitle
        title="الموظفون"
        trailing={
          <AppButton
            small
            icon={PersonAddIcon}
            label="إضافة موظف"
            onPress={permissions && (() => ask(AddEmployeeDialog, { organizationId, branches, permissions }))}
          />
        }
      />
      <FilterBar filters={filters} hint="ابحث بالاسم أو الجوال" found={found.length} />
      <AppList
        label="الموظفون"
        rows={found}
        keyOf={employee => employee.id}
        columns={columns}
        actions={employee => [
          mayChange(employee) && {
            label: employee.isSuspended ? 'تفعيل' : 'إيقاف',
            danger: !employee.isSuspended,
            onPress: () => changeStatus(employee),
            busy: setStatus.busyWith(employee.id),
          },
          mayChange(employee) && {
            label: 'إزالة',
            danger: true,
            onPress: () => confirmRemoval(employee),
            busy: remove.busyWith(employee.id),
          },
        ]}
        empty={employees.length ? <NothingFound /> : <AppEmptyState title="لا يوجد موظفون بعد" />}
      />
    </div>
  )
}
