import { useEffect } from 'react'
import { counted } from '@/core/format/counted'
import { formatMoney } from '@/core/format/number'
import { go } from '@/core/routes/go'
import { watchPage } from '@/core/routes/watch-page'
import { authController, useAuth } from '@/data/auth/auth-controller'
import { canCancel } from '@/data/maintenance/appointments/appointment'
import { myAppointmentsQuery } from '@/data/maintenance/appointments/appointments-queries'
import { onboardingQuery } from '@/data/onboarding/onboarding-queries'
import { isStoreOrWorkshop, providerOnboardingController } from '@/data/onboarding/provider-onboarding-controller'
import { ordersQuery } from '@/data/orders/orders-queries'
import { walletQuery } from '@/data/rewards/rewards-queries'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { DependentsNotice } from '@/shell/page/dependents-notice'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { useSources } from '@/shell/page/use-sources'
import { AppButton } from '@/ui/buttons/app-button'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { confirm } from '@/ui/dialogs/confirm'
import { showSnack } from '@/ui/feedback/snack'
import { AppLoadingState } from '@/ui/feedback/states'
import RepairIcon from '~icons/material-symbols/car-repair-rounded'
import CarIcon from '~icons/material-symbols/directions-car-rounded'
import StoreIcon from '~icons/material-symbols/storefront-rounded'
import { statusRoute } from '../status/provider-routes'
import { LeaveFor } from './wizard-step'

const kinds = [
  { type: 'MERCHANT', icon: CarIcon, title: 'تاجر قطع غيار', description: 'بيع قطع الغيار والمنتجات للعملاء مباشرة.' },
  { type: 'WORKSHOP', icon: RepairIcon, title: 'ورشة صيانة', description: 'خدمات صيانة وحجوزات وفواتير ورشة.' },
]

async function continueAs(type: string) {
  const isHere = watchPage()
  await providerOnboardingController.setOrganizationType(type)
  if (isHere()) go('/provider-onboarding/organization', { replace: true })
}

/** A provider's account opens none of a customer's pages. */
function usePurchases() {
  const enabled = useAuth(state => state.canAccessCustomerArea)
  return useSources({
    wallet: { ...walletQuery(), enabled },
    bought: { ...ordersQuery(), enabled },
    bookings: { ...myAppointmentsQuery(''), enabled },
  })
}
type Purchases = NonNullable<ReturnType<typeof usePurchases>['data']>

const hasNone = ({ wallet, bought, bookings }: Purchases) =>
  wallet?.balance === 0 && bought?.orders.length === 0 && bookings?.length === 0

function underWay({ wallet, bought, bookings = [] }: Purchases) {
  const orders = bought?.orders.filter(order => order.isCurrent).length ?? 0
  const booked = bookings.filter(canCancel).length
  const left = [
    wallet && wallet.balance > 0 && `في محفظتك ${formatMoney(wallet.balance, wallet.currency)}.`,
    orders > 0 && `لديك ${counted(orders, 'طلب لم يكتمل', 'طلبات لم تكتمل')}.`,
    booked > 0 && `لديك ${counted(booked, 'حجز في ورشة', 'حجوزات في الورش')}.`,
  ]
  return left.filter(Boolean).join(' ')
}

const PurchasesLeft = () => (
  <DependentsNotice of={usePurchases()} what="مشترياتك">
    {underWay}
  </DependentsNotice>
)

const leavingPurchases = {
  title: 'لن تفتح مشترياتك بهذا الرقم',
  message:
    'عند حفظ بيانات المنشأة يصبح حسابك لها، ولا يعود يفتح طلباتك ومرتجعاتك وحجوزاتك ومحفظتك. لتبقى لك، سجّل المنشأة برقم جوال آخر.',
  dependents: <PurchasesLeft />,
  confirmLabel: 'المتابعة بهذا الرقم',
  cancelLabel: 'تراجع',
  danger: true,
}

async function select(type: string, purchases: Purchases | undefined) {
  const { hasMerchantOrganization, hasWorkshopOrganization, canAccessCustomerArea } = authController.state
  if (hasMerchantOrganization && type === 'WORKSHOP') {
    showSnack('هذا الحساب مسجل كتاجر. استخدم رقم هاتف مختلف لإنشاء ورشة.')
  } else if (hasWorkshopOrganization && type === 'MERCHANT') {
    showSnack('هذا الحساب مسجل كورشة. استخدم رقم هاتف مختلف لإنشاء متجر.')
  } else {
    const losesNothing = !canAccessCustomerArea || (purchases && hasNone(purchases))
    if (losesNothing || (await confirm(leavingPurchases))) await continueAs(type)
  }
}

export function ProviderTypePage() {
  const onboarding = usePageData(onboardingQuery('type'))
  const typeOfRole = useAuth(state => state.pendingProviderOrganizationType)
  const { data } = onboarding
  const isNew = data?.application === null
  const knownType = isNew ? [typeOfRole, data.organizationType].find(isStoreOrWorkshop) : undefined

  useEffect(() => {
    if (knownType) continueAs(knownType)
  }, [knownType])

  return (
    <AppScaffold title={isNew && !knownType ? 'نوع حساب المنشأة' : 'تهيئة حساب المزود'}>
      <PageState of={onboarding}>
        {({ application }) => {
          if (application) return <LeaveFor address={statusRoute(application)} />
          return knownType ? <AppLoadingState /> : <TypeChoice />
        }}
      </PageState>
    </AppScaffold>
  )
}

function TypeChoice() {
  const { data: purchases } = usePurchases()
  return (
    <div className="mx-auto grid max-w-3xl grid-cols-1 gap-4 sm:grid-cols-2">
      <AppCommerceHero
        icon={StoreIcon}
        title="اختر نوع المنشأة مرة واحدة فقط"
        subtitle="بعد اختيار النوع سننتقل إلى بيانات المنشأة ثم الاشتراك ورفع سند الدفع للمراجعة."
        className="col-span-full"
      />
      {kinds.map(({ type, icon, title, description }) => (
        <AppPanel key={type} icon={icon} title={title} subtitle={description} stack>
          <AppButton tone="soft" label="اختيار ومتابعة" onPress={() => select(type, purchases)} />
        </AppPanel>
      ))}
    </div>
  )
}
