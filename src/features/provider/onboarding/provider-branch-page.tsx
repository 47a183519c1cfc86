import { nothingLeft } from '@/core/http/body'
import { normalizeDigits } from '@/core/phone/yemen-phone'
import { goBack } from '@/core/routes/go'
import { personalDraft } from '@/data/auth/personal-draft'
import type { ProviderApplication } from '@/data/onboarding/provider-application'
import { providerOnboardingController } from '@/data/onboarding/provider-onboarding-controller'
import { noPlace, PlaceChooser } from '@/shell/places/place-chooser'
import { AppTextField } from '@/ui/fields/app-text-field'
import { useFields } from '@/ui/fields/use-fields'
import { statusRoute } from '../status/provider-routes'
import { filledIn, phoneNumber, StepForm, WizardStep } from './wizard-step'

const next = '/provider-onboarding/profile'

export function ProviderBranchPage() {
  return (
    <WizardStep
      step="branch"
      title="الفرع الأول"
      leaveFor={({ application }) =>
        !!application?.branchesCount && (application.isApproved ? statusRoute(application) : next)
      }
    >
      {({ application }) => <BranchForm application={application} />}
    </WizardStep>
  )
}

function BranchForm({ application }: { application: ProviderApplication | null }) {
  const form = useFields(
    { name: '', place: noPlace, address: '', phone: '' },
    { name: filledIn, place: place => place.cityId === null && 'اختر المدينة', address: filledIn, phone: phoneNumber },
    { draft: personalDraft('brintova.onboarding.branch') },
  )
  const place = form.field('place')
  const save = ({ name, place, address, phone, ...rest }: typeof form.values) =>
    providerOnboardingController.createBranch({
      ...nothingLeft(rest),
      branchName: name.trim(),
      cityId: Number(place.cityId),
      districtId: place.districtId,
      addressLine1: address.trim(),
      phone: normalizeDigits(phone),
    })
  return (
    <StepForm
      form={form}
      save={save}
      next={next}
      // A store that is in business already was sent here by the page that needs the branch.
      onDone={application?.isApproved ? () => goBack(statusRoute(application)) : undefined}
      fallback="تعذر حفظ الفرع"
      lookIn="حالة الاعتماد"
    >
      <AppTextField label="اسم الفرع" {...form.field('name')} />
      <PlaceChooser
        levels={['city', 'district']}
        required={['city']}
        labels={{ district: 'المنطقة' }}
        value={place.value}
        onChange={place.onChange}
        errors={{ city: place.error }}
      />
      <AppTextField label="العنوان" {...form.field('address')} />
      <AppTextField label="جوال الفرع" keyboard="phone" {...form.field('phone')} />
    </StepForm>
  )
}
