import { useState } from 'react'
import { counted } from '@/core/format/counted'
import { formatMoney } from '@/core/format/number'
import { UserFacingError } from '@/core/http/api-exception'
import { chosenPlan, planIdOf, plansFor, type UserForm } from '@/data/admin/users/user-form'
import type { SubscriptionPlanModel } from '@/data/subscriptions/subscription-plan'
import { proofProblem } from '@/data/subscriptions/transfer-proof'
import { type PickedFile, pickDocument } from '@/platform/pick-files'
import { FileCard } from '@/shell/files/file-card'
import type { PageData } from '@/shell/page/use-page-data'
import { AppButton } from '@/ui/buttons/app-button'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppNotice } from '@/ui/feedback/app-notice'
import { StaleNotice } from '@/ui/feedback/stale-notice'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppTextField } from '@/ui/fields/app-text-field'
import type { Fields } from '@/ui/fields/use-fields'

const cardOf = (file: PickedFile) => ({ fileName: file.name, sizeBytes: file.bytes.length })

interface SubscriptionPickerProps {
  form: Fields<UserForm>
  plans: PageData<SubscriptionPlanModel[]>
}

/** The name, plan and papers of a new merchant or workshop. The files travel inside the request that makes the account. */
export function SubscriptionPicker({ form, plans }: SubscriptionPickerProps) {
  const { kind, planId, proof, documents } = form.values
  const offered = plansFor(kind, plans.data ?? [])
  const plan = offered.find(one => planIdOf(one) === planId)
  const [problem, setProblem] = useState<string>()

  async function attach(keep: (file: PickedFile) => Partial<UserForm>) {
    const file = await pickDocument(['pdf', 'jpg', 'jpeg', 'png', 'webp']).catch(() => null)
    if (!file) return
    const wrong = proofProblem(file)
    setProblem(wrong)
    if (!wrong) form.set(keep(file))
  }

  return (
    <AppPanel title="الباقة والوثائق" className="col-span-full">
      {plans.error && (
        <StaleNotice message={UserFacingError.message(plans.error)} onRetry={plans.reload} retrying={plans.reloading} />
      )}
      <div className="grid grid-cols-1 gap-3">
        <AppTextField label="اسم المتجر / الورشة" {...form.field('organizationName')} />
        <AppDropdown
          label="الباقة (اختيارية)"
          help="يمكن إنشاء الحساب الآن وإدارة الاشتراك لاحقًا."
          hint="بدون اشتراك الآن"
          clearable
          choices={offered.map(one => ({
            value: planIdOf(one),
            label: `${one.label} • ${formatMoney(one.priceAmount, one.currency)}`,
          }))}
          {...form.choice('planId')}
          onChange={id => form.set(chosenPlan(offered.find(one => planIdOf(one) === id)))}
        />
        {plan && (
          <p className="text-sm">{`مدة الباقة: ${counted(plan.durationDays, 'يوم', 'أيام')} • عدد الميزات: ${plan.effectiveFeatureCodes.size}`}</p>
        )}
        <AppTextField label="رقم السند / الحوالة (اختياري)" keyboard="reference" {...form.field('proofReference')} />
        <div className="flex flex-wrap gap-2">
          <AppButton
            small
            outlined
            label="إضافة وثيقة جديدة (اختياري)"
            onPress={() => attach(file => ({ documents: [...documents, file] }))}
          />
          <AppButton
            small
            outlined
            label={proof ? 'تغيير سند الدفع الجديد' : 'إرفاق سند دفع جديد (اختياري)'}
            onPress={() => attach(file => ({ proof: file }))}
          />
        </div>
        {problem && (
          <AppNotice live tone="danger">
            {problem}
          </AppNotice>
        )}
        <p className="text-sm text-muted">
          السند والوثائق اختيارية هنا، ويمكن استكمال الاشتراك والاعتماد من مساراتهما المخصصة لاحقًا.
        </p>
        {proof && (
          <FileCard
            file={cardOf(proof)}
            title={`سند الدفع: ${proof.name}`}
            onRemove={() => form.set({ proof: null })}
          />
        )}
        {documents.map((file, place) => (
          <FileCard
            // biome-ignore lint/suspicious/noArrayIndexKey: the same file may be chosen twice
            key={place}
            file={cardOf(file)}
            onRemove={() => form.set({ documents: documents.filter(other => other !== file) })}
          />
        ))}
      </div>
    </AppPanel>
  )
}
