import { nothingLeft } from '@/core/http/body'
import { normalizeDigits } from '@/core/phone/yemen-phone'
import { go } from '@/core/routes/go'
import { authController, useAuth } from '@/data/auth/auth-controller'
import { personalDraft } from '@/data/auth/personal-draft'
import { approvalCodeOf, missingStepOf } from '@/data/onboarding/provider-application'
import {
  type ProviderOnboardingState,
  providerOnboardingController,
} from '@/data/onboarding/provider-onboarding-controller'
import { AppButton } from '@/ui/buttons/app-button'
import { AppTextField } from '@/ui/fields/app-text-field'
import { useFields } from '@/ui/fields/use-fields'
import { statusRoute } from '../status/provider-routes'
import { filledIn, phoneNumber, StepForm, WizardStep } from './wizard-step'

/** Whoever has an organisation never gets the form for a second one. */
function leaveFor({ application, organizationType }: ProviderOnboardingState) {
  if (!application) return organizationType ? null : '/provider-onboarding/type'
  if (approvalCodeOf(application) !== 'DRAFT') return statusRoute(application)
  return `/provider-onboarding/${missingStepOf(application)}` as const
}

export function ProviderOrganizationPage() {
  return (
    <WizardStep step="organization" title="بيانات المؤسسة" leaveFor={leaveFor}>
      {({ organizationType }) => <OrganizationForm type={organizationType} />}
    </WizardStep>
  )
}

function OrganizationForm({ type }: { type: string }) {
  const isTypeFixed = useAuth(state => state.pendingProviderOrganizationType !== '')
  const form = useFields(
    { displayName: '', legalName: '', primaryPhone: '' },
    { displayName: filledIn, legalName: filledIn, primaryPhone: phoneNumber },
    { draft: personalDraft('brintova.onboarding.organization') },
  )
  const save = async ({ displayName, legalName, primaryPhone, ...rest }: typeof form.values) => {
    await providerOnboardingController.createOrganization({
      ...nothingLeft(rest),
      displayName: displayName.trim(),
      legalName: legalName.trim(),
      primaryPhone: normalizeDigits(primaryPhone),
    })
    // The person is an owner now, with other menus and another home.
    await authController.refreshCurrentUser()
  }
  const chooseAgain = async () => {
    await providerOnboardingController.forgetOrganizationType()
    go('/provider-onboarding/type', { replace: true })
  }
  return (
    <StepForm form={form} save={save} next="/provider-onboarding/branch" fallback="تعذر الحفظ" lookIn="حالة الاعتماد">
      <div className="flex flex-wrap items-center justify-between">
        <h2 className="text-lg font-bold">إعداد حساب {type === 'WORKSHOP' ? 'ورشة' : 'تاجر'}</h2>
        {!isTypeFixed && <AppButton small tone="ghost" label="تغيير النوع" onPress={chooseAgain} />}
      </div>
      <AppTextField label="الاسم التجاري" {...form.field('displayName')} />
      <AppTextField label="الاسم القانوني" {...form.field('legalName')} />
      <AppTextField label="رقم الجوال" keyboard="phone" {...form.field('primaryPhone')} />
    </StepForm>
  )
}
