import { type ReactNode, useState } from 'react'
import { counted } from '@/core/format/counted'
import { go } from '@/core/routes/go'
import { editCars } from '@/data/merchant/listings/compatibility-draft'
import { editListingQuery, listingCompatibilitiesQuery } from '@/data/merchant/listings/listings-queries'
import type { MerchantListingModel } from '@/data/merchant/listings/merchant-listing'
import { merchantListingsRepository } from '@/data/merchant/listings/merchant-listings-repository'
import { ConditionField, FormColumns, Pair } from '@/features/shared/listings/listing-fields'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { PageState } from '@/shell/page/page-state'
import { type PageData, usePageData } from '@/shell/page/use-page-data'
import { SaveForm, useSave } from '@/shell/saving/use-save'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCardStatusList } from '@/ui/cards/app-card-details'
import { AppPanel } from '@/ui/cards/app-panel'
import { confirm } from '@/ui/dialogs/confirm'
import { AppNotice } from '@/ui/feedback/app-notice'
import { showSnack } from '@/ui/feedback/snack'
import { AppLoadingState } from '@/ui/feedback/states'
import { AppTextField } from '@/ui/fields/app-text-field'
import { useFields } from '@/ui/fields/use-fields'
import { AppFacts } from '@/ui/layout/app-facts'
import CarIcon from '~icons/material-symbols/directions-car-outline-rounded'
import ProductIcon from '~icons/material-symbols/inventory-2-outline-rounded'
import SaveIcon from '~icons/material-symbols/save-outline-rounded'
import ReviewIcon from '~icons/material-symbols/task-alt-rounded'
import { BranchField, useListingBranch } from '../form/branch-field'
import { type ListingForm, listingDraft, noteIn, offerChecks, saleText } from '../form/listing-values'
import { SalePanel } from '../form/offer-fields'
import { PicturePanel } from '../form/picture-panel'
import { detailsAddress, ListingSteps } from '../listing-parts'
import { type CarEditing, CompatibilitySection } from './compatibility-section'
import { saveListingEdit, valuesOf } from './save-listing-edit'

const warranty = {
  label: 'الضمان',
  choices: [
    { value: '', label: 'بدون ضمان' },
    { value: '7', label: '7 أيام' },
    { value: '30', label: '30 يوم' },
    { value: '90', label: '3 أشهر' },
    { value: '365', label: 'سنة' },
  ],
}

const pictureTexts = {
  gallery: 'اختيار من المعرض',
  camera: 'تصوير بالكاميرا',
  remove: 'إلغاء الصورة الجديدة',
  note: 'تُحفظ الصورة مع المنتج عند حفظ التعديلات.',
  picked: 'تم اختيار الصورة وستُرفع عند الحفظ',
  failed: 'تعذر اختيار الصورة',
}

const checkTexts = {
  price: 'أدخل قيمة أكبر من صفر',
  salePrice: 'سعر التخفيض يجب أن يكون أقل من السعر الأساسي',
  branch: 'اختر الفرع حتى يظهر المنتج في فرعه الصحيح',
}

export function EditListingPage({ id }: { id: string }) {
  const page = usePageData(editListingQuery(id))
  return page.data ? <EditForm key={page.data.id} page={page} listing={page.data} /> : <EditFrame page={page} />
}

interface EditFrameProps {
  page: PageData<MerchantListingModel>
  footer?: ReactNode
  children?: ReactNode
}

function EditFrame({ page, footer, children }: EditFrameProps) {
  return (
    <DashboardShell sections title="تعديل المنتج" subtitle="البيانات والبيع والتوافق والصورة" footer={footer}>
      <PageState
        of={page}
        errorTitle="تعذر تحميل بيانات المنتج."
        loading={
          <AppPanel title="تجهيز بيانات المنتج">
            <AppLoadingState text="يتم تحميل بيانات المنتج والفروع..." />
          </AppPanel>
        }
      >
        {() => children}
      </PageState>
    </DashboardShell>
  )
}

