import type { ReactNode } from 'react'
import { lookUp } from '@/core/texts/labels'
import { tr } from '@/core/texts/texts'
import { verificationLabels } from '@/data/admin/stores/store-labels'
import type { AdminRole, AdminUser } from '@/data/admin/users/admin-user'
import { changeUsersList, showChangedUser } from '@/data/admin/users/admin-users-queries'
import { adminUsersRepository } from '@/data/admin/users/admin-users-repository'
import {
  accountStatus,
  friendlyRoleLabel,
  linkedStatusTone,
  organizationTypeLabel,
  subscriptionLabels,
} from '@/data/admin/users/user-labels'
import { segments } from '@/data/admin/users/user-segments'
import { useAuth } from '@/data/auth/auth-controller'
import { useOpens } from '@/shell/rights/use-rights'
import { useAction } from '@/shell/saving/use-action'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardStatus, AppCardStatusList, type AppCardStatusProps } from '@/ui/cards/app-card-details'
import { ask } from '@/ui/dialogs/ask'
import { confirm } from '@/ui/dialogs/confirm'
import { AppActions, type RowActions } from '@/ui/lists/app-actions'
import { AppList } from '@/ui/lists/app-list'
import { isolate } from '@/ui/text/isolate'
import { Joined } from '@/ui/text/joined'
import { LeftBehind } from './left-behind'
import { UserDialog } from './user-dialog'

const relatedPages = [
  { label: 'المتاجر', href: '/admin/stores' },
  { label: 'الاعتماد', href: '/admin/verifications' },
  { label: 'الاشتراك', href: '/admin/subscriptions' },
] as const

const nameOf = (user: AdminUser) => user.name || user.phone || 'مستخدم'
const edit = (user: AdminUser) => ask(UserDialog, { user })

const lookIn = 'قائمة المستخدمين'

function useUserActions() {
  const ownId = useAuth(state => state.user?.id)
  const opens = useOpens()
  const setStatus = useAction(
    (id: string, status: string, from: string) => adminUsersRepository.updateUserStatus(id, status, from),
    {
      done: (_result, _id, status) => (status === 'ACTIVE' ? 'تم تفعيل المستخدم بنجاح' : 'تم حظر المستخدم بنجاح'),
      lookIn,
      onDone: (_result, id, status) => showChangedUser(id, { status }),
    },
  )
  const remove = useAction((id: string) => adminUsersRepository.deleteUser(id), {
    done: 'تم حذف المستخدم بنجاح',
    lookIn,
    onDone: (_result, id) => changeUsersList(all => all.filter(user => user.id !== id)),
  })

  async function deleteUser(user: AdminUser) {
    const sure = await confirm({
      title: tr('common.confirm'),
      message: `${[user.name, user.phone].filter(Boolean).join(' • ')}\nهل تريد حذف هذا المستخدم؟ سيتم تنفيذ الحذف بعد تأكيدك فقط.\nإن كان في محفظته رصيد فأعده إليه أولًا.`,
      dependents: <LeftBehind user={user} isDeleted />,
      confirmLabel: 'حذف',
      danger: true,
    })
    if (sure) await remove.run(user.id)
  }

  async function changeStatus(user: AdminUser) {
    const isActive = user.status === 'ACTIVE'
    const question = {
      title: `حظر ${nameOf(user)}`,
      message: 'لن يستطيع الدخول إلى حسابه حتى تفعّله من جديد.',
      dependents: <LeftBehind user={user} />,
    }
    if (!isActive || (await confirm({ ...question, confirmLabel: 'حظر', danger: true })))
      await setStatus.run(user.id, isActive ? 'BLOCKED' : 'ACTIVE', user.status)
  }

  return (user: AdminUser): RowActions => {
    const isActive = user.status === 'ACTIVE'
    const isOther = user.id !== '' && user.id !== ownId
    return [
      { label: 'تعديل', onPress: () => edit(user) },
      isOther && {
        label: isActive ? 'حظر' : 'تفعيل',
        danger: isActive,
        busy: setStatus.busyWith(user.id),
        onPress: () => changeStatus(user),
      },
      ...relatedPages.filter(({ href }) => opens(href)),
      isOther && { label: 'حذف', danger: true, busy: remove.busyWith(user.id), onPress: () => deleteUser(user) },
    ]
  }
}

