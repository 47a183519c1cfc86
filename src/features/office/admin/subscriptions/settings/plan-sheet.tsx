import { parseTypedNumber } from '@/core/format/number'
import { adminPlansQuery, adminSubscriptionsQuery } from '@/data/admin/subscriptions/admin-subscriptions-queries'
import { adminSubscriptionsRepository } from '@/data/admin/subscriptions/admin-subscriptions-repository'
import {
  hiddenFeatureCodes,
  isSameCode,
  type LimitName,
  newPlanOf,
  optionAllowedForTarget,
  type PlanDraft,
  planDraftOf,
  planFormOf,
} from '@/data/admin/subscriptions/plans/plan-draft'
import { personalDraft } from '@/data/auth/personal-draft'
import { wholeRecord } from '@/data/edits'
import { showEdit } from '@/data/query/show-edit'
import type { SubscriptionFeatureOptionModel, SubscriptionPlanModel } from '@/data/subscriptions/subscription-plan'
import { DependentsNotice } from '@/shell/page/dependents-notice'
import { usePageData } from '@/shell/page/use-page-data'
import { FormDialog } from '@/shell/saving/form-dialog'
import { AppPanel } from '@/ui/cards/app-panel'
import type { Asked } from '@/ui/dialogs/ask'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppTextField } from '@/ui/fields/app-text-field'
import { allOf, number, optional, required } from '@/ui/fields/checks'
import { type Check, same, useFields } from '@/ui/fields/use-fields'
import { someOf } from '../../some-of'
import { isRunning } from '../subscription-lists'
import { FeatureChooser } from './feature-chooser'
import { billingPeriods, planStatuses, targetTypes } from './plan-choices'

interface PlanSheetProps extends Asked<true> {
  /** None for a new plan. */
  plan?: SubscriptionPlanModel
  /** All that there are. */
  plans: readonly SubscriptionPlanModel[]
  options: readonly SubscriptionFeatureOptionModel[]
}

