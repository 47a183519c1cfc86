import type { ReactNode } from 'react'
import { counted } from '@/core/format/counted'
import { go } from '@/core/routes/go'
import { openOrders } from '@/data/merchant/orders/open-orders'
import { merchantOrganizationQuery } from '@/data/organizations/merchant-organization-query'
import type { MerchantOrganizationModel as Store } from '@/data/organizations/models/organization'
import { organizationManagementRepository as repository } from '@/data/organizations/organizations-repository'
import { verificationStatus } from '@/data/organizations/verification-labels'
import { queryClient } from '@/data/query/query-client'
import { OpenOrders } from '@/features/shared/dependents/open-orders'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { askSignOut } from '@/shell/frame/sign-out'
import { usePlan } from '@/shell/frame/use-plan'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { useAction } from '@/shell/saving/use-action'
import { AppButton } from '@/ui/buttons/app-button'
import { AppLink } from '@/ui/buttons/app-link'
import { AppCard } from '@/ui/cards/app-card'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppTile } from '@/ui/cards/app-tile'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import { type Asked, ask } from '@/ui/dialogs/ask'
import { confirm } from '@/ui/dialogs/confirm'
import { AppProgressBar } from '@/ui/feedback/app-progress-bar'
import { showSnack } from '@/ui/feedback/snack'
import { AppSwitchRow } from '@/ui/fields/toggles'
import type { Icon } from '@/ui/icon'
import { AppFacts } from '@/ui/layout/app-facts'
import { isolate } from '@/ui/text/isolate'
import WalletIcon from '~icons/material-symbols/account-balance-wallet-outline-rounded'
import ReturnIcon from '~icons/material-symbols/assignment-return-outline-rounded'
import TeamIcon from '~icons/material-symbols/group-outline-rounded'
import DeliveryIcon from '~icons/material-symbols/local-shipping-outline-rounded'
import LogoutIcon from '~icons/material-symbols/logout-rounded'
import BellIcon from '~icons/material-symbols/notifications-outline-rounded'
import ClockIcon from '~icons/material-symbols/schedule-outline-rounded'
import StoreIcon from '~icons/material-symbols/storefront-outline-rounded'
import WarrantyIcon from '~icons/material-symbols/verified-user-outline-rounded'

export function MerchantSettingsPage() {
  const store = usePageData(merchantOrganizationQuery())
  const plan = usePlan('merchant')
  const hasBranches = plan.data?.moduleAllowed('merchant.branches') ?? false
  const hasTeam = plan.data?.moduleAllowed('merchant.team') ?? false
  // All at once: what came later would push the way out from under the finger.
  const isLoading = store.loading || plan.isLoading
  return (
    <DashboardShell
      sections
      title="إعدادات المتجر"
      subtitle={['بيانات المتجر', hasBranches && 'الفروع', 'السياسات', hasTeam && 'فريق العمل']
        .filter(Boolean)
        .join('، ')}
      onRefresh={() => Promise.all([store.reload(), plan.refetch()])}
    >
      <PageState of={isLoading ? { ...store, data: undefined } : store}>
        {store => (
          <>
            <AppPanel
              title="اكتمال ملف المتجر"
              subtitle="أكمل بيانات ملفك وسياسات المتجر والفروع"
              trailing={<bdi className="text-xl font-bold">{store.completionPercent}%</bdi>}
            >
              <AppProgressBar label="اكتمال ملف المتجر" value={store.completionPercent} />
            </AppPanel>
            <SettingsCard store={store} hasBranches={hasBranches} hasTeam={hasTeam} />
            <VacationPanel store={store} />
          </>
        )}
      </PageState>
      {!isLoading && (
        <AppButton
          outlined
          tone="danger"
          icon={LogoutIcon}
          label="تسجيل خروج"
          onPress={() => askSignOut()}
          className="sm:justify-self-center"
        />
      )}
      <p className="text-center text-sm text-muted">
        لإغلاق المتجر نهائيًا أو نقله إلى مالك آخر راسل{' '}
        <AppLink href="/help-center" className="link">
          الدعم
        </AppLink>
        .
      </p>
      <p className="text-center text-sm text-muted">
        جميع الحقوق محفوظة لمنصة برنتوفا
        <br />
        الإصدار 1.0.0
      </p>
    </DashboardShell>
  )
}

