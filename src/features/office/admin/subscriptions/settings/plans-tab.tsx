import { counted } from '@/core/format/counted'
import { plainText } from '@/core/format/plain-text'
import { adminPlansQuery, adminSubscriptionFeaturesQuery } from '@/data/admin/subscriptions/admin-subscriptions-queries'
import { featureOptionsFor, limitNameOf } from '@/data/admin/subscriptions/plans/plan-draft'
import { useAuth } from '@/data/auth/auth-controller'
import { mayPayOut } from '@/data/finance/finance-rights'
import { planMoney } from '@/data/subscriptions/subscription-labels'
import type { SubscriptionPlanModel } from '@/data/subscriptions/subscription-plan'
import { PageState } from '@/shell/page/page-state'
import { SourcesNotice } from '@/shell/page/sources-notice'
import { useSources } from '@/shell/page/use-sources'
import { AppButton, AppIconButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardStatus, AppCardStatusList } from '@/ui/cards/app-card-details'
import { ask } from '@/ui/dialogs/ask'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppList } from '@/ui/lists/app-list'
import { isolate } from '@/ui/text/isolate'
import { Joined } from '@/ui/text/joined'
import AddIcon from '~icons/material-symbols/add-rounded'
import EditIcon from '~icons/material-symbols/edit-outline-rounded'
import { labelAmong, planStatuses, targetTypes } from './plan-choices'
import { PlanSheet } from './plan-sheet'
import { Preparing } from './preparing'

export function PlansTab() {
  const page = useSources(
    { plans: adminPlansQuery(), catalogue: adminSubscriptionFeaturesQuery() },
    { needs: ['plans'] },
  )
  const mayEdit = useAuth(mayPayOut)
  const edit = (plan?: SubscriptionPlanModel) =>
    void ask(PlanSheet, { plan, plans: page.data?.plans ?? [], options: featureOptionsFor(page.data?.catalogue, plan) })

  return (
    <div>
      <SourcesNotice of={page} names={{ plans: 'الباقات', catalogue: 'قائمة الميزات' }} />
      <PageState of={page} loading={<Preparing />}>
        {({ plans }) => (
          <div className="grid grid-cols-1 justify-items-start gap-2">
            {mayEdit && <AppButton small icon={AddIcon} label="إضافة باقة" onPress={() => edit()} />}
            <AppList
              label="الباقات"
              rows={plans}
              keyOf={plan => plan.id || plan.code}
              card={plan => <PlanCard plan={plan} onEdit={mayEdit && (() => edit(plan))} />}
              empty={
                <AppEmptyState
                  title={mayEdit ? 'لا توجد باقات. أضف الباقات الشهرية والسنوية.' : 'لا توجد باقات بعد.'}
                />
              }
            />
          </div>
        )}
      </PageState>
    </div>
  )
}

const limitLabels = { products: 'المنتجات', branches: 'الفروع', employees: 'الموظفون' }

function PlanCard({ plan, onEdit }: { plan: SubscriptionPlanModel; onEdit: false | (() => void) }) {
  const target = labelAmong(targetTypes, plan.targetType)
  const features = plan.featureItems.length ? plan.featureItems.map(({ label }) => label) : plan.features
  const limits = Object.entries(plan.limits).map(([key, value]) => {
    const name = limitNameOf(key)
    return `${name ? limitLabels[name] : key}: ${plainText(value)}`
  })
  return (
    <AppCard label={`${plan.label} (${target})`} padding="px-4 py-3" className="flex flex-col gap-2">
      <div className="flex items-start gap-2">
        <div className="min-w-0 flex-1">
          <h3 className="font-bold">{isolate(plan.label)}</h3>
          <p className="text-sm text-muted">
            <Joined parts={[target, plan.isYearly ? 'سنوي' : 'شهري', counted(plan.durationDays, 'يوم', 'أيام')]} />
          </p>
          <p className="font-bold text-primary-ink">{isolate(planMoney(plan.currency, plan.priceAmount))}</p>
        </div>
        {plan.status !== 'ACTIVE' && <AppCardStatus label={labelAmong(planStatuses, plan.status)} tone="warning" />}
        {onEdit && <AppIconButton icon={EditIcon} label="تعديل" onPress={onEdit} />}
      </div>
      <AppCardStatusList items={features.slice(0, 12).map(label => ({ label }))} />
      {limits.length > 0 && (
        <p className="mt-auto text-xs text-muted">
          الحدود: <Joined parts={limits} />
        </p>
      )}
    </AppCard>
  )
}
