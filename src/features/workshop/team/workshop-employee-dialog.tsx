import { useState } from 'react'
import { normalizeDigits } from '@/core/phone/yemen-phone'
import { personalDraft } from '@/data/auth/personal-draft'
import { changesSince } from '@/data/edits'
import type { MerchantBranchModel } from '@/data/organizations/models/branch'
import type { EmployeeModel, OfferedPermissionModel } from '@/data/organizations/models/employee'
import { organizationManagementRepository } from '@/data/organizations/organizations-repository'
import { useBranchScope } from '@/shell/rights/use-rights'
import { FormDialog } from '@/shell/saving/form-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AccessFields, type AccessValue, someBranch } from '@/ui/field-groups/access-fields'
import { AppTextField } from '@/ui/fields/app-text-field'
import { allOf } from '@/ui/fields/checks'
import { useFields } from '@/ui/fields/use-fields'
import { workshopRightLabel } from './workshop-right-label'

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
    { name: '', phone: '', email: '', access },
    {
      name: name => !employee && !name.trim() && 'اكتب اسم الموظف',
      phone: (phone, { email }) =>
        !employee && !phone.trim() && !email.trim() && 'أدخل رقم الهاتف أو البريد الإلكتروني',
      access: allOf(
        chosen => !chosen.permissions.length && 'اختر صلاحية واحدة على الأقل',
        someBranch('اختر فرعًا واحدًا على الأقل أو فعّل جميع الفروع'),
      ),
    },
    employee ? {} : { draft: personalDraft('brintova.new-workshop-employee') },
  )
  const bodyOf = (access: AccessValue) => ({
    permissions: access.permissions,
    allBranches: access.allBranches,
    branchIds: access.allBranches ? [] : access.branches.map(branch => branch.branchId),
  })
  const [changes] = useState(() => changesSince(bodyOf(access), [['allBranches', 'branchIds']]))

  function send({ name, phone, email, access }: typeof form.values) {
    const memberRole = employee?.role || 'workshop_employee'
    if (employee) {
      const edit = { ...changes(bodyOf(access)), memberRole }
      return organizationManagementRepository.updateEmployeePermissions(workshopId, employee.id, edit)
    }
    return organizationManagementRepository.addEmployee(workshopId, {
      ...bodyOf(access),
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
          <AppTextField label="رقم الهاتف" keyboard="phone" {...form.field('phone')} />
          <AppTextField label="البريد الإلكتروني (اختياري)" keyboard="email" {...form.field('email')} />
        </>
      )}
      <AccessFields
        {...form.field('access')}
        rights={permissions.map(({ code }) => ({ code, label: workshopRightLabel(code) }))}
        branches={branches.filter(branch => scope.manages(branch.id))}
        allBranchesLabel={scope.isLimited ? undefined : 'السماح بجميع فروع هذه الورشة'}
      />
    </FormDialog>
  )
}
