import { type DayHours, weekDayNames } from '@/core/time/week-hours'
import { personalDraft } from '@/data/auth/personal-draft'
import { weekOf, withOpenDays } from '@/data/onboarding/provider-application'
import { providerOnboardingController } from '@/data/onboarding/provider-onboarding-controller'
import { AppSwitchRow } from '@/ui/fields/toggles'
import { useFields } from '@/ui/fields/use-fields'
import { statusRoute } from '../status/provider-routes'
import { StepForm, WizardStep } from './wizard-step'

export function ProviderBusinessHoursPage() {
  return (
    <WizardStep
      step="business-hours"
      title="ساعات العمل"
      leaveFor={({ application }) => !!application?.isApproved && statusRoute(application)}
    >
      {({ application }) => <HoursForm week={weekOf(application)} />}
    </WizardStep>
  )
}

function HoursForm({ week }: { week: readonly DayHours[] }) {
  const form = useFields(
    Object.fromEntries(week.map(day => [day.dayOfWeek, !day.isClosed])) as Record<number, boolean>,
    {},
    { draft: personalDraft('brintova.onboarding.open-days') },
  )
  return (
    <StepForm
      form={form}
      save={(_values, switched) => providerOnboardingController.saveBusinessHours(held => withOpenDays(held, switched))}
      next="/provider-onboarding/documents"
      fallback="تعذر حفظ ساعات العمل"
    >
      <div className="divide-y divide-line">
        {week.map(({ dayOfWeek, openTime, closeTime }) => (
          <AppSwitchRow
            key={dayOfWeek}
            label={weekDayNames[dayOfWeek]}
            help={form.values[dayOfWeek] ? `من ${openTime} إلى ${closeTime}` : 'مغلق'}
            {...form.toggle(dayOfWeek)}
          />
        ))}
      </div>
    </StepForm>
  )
}
