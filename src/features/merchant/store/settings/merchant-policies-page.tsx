import { type ReactNode, useEffect } from 'react'
import { parseTypedNumber } from '@/core/format/number'
import { writeOrConfirm } from '@/core/saving/write-or-confirm'
import { personalDraft } from '@/data/auth/personal-draft'
import { hasTaken, wholeRecord } from '@/data/edits'
import { merchantOrganizationQuery } from '@/data/organizations/merchant-organization-query'
import type { MerchantOrganizationModel as Store } from '@/data/organizations/models/organization'
import { organizationManagementRepository as repository } from '@/data/organizations/organizations-repository'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { PageState } from '@/shell/page/page-state'
import { type PageData, usePageData } from '@/shell/page/use-page-data'
import { SaveForm, useSave } from '@/shell/saving/use-save'
import { AppButton } from '@/ui/buttons/app-button'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppTextField } from '@/ui/fields/app-text-field'
import { number, optional } from '@/ui/fields/checks'
import { useFields } from '@/ui/fields/use-fields'
import ReturnIcon from '~icons/material-symbols/assignment-return-outline-rounded'
import DeliveryIcon from '~icons/material-symbols/local-shipping-outline-rounded'
import SaveIcon from '~icons/material-symbols/save-outline-rounded'
import WarrantyIcon from '~icons/material-symbols/verified-user-outline-rounded'

const policies = [
  { name: 'warrantyPolicyText', title: 'سياسة الضمان', icon: WarrantyIcon },
  { name: 'returnPolicyText', title: 'سياسة الإرجاع والاستبدال', icon: ReturnIcon },
  { name: 'deliveryPolicyText', title: 'سياسة الشحن والتوصيل', icon: DeliveryIcon },
] as const

/** What the store has emptied stays empty; the suggestions stand only for what it never had. */
const policyValues = ({ merchantProfile: profile }: Store) => ({
  businessCategoryCode: profile ? (profile.businessCategoryCode ?? '') : 'auto-parts',
  averagePreparationMinutes: String(profile ? (profile.averagePreparationMinutes ?? '') : 60),
  minOrderAmount: String(profile ? (profile.minOrderAmount ?? '') : 0),
  warrantyPolicyText:
    profile?.warrantyPolicyText ??
    'ضمان القطع حسب سياسة الوكيل أو المورد، مع ضرورة إبراز الفاتورة عند المطالبة بالضمان.',
  returnPolicyText:
    profile?.returnPolicyText ??
    'يمكن إرجاع المنتج خلال المدة المحددة بشرط أن يكون بحالته الأصلية وغير مستخدم، مع وجود الفاتورة.',
  deliveryPolicyText:
    profile?.deliveryPolicyText ??
    'تتم معالجة الطلبات حسب أوقات عمل الفرع، وتظهر تكلفة ومدة التوصيل للعميل قبل تأكيد الطلب.',
})

type Policies = ReturnType<typeof policyValues>

const bodyOf = (values: Policies) => ({
  businessCategoryCode: values.businessCategoryCode.trim(),
  averagePreparationMinutes: parseTypedNumber(values.averagePreparationMinutes.trim()),
  minOrderAmount: parseTypedNumber(values.minOrderAmount.trim()),
  warrantyPolicyText: values.warrantyPolicyText.trim(),
  returnPolicyText: values.returnPolicyText.trim(),
  deliveryPolicyText: values.deliveryPolicyText.trim(),
})

/** The server wants all of them, so the others go back as it holds them at this moment. */
async function savePolicies(store: Store, changes: Partial<Policies>) {
  const names = Object.keys(changes) as (keyof Policies)[]
  if (!names.length) return
  const edited = { ...policyValues(store), ...changes }
  const read = async () => policyValues(await repository.getMerchantOrganization(store.id))
  const toBody = (values: Policies) => ({ ...bodyOf(values), emptied: (name: keyof Policies) => name in changes })
  // No least amount may be stored as 0.
  const told = (values: Policies) => Object.fromEntries(names.map(name => [name, bodyOf(values)[name] || '']))
  const whole = wholeRecord(read, edited, names, { toBody })
  await writeOrConfirm(
    () => repository.updateMerchantPolicies({ organizationId: store.id, ...toBody(edited) }, whole),
    async () => hasTaken(told(await read()), told(edited)),
  )
}

export function MerchantPoliciesPage() {
  const page = usePageData(merchantOrganizationQuery())
  return page.data ? <PoliciesForm page={page} store={page.data} /> : <Frame page={page} />
}

function Frame({ page, footer, children }: { page: PageData<Store>; footer?: ReactNode; children?: ReactNode }) {
  return (
    <DashboardShell
      sections
      title="سياسات المتجر"
      subtitle="سياسات الإرجاع، الضمان، الشحن، والحدود التشغيلية"
      onRefresh={page.reload}
      footer={footer}
    >
      <PageState of={page} errorTitle="تعذر تحميل السياسات">
        {() => children}
      </PageState>
    </DashboardShell>
  )
}

function PoliciesForm({ page, store }: { page: PageData<Store>; store: Store }) {
  const form = useFields(
    policyValues(store),
    {
      averagePreparationMinutes: optional(number({ min: 0, whole: true })),
      minOrderAmount: optional(number({ min: 0 })),
    },
    { draft: personalDraft('brintova.store-policies') },
  )
  // biome-ignore lint/correctness/useExhaustiveDependencies: only a new answer of the server refills the form
  useEffect(() => form.refill(policyValues(store)), [store])

  const save = useSave(form, (_values, changes) => savePolicies(store, changes), {
    done: 'تم حفظ السياسات التشغيلية',
    lookIn: 'سياسات المتجر',
  })

  const saveButton = (
    <AppButton
      wide
      icon={SaveIcon}
      label={save.busy ? 'جارٍ الحفظ...' : 'حفظ كل السياسات'}
      busy={save.busy}
      onPress={save.submit}
      className="sm:max-w-xs"
    />
  )

  return (
    <Frame page={page} footer={saveButton}>
      <SaveForm of={save}>
        <AppPanel title="الإعدادات التشغيلية">
          <div className="grid grid-cols-1 gap-3 md:grid-cols-3">
            <AppTextField label="تصنيف النشاط التجاري" keyboard="reference" {...form.field('businessCategoryCode')} />
            <AppTextField
              label="متوسط تجهيز الطلب بالدقائق"
              keyboard="number"
              {...form.field('averagePreparationMinutes')}
            />
            <AppTextField label="أقل مبلغ طلب اختياري" keyboard="decimal" {...form.field('minOrderAmount')} />
          </div>
        </AppPanel>
        <div className="grid grid-cols-1 gap-4 lg:grid-cols-3">
          {policies.map(({ name, title, icon }) => (
            <AppPanel key={name} title={title} icon={icon}>
              <AppTextField
                aria-label={title}
                hint={`اكتب ${title} التي ستظهر للعميل`}
                lines={4}
                {...form.field(name)}
              />
            </AppPanel>
          ))}
        </div>
      </SaveForm>
    </Frame>
  )
}
