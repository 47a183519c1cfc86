import { counted } from '@/core/format/counted'
import { tellingFeatures } from '@/data/subscriptions/subscription-application'
import { planMoney } from '@/data/subscriptions/subscription-labels'
import type { SubscriptionPlanModel } from '@/data/subscriptions/subscription-plan'
import { AppCard } from '@/ui/cards/app-card'
import { isolate } from '@/ui/text/isolate'
import ChosenIcon from '~icons/material-symbols/check-circle-rounded'
import CheckIcon from '~icons/material-symbols/check-rounded'

interface PlanCardProps {
  plan: SubscriptionPlanModel
  /** Those it is offered beside. */
  plans: readonly SubscriptionPlanModel[]
  chosen: boolean
  onChoose: () => void
}

export function PlanCard({ plan, plans, chosen, onChoose }: PlanCardProps) {
  const features = plan.features.length ? tellingFeatures(plan, plans) : ['ظهور في المنصة وإدارة الطلبات والحسابات.']
  return (
    <AppCard label={plan.label} selected={chosen} onPress={onChoose}>
      <div className="flex items-center justify-between gap-2 font-bold wrap-anywhere">
        {isolate(plan.label)}
        {chosen && <ChosenIcon aria-hidden className="size-6 shrink-0 text-primary-ink" />}
      </div>
      <div className="flex flex-wrap items-baseline gap-x-3">
        <span className="text-xl font-bold text-primary-ink">
          {isolate(planMoney(plan.currency, plan.priceAmount))}
        </span>
        <span className="text-sm text-muted">{`${plan.isYearly ? 'سنوياً • ' : 'شهرياً • '}${counted(plan.durationDays, 'يوم', 'أيام')}`}</span>
      </div>
      <ul className="mt-2 grid gap-1 border-t border-line pt-2 text-sm">
        {features.map(feature => (
          <li key={feature} className="flex gap-2 wrap-anywhere">
            <CheckIcon aria-hidden className="size-5 shrink-0 text-success" />
            {isolate(feature)}
          </li>
        ))}
      </ul>
    </AppCard>
  )
}
