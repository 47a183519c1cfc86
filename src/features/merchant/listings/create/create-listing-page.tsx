import { useEffect, useState } from 'react'
import { watchPage } from '@/core/routes/watch-page'
import { personalDraft } from '@/data/auth/personal-draft'
import { merchantListingsRepository } from '@/data/merchant/listings/merchant-listings-repository'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { showSnack } from '@/ui/feedback/snack'
import { useFields } from '@/ui/fields/use-fields'
import { AppTabs } from '@/ui/layout/app-tabs'
import { useListingBranch } from '../form/branch-field'
import { emptyListing, type ListingValues, offerChecks } from '../form/listing-values'
import { ExcelImportCard } from '../imports/excel-import-card'
import { ListingSteps } from '../listing-parts'
import { ManualForm, SubmitActions, useSubmit } from './manual-form'
import { useCategoryChoices } from './product-panels'
import { changesFor, isOtherPart, quickFill } from './quick-fill'
import { QuickFillCard } from './quick-fill-card'

const modes = [
  { value: 'manual', label: 'إضافة يدوية' },
  { value: 'barcode', label: 'مسح باركود' },
  { value: 'excel', label: 'استيراد Excel' },
] as const

const draft = personalDraft<Partial<ListingValues>>('brintova.new-listing')

function useNewListingForm() {
  const { branches } = useListingBranch()
  const categories = useCategoryChoices()
  return useFields(
    emptyListing,
    {
      ...offerChecks(branches.data, {
        price: 'أدخل قيمة صحيحة',
        salePrice: 'سعر العرض يجب أن يكون أقل من السعر الأساسي',
        branch: 'هذا الحقل مطلوب',
      }),
      categoryId: (id, { existingProductId }) => !existingProductId && !categories.chosen(id) && 'هذا الحقل مطلوب',
      expiryDate: (expiry, { existingProductId, productionDate }) =>
        !existingProductId &&
        expiry &&
        expiry < productionDate &&
        'تاريخ الانتهاء يجب أن يكون بعد تاريخ الإنتاج أو مساويًا له',
    },
    { draft },
  )
}

/** `code` is handled as if it had been typed into the quick fill. */
export function CreateListingPage({ code }: { code: string }) {
  const form = useNewListingForm()
  // A listing whose answer was lost is looked for first, and must not be typed over until then.
  const [isUnclear] = useState(() => Boolean(draft.sent()))
  const newCode = isUnclear ? '' : code
  const save = useSubmit(form)
  const [mode, setMode] = useState<(typeof modes)[number]['value']>(newCode ? 'barcode' : 'manual')
  const [lookingUp, setLookingUp] = useState(false)

  async function fillFrom(code: string) {
    const isHere = watchPage()
    setLookingUp(true)
    const { filled, message } = await quickFill(code, one => merchantListingsRepository.lookupProductByCode(one))
    if (!isHere()) return
    const changes = changesFor(filled, form.values)
    // Whoever comes with a code adds a new part, which must not get the price and the stock of one that was left unsaved.
    if (code === newCode && isOtherPart(code, changes, form.values)) form.reset()
    form.set(changes)
    setLookingUp(false)
    setMode('manual')
    showSnack(message)
    // Once used, the code leaves the address: after a reload it would fill the form over what was typed since.
    if (location.search) history.replaceState(history.state, '', location.pathname)
  }

  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each code
  useEffect(() => void (newCode && fillFrom(newCode)), [newCode])

  return (
    <DashboardShell
      sections
      title="إضافة منتج جديد"
      subtitle="بيانات واضحة وسريعة لإضافة المنتج ونشره"
      footer={mode === 'manual' && <SubmitActions save={save} />}
    >
      <ListingSteps label="خطوات الإضافة" steps={['طريقة الإضافة', 'البيانات', 'البيع', 'اختياري']} />
      <AppTabs label="طريقة الإضافة" tabs={modes} value={mode} onChange={setMode} />
      {mode === 'manual' && <ManualForm save={save} />}
      {mode === 'barcode' && (
        <QuickFillCard lookingUp={lookingUp} partNumber={form.values.partNumber} onCode={fillFrom} />
      )}
      <ExcelImportCard form={form} shown={mode === 'excel'} />
    </DashboardShell>
  )
}