function EditForm({ page, listing }: { page: PageData<MerchantListingModel>; listing: MerchantListingModel }) {
  const { id } = listing
  const { branches } = useListingBranch()
  const form = useFields(valuesOf(listing), offerChecks(branches.data, checkTexts), { draft: listingDraft(id) })
  const [editing, setEditing] = useState<CarEditing>(null)
  const storedCars = usePageData(listingCompatibilitiesQuery(id))
  const cars = storedCars.data && editCars(storedCars.data, form.values.carEdits)

  const save = useSave(
    form,
    async (_values, changes) => {
      const saved = await saveListingEdit(merchantListingsRepository, id, changes, branches.data, noteIn(form))
      // Said here, so that it also reaches somebody who has left meanwhile.
      if (saved.lacksCars || saved.picture) showSnack(saved.message, { tone: 'danger' })
      return saved
    },
    {
      refusal: () => editing && 'أكمل إضافة/تعديل التوافق المفتوح أو اضغط إلغاء قبل حفظ المنتج',
      done: ({ message, lacksCars, picture }) => (lacksCars || picture ? '' : message),
      rest: ({ lacksCars, picture }, { carEdits }) => ({
        ...(lacksCars && { carEdits }),
        ...(picture && { picture }),
      }),
      onDone({ lacksCars }) {
        if (!lacksCars) return go(detailsAddress(listing), { replace: true })
        // The product shows the new picture by itself now, unless that did not arrive either.
        form.refill({ picture: null, countedFrom: '' })
      },
      fallback: 'لم تكتمل عملية الحفظ. بياناتك ما زالت ظاهرة ويمكنك المحاولة مرة أخرى.',
      lookIn: 'صفحة المنتج',
    },
  )

  /** Whoever raises the price wants it paid. */
  async function submit() {
    const { price, salePrice } = form.changes
    const sale = price !== undefined && salePrice === undefined && saleText(form.values)
    const question = {
      title: 'سعر العرض باقٍ',
      message: `يبقى ما يدفعه العملاء ${sale}. ليسري السعر الجديد ارجع واضغط «إنهاء العرض».`,
      confirmLabel: 'حفظ مع العرض',
      cancelLabel: 'رجوع',
    }
    if (!sale || !form.check() || (await confirm(question))) save.submit()
  }

  const saveButton = (
    <AppButton
      wide
      icon={SaveIcon}
      label={save.busy ? 'جاري الحفظ...' : 'حفظ جميع التعديلات'}
      busy={save.busy}
      onPress={submit}
      className="sm:max-w-xs"
    />
  )

  return (
    <EditFrame page={page} footer={saveButton}>
      <ListingSteps label="خطوات التعديل" steps={['البيانات', 'البيع', 'التوافق', 'الصورة', 'الحفظ']} />
      <SaveForm of={save}>
        <FormColumns
          first={<OfferPanels listing={listing} form={form} />}
          second={
            <>
              <AppPanel title="التوافق مع السيارات (اختياري)" icon={CarIcon} stack>
                <CompatibilitySection
                  stored={storedCars}
                  cars={cars}
                  form={form}
                  editing={editing}
                  setEditing={setEditing}
                />
              </AppPanel>
              <PicturePanel form={form} current={listing.imageUrl} texts={pictureTexts} />
            </>
          }
        />
      </SaveForm>
      <AppPanel title="مراجعة وحفظ" icon={ReviewIcon} stack>
        <AppCardStatusList
          items={[
            { label: `${cars?.length ?? '-'} توافق`, tone: form.changes.carEdits ? 'primary' : 'neutral' },
            form.values.picture ? { label: 'صورة جديدة', tone: 'primary' } : { label: 'الصورة الحالية' },
            { label: 'حفظ موحد' },
          ]}
        />
      </AppPanel>
    </EditFrame>
  )
}

function OfferPanels({ listing, form }: { listing: MerchantListingModel; form: ListingForm }) {
  /** Kept with what it was typed over: pieces may be sold before it is saved, also while it waits as a draft. */
  function typeQuantity(quantity: string) {
    const from = form.values.countedFrom || form.values.quantity
    form.set({ quantity, countedFrom: quantity === from ? '' : from })
  }
  return (
    <>
      <AppPanel title="بيانات المنتج الأساسية" icon={ProductIcon} stack>
        <div className="rounded-field bg-sunken px-3 py-2">
          <p className="text-sm font-bold">بيانات مرجعية لا تتغير من هذه الصفحة</p>
          <AppFacts
            dense
            blank="-"
            facts={[
              ['رقم القطعة', listing.partNumber],
              ['الفئة', listing.categoryName],
            ]}
          />
          <p className="text-sm text-muted">لتصحيحها أضف المنتج من جديد، ثم احذف هذا.</p>
        </div>
        <AppTextField label="اسم المنتج *" {...form.field('title')} />
        <AppTextField label="وصف مختصر (اختياري)" lines={3} {...form.field('description')} />
      </AppPanel>
      <SalePanel
        form={form}
        branch={
          <BranchField
            form={form}
            label="الفرع المرتبط بالمنتج *"
            failure="تعذر تحميل الفروع، أعد فتح الصفحة وحاول مرة أخرى"
            unassigned="لا يوجد فرع متاح لهذا الحساب. اطلب من مالك المتجر أن يسند إليك فرعًا، ثم سجّل الدخول مجددًا."
          />
        }
        onQuantity={typeQuantity}
        optionsSubtitle="سعر عرض، أقل كمية طلب، ضمان والاستلام أو التوصيل"
        warranty={warranty}
        note="تاريخا الإنتاج والانتهاء يبقيان كما أدخلتهما."
      >
        <Pair>
          <AppTextField label="أقل كمية طلب" keyboard="number" {...form.field('minOrder')} />
          <ConditionField label="حالة المنتج" {...form.choice('condition')} />
        </Pair>
      </SalePanel>
      {form.changes.branchId !== undefined && listing.reservedQuantity > 0 && (
        <AppNotice live tone="warning">
          {`محجوز لطلبات ${listing.branchName || 'الفرع السابق'}: ${counted(listing.reservedQuantity, 'قطعة', 'قطع')}. أبقها هناك حتى يستلمها أصحابها.`}
        </AppNotice>
      )}
    </>
  )
}
