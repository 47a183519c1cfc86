import { parseTypedNumber } from '@/core/format/number'
import { nothingLeft } from '@/core/http/body'
import { personalDraft } from '@/data/auth/personal-draft'
import { approvalCodeOf, type ProviderApplication } from '@/data/onboarding/provider-application'
import { providerOnboardingController } from '@/data/onboarding/provider-onboarding-controller'
import { serviceModes } from '@/data/organizations/service-modes'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppTextField } from '@/ui/fields/app-text-field'
import { allOf, number } from '@/ui/fields/checks'
import { AppSwitchRow } from '@/ui/fields/toggles'
import { useFields } from '@/ui/fields/use-fields'
import { statusRoute } from '../status/provider-routes'
import { filledIn, StepForm, WizardStep } from './wizard-step'

export function ProviderProfilePage() {
  return (
    <WizardStep
      step="profile"
      title={state => (state?.organizationType === 'WORKSHOP' ? 'بيانات الورشة' : 'بيانات التاجر')}
      // This form would empty the policies of a store that is in business.
      leaveFor={({ application }) =>
        application && approvalCodeOf(application) === 'APPROVED' && statusRoute(application)
      }
    >
      {({ organizationType, application }) => (
        <ProfileForm isWorkshop={organizationType === 'WORKSHOP'} application={application} />
      )}
    </WizardStep>
  )
}

interface ProfileFormProps {
  isWorkshop: boolean
  application: ProviderApplication | null
}

function ProfileForm({ isWorkshop, application }: ProfileFormProps) {
  const { merchantProfile: store, workshopProfile: workshop } = application ?? {}
  const [code, amount] = isWorkshop
    ? [workshop?.serviceModeCode, workshop?.defaultDiagnosisFee]
    : [store?.businessCategoryCode, store?.minOrderAmount]
  const form = useFields(
    {
      code: code ?? '',
      // A profile without its code has not been filled in yet, and its zero is nobody's answer.
      amount: code ? String(amount ?? '') : '',
      acceptsDiagnosis: workshop?.acceptsDiagnosis ?? true,
      acceptsInstallation: workshop?.acceptsInstallation ?? true,
    },
    { code: filledIn, amount: allOf<string, unknown>(filledIn, number({ min: 0 })) },
    { draft: personalDraft('brintova.onboarding.profile') },
  )
  const save = (_values: typeof form.values, changes: Partial<typeof form.values>) => {
    const { code, amount, acceptsDiagnosis, acceptsInstallation, ...rest } = changes
    const sum = amount === undefined ? undefined : (parseTypedNumber(amount) ?? 0)
    return isWorkshop
      ? providerOnboardingController.saveWorkshopProfile({
          ...nothingLeft(rest),
          serviceModeCode: code?.trim(),
          defaultDiagnosisFee: sum,
          acceptsDiagnosis,
          acceptsInstallation,
        })
      : providerOnboardingController.saveMerchantProfile({ businessCategoryCode: code?.trim(), minOrderAmount: sum })
  }
  return (
    <StepForm form={form} save={save} next="/provider-onboarding/bank-account" fallback="تعذر حفظ بيانات المزود">
      {isWorkshop ? (
        <AppDropdown label="نمط الخدمة" choices={serviceModes} {...form.choice('code')} />
      ) : (
        <AppTextField label="فئة النشاط التجاري" hint="مثال: auto-parts" keyboard="reference" {...form.field('code')} />
      )}
      <AppTextField
        label={isWorkshop ? 'رسوم التشخيص الافتراضية' : 'الحد الأدنى للطلب'}
        keyboard="decimal"
        {...form.field('amount')}
      />
      {isWorkshop && (
        <div>
          <AppSwitchRow label="قبول التشخيص" {...form.toggle('acceptsDiagnosis')} />
          <AppSwitchRow label="قبول التركيب" {...form.toggle('acceptsInstallation')} />
        </div>
      )}
    </StepForm>
  )
}