export function PlanSheet({ plan, plans, options, answer }: PlanSheetProps) {
  const start = planDraftOf(options, plan, plans)
  const hiddenCodes = hiddenFeatureCodes(options, plan)

  // The server may hold a limit that is no number, such as "unlimited"; untouched, it passes.
  const limit =
    (name: LimitName): Check =>
    (text, all) =>
      text !== start[name] && optional(number({ min: 0, whole: true }))(text, all)
  const form = useFields(
    start,
    {
      code: code =>
        code !== plan?.code &&
        (required('أدخل كود الباقة')(code, null) ||
          (plans.some(one => one !== plan && isSameCode(one.code, code)) && 'هذا الكود لباقة أخرى')),
      name: required('أدخل اسم الباقة'),
      price: allOf(required('أدخل سعر الباقة'), number({ min: 0 })),
      products: limit('products'),
      branches: limit('branches'),
      employees: limit('employees'),
    },
    { draft: plan ? undefined : personalDraft('brintova.new-plan') },
  )

  /** What a new plan is proposed follows its kind, as long as nobody has written over it. */
  function changeKind(chosen: Partial<Pick<PlanDraft, 'targetType' | 'billingPeriod'>>) {
    const { values } = form
    const kind = { ...values, ...chosen }
    const [before, now] = [newPlanOf(options, plans, values), newPlanOf(options, plans, kind)]
    const follows = (name: keyof typeof now) => !plan && same(values[name], before[name])
    const isAllowed = (code: string) =>
      options.some(option => option.code === code && optionAllowedForTarget(option, kind.targetType))
    form.set({
      ...chosen,
      ...(follows('code') && { code: now.code }),
      ...(follows('name') && { name: now.name }),
      featureCodes: follows('featureCodes') ? now.featureCodes : values.featureCodes.filter(isAllowed),
    })
  }

  function toSend(draft: PlanDraft, held?: SubscriptionPlanModel) {
    const filled = planFormOf(draft, options, held)
    if (!filled.featureCodes.length) throw new Error('اختر ميزة واحدة على الأقل للباقة.')
    return filled
  }

  async function send(typed: PlanDraft, changes: Partial<PlanDraft>) {
    if (!plan) return adminSubscriptionsRepository.saveAdminPlan(toSend(typed))
    let held = plan
    const read = async () => {
      held = await adminSubscriptionsRepository.newestPlan(plan)
      return planDraftOf(options, held)
    }
    const names = Object.keys(changes) as (keyof PlanDraft)[]
    const newest = wholeRecord(read, typed, names, { toBody: draft => toSend(draft, held) })
    const saved = await adminSubscriptionsRepository.saveAdminPlan({ id: plan.id, ...toSend(typed, plan) }, newest)
    showEdit(adminPlansQuery(), saved.id, saved)
  }

  return (
    <FormDialog
      wide
      title={plan ? 'تعديل صلاحيات وميزات الباقة' : 'إضافة باقة اشتراك'}
      message="حدد الميزات التي تُفتح للتاجر أو الورشة بعد اعتماد الاشتراك."
      form={form}
      send={send}
      submitLabel="حفظ وتفعيل صلاحيات الباقة"
      done="تم حفظ الباقة"
      lookIn="قائمة الباقات"
      dependents={plan && <Subscribers plan={plan} changes={form.changes} />}
      answer={answer}
    >
      <AppTextField label="كود الباقة" keyboard="reference" {...form.field('code')} />
      <AppTextField label="اسم الباقة" {...form.field('name')} />
      <div className="col-span-full grid grid-cols-2 gap-4">
        <AppTextField label="السعر" keyboard="number" {...form.field('price')} />
        <AppDropdown label="الحالة" choices={planStatuses} heldLabel={start.status} {...form.choice('status')} />
        <AppDropdown
          label="نوع الحساب"
          choices={targetTypes}
          heldLabel={start.targetType}
          value={form.values.targetType}
          onChange={targetType => changeKind({ targetType: targetType ?? 'MERCHANT' })}
        />
        <AppDropdown
          label="الدورية"
          choices={billingPeriods}
          heldLabel={start.billingPeriod}
          value={form.values.billingPeriod}
          onChange={billingPeriod => changeKind({ billingPeriod: billingPeriod ?? 'MONTHLY' })}
        />
      </div>
      <FeatureChooser
        options={options}
        targetType={form.values.targetType}
        hiddenCodes={hiddenCodes}
        {...form.field('featureCodes')}
      />
      <AppPanel title="حدود الباقة" className="col-span-full">
        <div className="grid grid-cols-2 gap-4 sm:grid-cols-3">
          <AppTextField label="حد المنتجات" keyboard="number" {...form.field('products')} />
          <AppTextField label="حد الفروع" keyboard="number" {...form.field('branches')} />
          <AppTextField label="حد الموظفين" keyboard="number" {...form.field('employees')} />
        </div>
      </AppPanel>
    </FormDialog>
  )
}

/** Whom an edited plan takes something from: at once, or when they come to renew it. */
function Subscribers({ plan, changes }: { plan: SubscriptionPlanModel; changes: Partial<PlanDraft> }) {
  const news = [
    ['featureCodes', 'products', 'branches', 'employees'].some(name => name in changes) &&
      'يسري عليهم تغيير الميزات والحدود فور الحفظ، لا عند التجديد.',
    (parseTypedNumber(changes.price ?? '') ?? 0) > plan.priceAmount && 'ويدفعون السعر الجديد عند التجديد.',
    changes.status && changes.status !== 'ACTIVE' && 'تبقى لهم حتى نهاية مدتهم، ثم لا يستطيعون تجديدها.',
  ].filter(Boolean)
  const subscriptions = usePageData({ ...adminSubscriptionsQuery(), enabled: news.length > 0 })
  if (!news.length) return null
  return (
    <DependentsNotice of={subscriptions} what="المشتركين في هذه الباقة">
      {all => {
        const own = all.filter(one => isSameCode(one.planCode, plan.code))
        const named = (rows: typeof own) => `${rows.length} (${someOf(rows.map(one => one.organizationName))}).`
        const held = own.filter(isRunning)
        const paying = own.filter(one => one.isPending)
        return [
          held.length > 0 && `المشتركون في هذه الباقة الآن: ${named(held)} ${news.join(' ')}`,
          paying.length > 0 && `دفعوا لها كما رأوها وينتظرون قرارك: ${named(paying)} قرر في طلباتهم قبل الحفظ.`,
        ]
          .filter(Boolean)
          .join(' ')
      }}
    </DependentsNotice>
  )
}
