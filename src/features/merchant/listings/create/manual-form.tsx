import { parseTypedNumber } from '@/core/format/number'
import { go } from '@/core/routes/go'
import { FormColumns } from '@/features/shared/listings/listing-fields'
import { useAction } from '@/shell/saving/use-action'
import { AppButton } from '@/ui/buttons/app-button'
import { showSnack } from '@/ui/feedback/snack'
import SaveIcon from '~icons/material-symbols/save-outline-rounded'
import PublishIcon from '~icons/material-symbols/upload-rounded'
import { BranchField, useListingBranch } from '../form/branch-field'
import type { ListingForm } from '../form/listing-values'
import { SalePanel } from '../form/offer-fields'
import { PicturePanel } from '../form/picture-panel'
import type { ListingCreation } from './listing-creation'
import { BasicsPanel, CarsPanel, DatesPanel, useCategoryChoices } from './product-panels'

const warranty = {
  label: 'الضمان (اختياري)',
  choices: [
    { value: '', label: 'بدون ضمان' },
    { value: '30', label: 'شهر' },
    { value: '90', label: '3 أشهر' },
    { value: '365', label: 'سنة' },
  ],
}

const pictureTexts = (isPicked: boolean) => ({
  gallery: 'من المعرض',
  camera: 'من الكاميرا',
  remove: 'إزالة الصورة',
  note: isPicked ? 'تم اختيار صورة رئيسية واحدة' : 'اختر صورة رئيسية واضحة. سيتم ضغطها وتخزينها Base64.',
  picked: 'تم ضغط صورة المنتج وتجهيزها للحفظ داخل قاعدة البيانات',
  failed: 'تعذر فتح مصدر الصور',
})

export function useSubmit(form: ListingForm, creation: ListingCreation) {
  const { values } = form
  const { branch } = useListingBranch(values.branchId)
  const categories = useCategoryChoices()
  const save = useAction(
    async (intent: 'publish' | 'draft') => {
      if (!branch) throw new Error('اختر الفرع قبل حفظ المنتج')
      const categoryId = categories.chosen(values.categoryId) ?? ''
      const created = await creation.save({ ...values, categoryId }, branch, { publishNow: intent === 'publish' })
      form.markSaved()
      showSnack(created.message, { tone: created.isComplete ? 'success' : 'danger' })
    },
    {
      onDone: () => go('/merchant/listings', { replace: true }),
      fallback: 'تعذر حفظ المنتج. راجع الحقول وحاول مرة أخرى',
    },
  )

  function submit(intent: 'publish' | 'draft') {
    if (save.busy || !form.check()) return
    if (intent === 'publish' && !parseTypedNumber(values.quantity))
      showSnack('لا يمكن نشر المنتج بكمية أقل من أقل كمية طلب. احفظه كمسودة أو عدّل الكمية', { tone: 'danger' })
    else if (!values.picture && !values.existingProductId)
      showSnack('أضف صورة واضحة للقطعة حتى تظهر في السوق ولوحة المنتجات', { tone: 'danger' })
    else save.run(intent)
  }

  return { ...save, submit }
}

export function ManualForm({ form, busy }: { form: ListingForm; busy: boolean }) {
  const { existingProductId, picture } = form.values
  return (
    <fieldset disabled={busy} className="min-w-0">
      <FormColumns
        first={
          <>
            <BasicsPanel form={form} />
            <SalePanel
              form={form}
              branch={<BranchField form={form} />}
              optionsSubtitle="سعر عرض، ضمان والاستلام أو التوصيل"
              warranty={warranty}
            />
          </>
        }
        second={
          <>
            <CarsPanel form={form} />
            {!existingProductId && <PicturePanel form={form} texts={pictureTexts(picture !== null)} />}
            {!existingProductId && <DatesPanel form={form} />}
          </>
        }
      />
    </fieldset>
  )
}

export function SubmitActions({ save }: { save: ReturnType<typeof useSubmit> }) {
  return (
    <div className="flex flex-wrap gap-2 max-sm:*:grow">
      <AppButton
        icon={PublishIcon}
        label="إرسال للنشر"
        busy={save.busyWith('publish')}
        onPress={() => save.submit('publish')}
      />
      <AppButton
        outlined
        icon={SaveIcon}
        label="حفظ كمسودة"
        busy={save.busyWith('draft')}
        onPress={() => save.submit('draft')}
      />
    </div>
  )
}