function SettingsCard({ store, hasBranches, hasTeam }: { store: Store; hasBranches: boolean; hasTeam: boolean }) {
  const profile = store.merchantProfile
  const showStoreInfo = () =>
    ask(InfoSheet, {
      title: store.displayName,
      content: (
        <AppFacts
          blank="غير مسجل"
          facts={[
            ['الهاتف', store.primaryPhone],
            ['السجل التجاري', store.commercialRegistration],
            ['الحالة', verificationStatus(store.status).label],
          ]}
        />
      ),
    })
  const showAccounts = () =>
    showSnack('تجد حساباتك البنكية في ملف المتجر', {
      action: { label: 'ملف المتجر', onPress: () => go('/merchant/store-profile') },
    })

  return (
    <AppCard padding="px-4" className="grid grid-cols-1 gap-x-8 max-lg:divide-y max-lg:divide-line lg:grid-cols-2">
      <AppTile
        icon={StoreIcon}
        title="معلومات المتجر"
        text={store.primaryPhone || 'الهاتف غير مسجل'}
        onPress={showStoreInfo}
      />
      {hasBranches && (
        <AppTile
          icon={ClockIcon}
          title="الفروع وساعات العمل"
          text={counted(store.branches.length, 'فرع', 'فروع')}
          href="/merchant/branches"
        />
      )}
      <AppTile
        icon={WalletIcon}
        title="طرق الدفع والتحويلات"
        text={counted(store.bankAccountsCount, 'حساب بنكي', 'حسابات بنكية')}
        onPress={showAccounts}
      />
      <PolicyTile
        icon={DeliveryIcon}
        label="التوصيل والاستلام"
        title="سياسة التوصيل والاستلام"
        text={profile?.deliveryPolicyText}
      />
      <AppTile icon={BellIcon} title="الإشعارات" href="/merchant/notifications" />
      {hasTeam && (
        <AppTile
          icon={TeamIcon}
          title="فريق العمل والصلاحيات"
          text={counted(store.membersCount, 'عضو', 'أعضاء')}
          href="/merchant/team"
        />
      )}
      <PolicyTile icon={ReturnIcon} label="سياسة الإرجاع" text={profile?.returnPolicyText} />
      <PolicyTile icon={WarrantyIcon} label="سياسة الضمان" text={profile?.warrantyPolicyText} />
    </AppCard>
  )
}

function PolicyTile({
  icon,
  label,
  title = label,
  text,
}: {
  icon: Icon
  label: string
  title?: string
  text?: string | null
}) {
  const policy = text?.trim()
  const content = <p className="whitespace-pre-line">{isolate(policy || 'غير مسجلة')}</p>
  return (
    <AppTile
      icon={icon}
      title={label}
      text={<span className="line-clamp-1">{isolate(policy || 'غير مكتملة')}</span>}
      onPress={() => ask(InfoSheet, { title, content })}
    />
  )
}

function InfoSheet({ title, content, answer }: { title: string; content: ReactNode } & Asked<true>) {
  return (
    <AppDialog kind="sheet" title={title} onDismiss={() => answer()}>
      {content}
    </AppDialog>
  )
}

function VacationPanel({ store }: { store: Store }) {
  const toggle = useAction((on: boolean) => repository.updateVacationMode(on, store.id), {
    done: (_result, on) => (on ? 'تم تفعيل وضع الإجازة' : 'تم إلغاء وضع الإجازة'),
    // At once: until the store has loaded anew, the switch would stand as before and a press send the same again.
    onDone: (_result, isVacationMode) =>
      queryClient.setQueryData(
        merchantOrganizationQuery().queryKey,
        held => held && Object.assign(Object.create(Object.getPrototypeOf(held)), held, { isVacationMode }),
      ),
  })
  async function flip(on: boolean) {
    const message = 'لن يستقبل المتجر طلبات جديدة حتى تلغيه.'
    const dependents = (
      <OpenOrders among={openOrders} title="طلبات لم تكتمل" advice="أكملها قبل الإجازة، أو أبلغ أصحابها متى تكتمل." />
    )
    const question = { title: 'تفعيل وضع الإجازة', message, dependents, confirmLabel: 'تفعيل', danger: true }
    if (!on || (await confirm(question))) await toggle.run(on)
  }
  return (
    <AppCard padding="px-4 py-1" tone={store.isVacationMode ? 'warning' : 'standard'} busy={toggle.busy}>
      <AppSwitchRow
        label="تفعيل وضع الإجازة"
        help="لا يستقبل متجرك طلبات جديدة وهو في إجازة"
        checked={store.isVacationMode}
        onChange={flip}
      />
    </AppCard>
  )
}
