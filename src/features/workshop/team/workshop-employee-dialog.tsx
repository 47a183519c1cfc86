import { useRef } from 'react'
import { nothingLeft } from '@/core/http/body'
import { normalizeDigits } from '@/core/phone/yemen-phone'
import { personalDraft } from '@/data/auth/personal-draft'
import type { MerchantBranchModel } from '@/data/organizations/models/branch'
import type { EmployeeModel, OfferedPermissionModel } from '@/data/organizations/models/employee'
import { employeesQuery } from '@/data/organizations/organizations-queries'
import { organizationManagementRepository } from '@/data/organizations/organizations-repository'
import { ownNumberNote } from '@/data/organizations/team-labels'
import { showEdit } from '@/data/query/show-edit'
import { useBranchScope } from '@/shell/rights/use-rights'
import { FormDialog } from '@/shell/saving/form-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AccessFields, type AccessValue, someBranch } from '@/ui/field-groups/access-fields'
import { AppTextField } from '@/ui/fields/app-text-field'
import { required } from '@/ui/fields/checks'
import { useFields } from '@/ui/fields/use-fields'
import { workshopRightLabel } from './workshop-right-label'

const idOf = ({ id }: { id: string }) => id

const ticksOf = ({ permissions, branches }: AccessValue) => [...permissions, ...branches.map(one => one.branchId)]

interface WorkshopEmployeeDialogProps extends Asked<true> {
  workshopId: string
  permissions: OfferedPermissionModel[]
  branches: MerchantBranchModel[]
  employee?: EmployeeModel
}

export function WorkshopEmployeeDialog({
  workshopId,
  permissions,
  branches,
  employee,
  answer,
}: WorkshopEmployeeDialogProps) {
  const scope = useBranchScope(branches)
  const access: AccessValue = {
    permissions: employee?.permissions ?? [],
    allBranches: employee?.allBranches ?? false,
    branches: employee?.branches.filter(({ id }) => id).map(({ id }) => ({ branchId: id, canManage: true })) ?? [],
  }
  const form = useFields(
    { name: '', phone: '', email: '', ...access },
    {
      name: name => !employee && !name.trim() && 'اكتب اسم الموظف',
      phone: (phone, { email }) =>
        !employee && !phone.trim() && !email.trim() && 'أدخل رقم الهاتف أو البريد الإلكتروني',
      permissions: required('اختر صلاحية واحدة على الأقل'),
      branches: (_branches, all) => someBranch('اختر فرعًا واحدًا على الأقل أو فعّل جميع الفروع')(all, all),
    },
    employee ? {} : { draft: personalDraft('brintova.new-workshop-employee') },
  )

  /** Ticked or unticked by the person, in this try or an earlier one. All other rights and branches are colleagues'. */
  const touched = useRef(new Set<string>()).current
  const merge = (held: readonly string[], edited: readonly string[]) => [
    ...held.filter(one => !touched.has(one)),
    ...edited.filter(one => touched.has(one)),
  ]

  const nameOf = (id: string) => branches.find(branch => branch.id === id)?.branchName ?? ''
  async function send(values: typeof form.values, changes: Partial<typeof form.values>) {
    const { name, phone, email, permissions, allBranches, branches, ...rest } = values
    const memberRole = employee?.role || 'workshop_employee'
    const place = { allBranches, branchIds: allBranches ? [] : branches.map(branch => branch.branchId) }
    if (employee) {
      const [old, now] = [ticksOf(access), ticksOf(values)]
      for (const one of [...old, ...now]) if (old.includes(one) !== now.includes(one)) touched.add(one)
      const isMoved = 'allBranches' in changes || 'branches' in changes
      const toBody = (held: EmployeeModel) => {
        const everywhere = 'allBranches' in changes ? allBranches : held.allBranches
        const seen = branches.map(one => one.branchId)
        const branchIds = everywhere ? [] : merge(held.branches.map(idOf), seen)
        return {
          permissions: 'permissions' in changes ? merge(held.permissions, permissions) : undefined,
          ...(isMoved && { allBranches: everywhere, branchIds }),
          memberRole: held.role || memberRole,
        }
      }
      await organizationManagementRepository.updateEmployeePermissions(workshopId, employee.id, toBody)
      return showEdit(employeesQuery(workshopId), employee.id, {
        permissions: [...permissions],
        allBranches,
        branches: place.branchIds.map(id => ({ id, name: nameOf(id) })),
      })
    }
    return organizationManagementRepository.addEmployee(workshopId, {
      ...nothingLeft(rest),
      permissions,
      ...place,
      memberRole,
      displayName: name.trim(),
      phone: normalizeDigits(phone) || undefined,
      email: email.trim() || undefined,
    })
  }

  return (
    <FormDialog
      wide
      title={employee ? 'تعديل صلاحيات الموظف' : 'إضافة موظف للورشة'}
      message={employee?.title}
      form={form}
      send={send}
      done="تم حفظ بيانات الموظف"
      lookIn="قائمة الموظفين"
      answer={answer}
    >
      {!employee && (
        <>
          <AppTextField label="اسم الموظف" className="col-span-full" {...form.field('name')} />
          <AppTextField label="رقم الهاتف" keyboard="phone" help={ownNumberNote} {...form.field('phone')} />
          <AppTextField label="البريد الإلكتروني (اختياري)" keyboard="email" {...form.field('email')} />
        </>
      )}
      <AccessFields
        value={form.values}
        onChange={form.set}
        error={form.field('branches').error ?? form.field('permissions').error}
        rights={permissions.map(({ code }) => ({ code, label: workshopRightLabel(code) }))}
        branches={branches.filter(branch => scope.manages(branch.id))}
        allBranchesLabel={scope.isLimited ? undefined : 'السماح بجميع فروع هذه الورشة'}
      />
    </FormDialog>
  )
}
