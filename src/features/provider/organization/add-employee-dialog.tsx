import { nothingLeft } from '@/core/http/body'
import { normalizeDigits } from '@/core/phone/yemen-phone'
import { useAuth } from '@/data/auth/auth-controller'
import { personalDraft } from '@/data/auth/personal-draft'
import type { MerchantBranchModel } from '@/data/organizations/models/branch'
import type { OfferedPermissionModel } from '@/data/organizations/models/employee'
import { organizationManagementRepository } from '@/data/organizations/organizations-repository'
import { ownNumberNote, permissionLabel } from '@/data/organizations/team-labels'
import { useBranchScope } from '@/shell/rights/use-rights'
import { FormDialog } from '@/shell/saving/form-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AccessFields, type AccessValue, someBranch } from '@/ui/field-groups/access-fields'
import { AppTextField } from '@/ui/fields/app-text-field'
import { mobile } from '@/ui/fields/checks'
import { useFields } from '@/ui/fields/use-fields'

interface AddEmployeeDialogProps extends Asked<true> {
  organizationId: string
  branches: MerchantBranchModel[]
  permissions: OfferedPermissionModel[]
}

export function AddEmployeeDialog({ organizationId, branches, permissions, answer }: AddEmployeeDialogProps) {
  // A branch's manager hands on only what they have themselves.
  const auth = useAuth(state => state)
  const scope = useBranchScope(branches)
  const ownBranches = branches.filter(branch => scope.manages(branch.id))
  const rights = permissions
    .filter(({ code }) => !scope.isLimited || auth.can(code))
    .map(({ code }) => ({ code, label: permissionLabel(code) }))

  const startingAccess: AccessValue = {
    permissions: rights.slice(0, 2).map(right => right.code),
    allBranches: !scope.isLimited,
    branches: ownBranches.map(branch => ({ branchId: branch.id, canManage: false })),
  }
  const form = useFields(
    { name: '', phone: '', access: startingAccess },
    { phone: mobile(), access: someBranch() },
    { draft: personalDraft(`brintova.new-employee.${organizationId}`) },
  )

  const send = ({ name, phone, access, ...rest }: typeof form.values) =>
    organizationManagementRepository.addEmployee(organizationId, {
      ...nothingLeft(rest),
      displayName: name.trim() || 'موظف جديد',
      phone: normalizeDigits(phone),
      allBranches: access.allBranches,
      branchIds: access.allBranches ? undefined : access.branches.map(branch => branch.branchId),
      permissions: access.permissions,
    })

  return (
    <FormDialog
      wide
      title="موظف جديد"
      form={form}
      send={send}
      submitLabel="إضافة موظف بصلاحيات مبدئية"
      done="تمت إضافة الموظف"
      lookIn="قائمة الموظفين"
      answer={answer}
    >
      <AppTextField label="اسم الموظف" {...form.field('name')} />
      <AppTextField
        label="جوال الموظف"
        keyboard="phone"
        help={`يسجّل الموظف دخوله بهذا الرقم. ${ownNumberNote}`}
        {...form.field('phone')}
      />
      <AccessFields
        {...form.field('access')}
        rights={rights}
        branches={ownBranches}
        allBranchesLabel={scope.isLimited ? undefined : 'جميع الفروع'}
      />
    </FormDialog>
  )
}
