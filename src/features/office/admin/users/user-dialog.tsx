import { phoneCharacters } from '@/core/phone/phone-field'
import { isSamePhone } from '@/core/phone/yemen-phone'
import { tr } from '@/core/texts/texts'
import { missingText } from '@/data/admin/stores/admin-store'
import { adminPlansQuery } from '@/data/admin/subscriptions/admin-subscriptions-queries'
import { type AdminUser, ownsIt } from '@/data/admin/users/admin-user'
import { adminRolesQuery, showChangedUser } from '@/data/admin/users/admin-users-queries'
import { adminUsersRepository } from '@/data/admin/users/admin-users-repository'
import {
  type AccountKind,
  accountKinds,
  chosenPlan,
  editedUserPayload,
  isProviderKind,
  newUserPayload,
  type UserForm,
  userFormOf,
} from '@/data/admin/users/user-form'
import { accountStatus, friendlyRoleLabel } from '@/data/admin/users/user-labels'
import { useAuth } from '@/data/auth/auth-controller'
import { personalDraft } from '@/data/auth/personal-draft'
import { usePageData } from '@/shell/page/use-page-data'
import { FormDialog } from '@/shell/saving/form-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppTextField } from '@/ui/fields/app-text-field'
import { minLength, required } from '@/ui/fields/checks'
import { type SentForm, useFields } from '@/ui/fields/use-fields'
import { LeftBehind } from './left-behind'
import { ProviderPicker } from './provider-picker'
import { SubscriptionPicker } from './subscription-picker'

const kindChoices = (Object.keys(accountKinds) as AccountKind[]).map(value => ({
  value,
  label: accountKinds[value].label,
}))

const statusChoices = ['ACTIVE', 'BLOCKED'].map(value => ({ value, label: accountStatus(value).label }))

/** Offered while the server's own list is not there. */
const builtInRoles = ['customer', 'merchant', 'workshop', 'merchant_staff', 'workshop_staff']

const newUser = personalDraft<Partial<UserForm>>('brintova.new-user')

/** Picked files are too large for it. */
const newUserDraft = {
  ...newUser,
  keep: ({ proof: _, documents: __, ...texts }: Partial<UserForm>) => newUser.keep(texts),
  noteSent: (sent?: SentForm) =>
    newUser.noteSent(sent && { ...sent, values: { ...sent.values, proof: null, documents: [] } }),
}

/** Without a user it adds one. */
export function UserDialog({ user, answer }: { user?: AdminUser } & Asked<true>) {
  const form = useFields(
    userFormOf(user),
    {
      phone: required(),
      organizationId: (id, all) => !user && all.kind === 'EMPLOYEE' && required()(id, all),
      organizationName: (name, all) => !user && isProviderKind(all.kind) && minLength(3, 'اسم الجهة مطلوب')(name, all),
    },
    { draft: user ? undefined : newUserDraft },
  )
  const { kind, phone, status, roles: chosenRoles } = form.values

  const plans = usePageData({ ...adminPlansQuery(), enabled: !user && isProviderKind(kind) })
  const roles = usePageData(adminRolesQuery()).data ?? []
  const offeredRoles = roles.length ? roles.map(role => role.code) : builtInRoles
  // They may be the only administrator.
  const isOwn = useAuth(state => user !== undefined && state.user?.id === user.id)

  const isStopped = user?.status === 'ACTIVE' && status !== 'ACTIVE'
  const losesRole = user?.roles.some(role => !chosenRoles.includes(role))
  const leavesCustomers = user?.roles.includes('customer') && !chosenRoles.includes('customer')

  function applyKind(chosen: AccountKind | null) {
    const kind = chosen ?? 'CUSTOMER'
    // The name of a store that was chosen goes with it.
    const organizationName = form.values.organizationId ? '' : form.values.organizationName
    const provider = { organizationId: '', branchId: '', organizationName }
    form.set({ kind, roles: [accountKinds[kind].role], ...provider, ...chosenPlan() })
  }

  async function send(values: UserForm, changes: Partial<UserForm>) {
    if (user) {
      await adminUsersRepository.updateUser(user.id, editedUserPayload(changes), user)
      // At once: opened again on the old user, the form would not send a value that is changed back.
      showChangedUser(user.id, changes)
      return
    }
    return adminUsersRepository.createUser(newUserPayload(values))
  }

  return (
    <FormDialog
      wide
      title={user ? 'تعديل مستخدم' : 'إضافة مستخدم'}
      form={form}
      send={send}
      done={made =>
        made
          ? ['تمت إضافة المستخدم بنجاح', ...made.organizations.filter(ownsIt).map(missingText)]
              .filter(Boolean)
              .join('\n')
          : 'تم تحديث المستخدم بنجاح'
      }
      lookIn="قائمة المستخدمين"
      dependents={user && (isStopped || losesRole) && <LeftBehind user={user} />}
      answer={answer}
    >
      {!user && <AppDropdown label="نوع الحساب" value={kind} choices={kindChoices} onChange={applyKind} />}
      <AppTextField
        label="رقم الجوال"
        help={tr('auth.phone.carriers_yemen')}
        keyboard="phone"
        allow={phoneCharacters}
        {...form.field('phone')}
      />
      {user && user.phone !== '' && !isSamePhone(phone, user.phone) && (
        <AppNotice live tone="warning" className="col-span-full">
          بعد الحفظ لا يدخل الحساب إلا من يحمل الرقم الجديد، ومعه المحفظة والطلبات. تأكد منه مع صاحبه أولًا.
        </AppNotice>
      )}
      <AppTextField label="الاسم الكامل" {...form.field('name')} />
      <AppTextField label="البريد الإلكتروني" keyboard="email" {...form.field('email')} />
      <AppDropdown
        label="الحالة"
        choices={statusChoices}
        heldLabel={accountStatus(status).label}
        {...form.choice('status')}
      />
      <AppDropdown
        label="الصلاحية"
        value={chosenRoles[0]}
        choices={[...new Set([...offeredRoles, ...chosenRoles])].map(value => ({
          value,
          label: friendlyRoleLabel(value, roles),
        }))}
        help={
          isOwn
            ? 'هذا حسابك: إن غيّرت صلاحيتك أو حالتك فلن تستطيع إعادتهما بنفسك.'
            : leavesCustomers
              ? 'كان عميلًا: بهذه الصلاحية لا يفتح طلباته ومحفظته.'
              : undefined
        }
        onChange={code => code && form.set({ roles: [code] })}
      />
      {!user && kind !== 'CUSTOMER' && <ProviderPicker key={kind} form={form} />}
      {!user && isProviderKind(kind) && <SubscriptionPicker form={form} plans={plans} />}
      {user && kind !== 'CUSTOMER' && (
        <AppNotice className="col-span-full">
          {kind === 'EMPLOYEE'
            ? 'هنا بيانات المستخدم وصلاحيته فقط. يضيف المتجر أو الورشة موظفيه بنفسه.'
            : 'هنا بيانات المستخدم وصلاحيته فقط. لمتجره أو ورشته وباقته صفحات خاصة بها.'}
        </AppNotice>
      )}
    </FormDialog>
  )
}
