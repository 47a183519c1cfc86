import { useRef } from 'react'
import { parseTypedNumber } from '@/core/format/number'
import { addressOf } from '@/core/routes/address'
import { go } from '@/core/routes/go'
import { writeMayHaveReachedServer } from '@/core/saving/write-or-confirm'
import { merchantListingsRepository } from '@/data/merchant/listings/merchant-listings-repository'
import { FormColumns } from '@/features/shared/listings/listing-fields'
import { SaveForm, useSave } from '@/shell/saving/use-save'
import { AppButton } from '@/ui/buttons/app-button'
import { showSnack } from '@/ui/feedback/snack'
import SaveIcon from '~icons/material-symbols/save-outline-rounded'
import PublishIcon from '~icons/material-symbols/upload-rounded'
import { BranchField, useListingBranch } from '../form/branch-field'
import { branchIn, emptyListing, type ListingForm, listingDraft, noteIn } from '../form/listing-values'
import { SalePanel } from '../form/offer-fields'
import { PicturePanel } from '../form/picture-panel'
import { BasicsPanel, CarsPanel, DatesPanel, useCategoryChoices } from './product-panels'
import { saveNewListing } from './save-new-listing'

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
  note: isPicked ? 'تم اختيار صورة رئيسية واحدة' : 'اختر صورة رئيسية واضحة.',
  picked: 'الصورة جاهزة، وتُحفظ مع المنتج',
  failed: 'تعذر فتح مصدر الصور',
})

const unanswered =
  'لم يصل تأكيد الحفظ بعد. احتفظنا بالبيانات في الصفحة ولم نكرر العملية تلقائيًا؛ انتظر لحظات ثم راجع قائمة المنتجات.'

export function useSubmit(form: ListingForm) {
  const { values } = form
  const branch = branchIn(useListingBranch().branches.data, values)
  const categories = useCategoryChoices()
  // Whoever waited no longer for the last product comes for the next one.
  const isForNext = useRef(Boolean(form.draft?.sent?.()?.hasLeft))
  const save = useSave(
    form,
    async sent => {
      const created = await saveNewListing(merchantListingsRepository, sent, noteIn(form))
      const { lacks, id = '', message, carEdits } = created
      if (carEdits) listingDraft(id).keep({ carEdits })
      // Said here, so that it also reaches somebody who has left meanwhile.
      if (lacks) showSnack(message, { tone: 'danger' })
      return created
    },
    {
      done: ({ lacks, message }) => (lacks ? '' : message),
      onDone({ lacks, id = '' }) {
        if (isForNext.current) form.refill(emptyListing)
        else if (lacks !== 'cars') go('/merchant/listings', { replace: true })
        else go(addressOf('/merchant/listings/:id/edit', { id }), { replace: true })
      },
      onFail: (reason, error) => showSnack(writeMayHaveReachedServer(error) ? unanswered : reason, { tone: 'danger' }),
      fallback: 'تعذر حفظ المنتج. راجع الحقول وحاول مرة أخرى',
      lookIn: 'قائمة المنتجات',
    },
  )

  function submit(publishNow: boolean) {
    if (save.busy || !form.check() || !branch) return
    if (publishNow && !parseTypedNumber(values.quantity))
      showSnack('لا يمكن نشر المنتج بكمية أقل من أقل كمية طلب. احفظه كمسودة أو عدّل الكمية', { tone: 'danger' })
    else if (!values.picture && !values.existingProductId)
      showSnack('أضف صورة واضحة للقطعة حتى تظهر في السوق ولوحة المنتجات', { tone: 'danger' })
    else {
      // A product of the catalogue keeps its own, also where this list does not have it.
      const categoryId = categories.chosen(values.categoryId) ?? values.categoryId
      const chosen = { publishNow, categoryId, branchId: branch.id, cityId: branch.cityId }
      // In the form as well: after a reload it is looked for without waiting for the lists.
      form.set(chosen)
      isForNext.current = false
      void save.run({ ...values, ...chosen })
    }
  }

  return { ...save, submit }
}

export function ManualForm({ save }: { save: ReturnType<typeof useSubmit> }) {
  const { form } = save
  const { existingProductId, picture } = form.values
  return (
    <SaveForm of={save}>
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
    </SaveForm>
  )
}

export function SubmitActions({ save }: { save: ReturnType<typeof useSubmit> }) {
  const { publishNow } = save.form.values
  return (
    <div className="flex flex-wrap gap-2 max-sm:*:grow">
      <AppButton
        icon={PublishIcon}
        label="إرسال للنشر"
        busy={save.busy && publishNow}
        onPress={() => save.submit(true)}
      />
      <AppButton
        outlined
        icon={SaveIcon}
        label="حفظ كمسودة"
        busy={save.busy && !publishNow}
        onPress={() => save.submit(false)}
      />
    </div>
  )
}
