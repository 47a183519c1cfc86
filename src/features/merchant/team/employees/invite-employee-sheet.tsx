import { counted } from '@/core/format/counted'
import { nothingLeft } from '@/core/http/body'
import { normalizeDigits } from '@/core/phone/yemen-phone'
import { personalDraft } from '@/data/auth/personal-draft'
import { permissionName } from '@/data/merchant/team/permission-policy'
import { permissionsOfRole, roleOptions, templateOf } from '@/data/merchant/team/role-templates'
import { merchantTeamRepository } from '@/data/merchant/team/team-repository'
import { ownNumberNote } from '@/data/organizations/team-labels'
import { FormDialog } from '@/shell/saving/form-dialog'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import { type Asked, ask } from '@/ui/dialogs/ask'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AccessFields, type AccessValue, someBranch } from '@/ui/field-groups/access-fields'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppTextField } from '@/ui/fields/app-text-field'
import { optional, required } from '@/ui/fields/checks'
import { useFields } from '@/ui/fields/use-fields'
import CheckIcon from '~icons/material-symbols/check-rounded'
import KeyIcon from '~icons/material-symbols/key-outline-rounded'
import { invitationRefusal, lookIn } from './refusals'
import type { Team } from './use-team'

const heading = 'border-b border-line pb-2 font-bold'

export function InviteEmployeeSheet({ team, answer }: { team: Team } & Asked<true>) {
  const { managedBranches: branches, permissionOptions } = team
  const access: AccessValue = {
    permissions: [],
    allBranches: false,
    branches: branches.length === 1 ? branches.map(branch => ({ branchId: branch.id, canManage: false })) : [],
  }
  const form = useFields(
    { name: '', phone: '', email: '', role: 'branch_manager', access },
    {
      name: required('اسم الموظف مطلوب'),
      phone: (phone, { email }) =>
        phone.trim()
          ? !/^\+?[0-9]{9,15}$/.test(normalizeDigits(phone).replace(/\s/g, '')) && 'رقم الجوال غير صالح'
          : !email.trim() && 'أدخل رقم الجوال أو البريد الإلكتروني',
      email: optional(email => !/^[^@\s]+@[^@\s]+\.[^@\s]+$/.test(email.trim()) && 'البريد الإلكتروني غير صالح'),
      role: required('اختر دورًا صالحًا للموظف'),
      access: someBranch(),
    },
    { draft: personalDraft('brintova.new-employee') },
  )
  const { role } = form.values
  const template = templateOf(role)
  const permissionsOf = (role: string) => permissionsOfRole(role, permissionOptions).filter(team.mayGrant)
  const permissions = permissionsOf(role)
  const preview = () =>
    ask(PermissionsPreview, { names: permissions.map(key => permissionName(key, permissionOptions)) })

  const send = ({ name, phone, email, role, access, ...rest }: typeof form.values) =>
    merchantTeamRepository.addEmployee({
      ...nothingLeft(rest),
      displayName: name,
      phone: normalizeDigits(phone),
      email,
      memberRole: role,
      permissions: permissionsOf(role),
      branchIds: access.branches.map(branch => branch.branchId),
    })

  return (
    <FormDialog
      title="إضافة موظف"
      message="بيانات الدخول، الدور والفروع المسموحة"
      form={form}
      send={send}
      submitLabel="إضافة الموظف"
      done="تم حفظ الموظف بنجاح"
      failed={invitationRefusal}
      lookIn={lookIn}
      answer={answer}
    >
      <h3 className={heading}>بيانات الموظف</h3>
      <AppTextField label="اسم الموظف *" {...form.field('name')} />
      <AppTextField label="رقم الجوال" keyboard="phone" help={ownNumberNote} {...form.field('phone')} />
      <AppTextField label="البريد" keyboard="email" {...form.field('email')} />
      <h3 className={heading}>الدور الوظيفي</h3>
      <AppDropdown label="الدور" choices={roleOptions} help={template?.description} {...form.choice('role')} />
      <AppNotice icon={KeyIcon} actionLabel="عرض" onAction={permissions.length ? preview : undefined}>
        {`${template?.name ?? 'موظف'} • ${counted(permissions.length, 'صلاحية', 'صلاحيات')}`}
      </AppNotice>
      <AccessFields {...form.field('access')} branches={branches} branchesTitle="الفروع المسموحة *" />
      {!branches.length && <AppNotice tone="warning">لا توجد فروع متاحة. أضف فرعًا أولًا قبل إضافة الموظف.</AppNotice>}
      <p className="text-sm text-muted">
        {role === 'driver'
          ? 'يدخل الموصل برقم جواله ورمز يصله، ويرى التوصيلات المسندة إليه فقط.'
          : 'يدخل الموظف برقم جواله ورمز يصله، ويرى الصفحات والفروع المسموحة له فقط.'}
      </p>
    </FormDialog>
  )
}

function PermissionsPreview({ names, answer }: { names: string[] } & Asked<true>) {
  return (
    <AppDialog kind="sheet" title={`صلاحيات الدور (${names.length})`} onDismiss={() => answer()}>
      <ul className="divide-y divide-line">
        {names.map(name => (
          <li key={name} className="flex items-center gap-2 py-2">
            <CheckIcon aria-hidden className="size-5 shrink-0 text-primary-ink" />
            {name}
          </li>
        ))}
      </ul>
    </AppDialog>
  )
}
