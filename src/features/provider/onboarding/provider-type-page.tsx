import { useEffect } from 'react'
import { counted } from '@/core/format/counted'
import { formatMoney } from '@/core/format/number'
import { go } from '@/core/routes/go'
import { watchPage } from '@/core/routes/watch-page'
import { authController, useAuth } from '@/data/auth/auth-controller'
import { onboardingQuery } from '@/data/onboarding/onboarding-queries'
import { isStoreOrWorkshop, providerOnboardingController } from '@/data/onboarding/provider-onboarding-controller'
import { ordersQuery } from '@/data/orders/orders-queries'
import { queryClient } from '@/data/query/query-client'
import { walletQuery } from '@/data/rewards/rewards-queries'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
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

/** A provider's account opens none of a customer's pages, so whoever has bought or saved something is asked first. */
async function mayLeavePurchases() {
  if (!authController.state.canAccessCustomerArea) return true
  const [wallet, bought] = await Promise.all([
    queryClient.fetchQuery({ ...walletQuery(), staleTime: 0 }).catch(() => null),
    queryClient.fetchQuery({ ...ordersQuery(), staleTime: 0 }).catch(() => null),
  ])
  if (wallet?.balance === 0 && bought?.orders.length === 0) return true
  const open = bought?.orders.filter(order => order.isCurrent).length ?? 0
  const left = [
    wallet && wallet.balance > 0 && `في محفظتك ${formatMoney(wallet.balance, wallet.currency)}.`,
    open > 0 && `لديك ${counted(open, 'طلب لم يكتمل', 'طلبات لم تكتمل')}.`,
  ]
  return confirm({
    title: 'لن تفتح مشترياتك بهذا الرقم',
    message: [
      'عند حفظ بيانات المنشأة يصبح حسابك لها، ولا يعود يفتح طلباتك ومرتجعاتك ومحفظتك.',
      ...left,
      'لتبقى لك، سجّل المنشأة برقم جوال آخر.',
    ]
      .filter(Boolean)
      .join(' '),
    confirmLabel: 'المتابعة بهذا الرقم',
    cancelLabel: 'تراجع',
    danger: true,
  })
}

async function select(type: string) {
  const { hasMerchantOrganization, hasWorkshopOrganization } = authController.state
  if (hasMerchantOrganization && type === 'WORKSHOP') {
    showSnack('هذا الحساب مسجل كتاجر. استخدم رقم هاتف مختلف لإنشاء ورشة.')
  } else if (hasWorkshopOrganization && type === 'MERCHANT') {
    showSnack('هذا الحساب مسجل كورشة. استخدم رقم هاتف مختلف لإنشاء متجر.')
  } else if (await mayLeavePurchases()) await continueAs(type)
}

export function ProviderTypePage() {
  const onboarding = usePageData(onboardingQuery('type'))
  const typeOfRole = useAuth(state => state.pendingProviderOrganizationType)
  const { data } = onboarding
  const hasNone = data?.application === null
  const knownType = hasNone ? [typeOfRole, data.organizationType].find(isStoreOrWorkshop) : undefined

  useEffect(() => {
    if (knownType) continueAs(knownType)
  }, [knownType])

  return (
    <AppScaffold title={hasNone && !knownType ? 'نوع حساب المنشأة' : 'تهيئة حساب المزود'}>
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
          <AppButton tone="soft" label="اختيار ومتابعة" onPress={() => select(type)} />
        </AppPanel>
      ))}
    </div>
  )
}
