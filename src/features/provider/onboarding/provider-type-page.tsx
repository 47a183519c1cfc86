import { useEffect } from 'react'
import { go } from '@/core/routes/go'
import { watchPage } from '@/core/routes/watch-page'
import { authController, useAuth } from '@/data/auth/auth-controller'
import { onboardingQuery } from '@/data/onboarding/onboarding-queries'
import { isStoreOrWorkshop, providerOnboardingController } from '@/data/onboarding/provider-onboarding-controller'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppButton } from '@/ui/buttons/app-button'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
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

function select(type: string) {
  const { hasMerchantOrganization, hasWorkshopOrganization } = authController.state
  if (hasMerchantOrganization && type === 'WORKSHOP') {
    showSnack('هذا الحساب مسجل كتاجر. استخدم رقم هاتف مختلف لإنشاء ورشة.')
  } else if (hasWorkshopOrganization && type === 'MERCHANT') {
    showSnack('هذا الحساب مسجل كورشة. استخدم رقم هاتف مختلف لإنشاء متجر.')
  } else continueAs(type)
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