function organizationText({ organizations, organizationName, organizationType }: AdminUser) {
  if (!organizations.length) return organizationName
  const others = organizations.length > 1 ? ` (+${organizations.length - 1})` : ''
  return `${organizationTypeLabel(organizationType)}: ${organizationName}${others}`
}

/** None for somebody without a store, a request or a plan: five badges that all say "none" would bury the list. */
function providerBadges(user: AdminUser): AppCardStatusProps[] {
  const { verificationStatus: request, subscriptionStatus: subscription, documentsCount, hasPaymentProof } = user
  if (!user.organizations.length && request === 'NONE' && subscription === 'NONE') return []
  return [
    { label: lookUp(verificationLabels, request) ?? request, tone: linkedStatusTone(request) },
    { label: `وثائق: ${documentsCount}`, tone: documentsCount ? 'info' : 'neutral' },
    { label: lookUp(subscriptionLabels, subscription) ?? subscription, tone: linkedStatusTone(subscription) },
    { label: `الباقة: ${user.subscriptionPlan}`, tone: 'primary' },
    hasPaymentProof ? { label: 'سند الدفع موجود', tone: 'success' } : { label: 'لا يوجد سند دفع', tone: 'error' },
  ]
}

const ProviderFacts = ({ user }: { user: AdminUser }) => (
  <div className="grid grid-cols-1 gap-1 text-sm">
    <p className={user.organizations.length ? 'font-bold' : 'text-muted'}>{isolate(organizationText(user))}</p>
    <AppCardStatusList items={providerBadges(user)} />
  </div>
)

const Contact = ({ user }: { user: AdminUser }) => (
  <span className="flex flex-wrap gap-x-3 wrap-anywhere">
    {isolate(user.phone || '-')}
    {isolate(user.email)}
  </span>
)

function Status({ user }: { user: AdminUser }) {
  const { label, tone } = accountStatus(user.status)
  return <AppCardStatus label={label} tone={tone} />
}

interface UsersListProps {
  users: readonly AdminUser[]
  roles: readonly AdminRole[] | undefined
  empty: ReactNode
}

export function UsersList({ users, roles, empty }: UsersListProps) {
  const actionsOf = useUserActions()
  const rolesText = ({ roles: codes }: AdminUser) =>
    codes
      .slice(0, 3)
      .map(code => friendlyRoleLabel(code, roles))
      .join('، ') + (codes.length > 3 ? ` +${codes.length - 3}` : '')

  return (
    // Blocking stands apart from "edit", where a slip of the finger does not reach it.
    <div className="[&_button+button]:ms-3">
      <AppList
        label="قائمة المستخدمين"
        steady
        rows={users}
        keyOf={user => user.id}
        onOpen={edit}
        actions={actionsOf}
        empty={empty}
        columns={[
          { title: 'المستخدم', cell: nameOf, note: user => <Contact user={user} />, sortBy: nameOf },
          { title: 'الصلاحية', cell: rolesText, note: user => user.segment !== 'all' && segments[user.segment].label },
          { title: 'الجهة', cell: user => <ProviderFacts user={user} /> },
          { title: 'الحالة', cell: user => <Status user={user} /> },
        ]}
        card={user => (
          <AppCard
            label={`المستخدم ${nameOf(user)} - ${accountStatus(user.status).label}`}
            tone={user.status === 'ACTIVE' ? 'standard' : 'warning'}
            onPress={() => edit(user)}
            padding="px-4 py-3"
            className="flex flex-col gap-2"
          >
            <div>
              <div className="flex items-start justify-between gap-3 font-bold wrap-anywhere">
                {isolate(nameOf(user))}
                <Status user={user} />
              </div>
              <div className="text-sm text-muted">
                <Contact user={user} />
              </div>
              <div className="text-sm">
                <Joined parts={[user.segment === 'all' ? '' : segments[user.segment].label, rolesText(user)]} />
              </div>
            </div>
            <ProviderFacts user={user} />
            <AppActions actions={actionsOf(user)} className="mt-auto flex-wrap" />
          </AppCard>
        )}
      />
    </div>
  )
}
