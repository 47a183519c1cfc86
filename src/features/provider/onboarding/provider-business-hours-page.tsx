import { fullWeek, weekDayNames } from '@/core/time/week-hours'
import { personalDraft } from '@/data/auth/personal-draft'
import type { ProviderApplication } from '@/data/onboarding/provider-application'
import { providerOnboardingController } from '@/data/onboarding/provider-onboarding-controller'
import { AppSwitchRow } from '@/ui/fields/toggles'
import { useFields } from '@/ui/fields/use-fields'
import { statusRoute } from '../status/provider-routes'
import { StepForm, WizardStep } from './wizard-step'

const usualHours = { openTime: '09:00', closeTime: '18:00', closedDay: 5 }

export function ProviderBusinessHoursPage() {
  return (
    <WizardStep
      step="business-hours"
      title="ساعات العمل"
      leaveFor={({ application }) => !!application?.isApproved && statusRoute(application)}
    >
      {({ application }) => <HoursForm stored={application?.businessHours ?? []} />}
    </WizardStep>
  )
}

function HoursForm({ stored }: { stored: ProviderApplication['businessHours'] }) {
  const form = useFields(
    { week: fullWeek(stored, usualHours) },
    {},
    { draft: personalDraft('brintova.onboarding.hours') },
  )
  const { week } = form.values
  return (
    <StepForm
      form={form}
      save={({ week }) => providerOnboardingController.saveBusinessHours(week)}
      next="/provider-onboarding/documents"
      fallback="تعذر حفظ ساعات العمل"
    >
      <div className="divide-y divide-line">
        {week.map(day => (
          <AppSwitchRow
            key={day.dayOfWeek}
            label={weekDayNames[day.dayOfWeek]}
            help={day.isClosed ? 'مغلق' : `من ${day.openTime} إلى ${day.closeTime}`}
            checked={!day.isClosed}
            onChange={isOpen =>
              form.set({ week: week.map(one => (one === day ? { ...day, isClosed: !isOpen } : one)) })
            }
          />
        ))}
      </div>
    </StepForm>
  )
}
