import { useMemo, useState } from 'react'
import type { AdminProduct } from '@/data/admin/products/admin-product'
import { adminProductsRepository } from '@/data/admin/products/admin-products-repository'
import { type ProductValues, productDraftOf, productValues, saveProduct } from '@/data/admin/products/product-form'
import { productImageUrl } from '@/data/admin/products/product-images'
import { productStatusChoices, productStatusLabel } from '@/data/admin/products/product-labels'
import {
  type ProviderChoice,
  productStoreName,
  providerChoiceFromProduct,
  providerChoices,
  sortedChoices,
} from '@/data/admin/products/provider-choices'
import { adminStoresQuery } from '@/data/admin/stores/admin-stores-queries'
import { personalDraft, visitDraft } from '@/data/auth/personal-draft'
import { failureMessage } from '@/data/query/run-write'
import { ConditionField, FormColumns, Pair } from '@/features/shared/listings/listing-fields'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { FormDialog } from '@/shell/saving/form-dialog'
import { AppLink } from '@/ui/buttons/app-link'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppTextField } from '@/ui/fields/app-text-field'
import { number, optional, required } from '@/ui/fields/checks'
import { type Fields, type FormDraft, useFields } from '@/ui/fields/use-fields'
import { AppExpander } from '@/ui/layout/app-expander'
import { AppSteps } from '@/ui/layout/app-steps'
import DescriptionIcon from '~icons/material-symbols/description-outline-rounded'
import InventoryIcon from '~icons/material-symbols/inventory-2-outline-rounded'
import StoreIcon from '~icons/material-symbols/storefront-outline-rounded'
import { keptWith } from '../kept-with'
import { ProductImagePickerCard } from './product-image-picker-card'
import { ProviderSmartFilterCard, useProviderFilter } from './provider-picker'

type ProductFormProps = { product?: AdminProduct } & Asked<AdminProduct>

const adding = {
  title: 'إضافة منتج جديد',
  submit: 'إضافة المنتج',
  done: 'تم إضافة المنتج بنجاح',
  failed: 'تعذر إضافة المنتج',
}
const editing = {
  title: 'تعديل المنتج',
  submit: 'حفظ التعديلات',
  done: 'تم تعديل المنتج بنجاح',
  failed: 'تعذر حفظ تعديلات المنتج',
}

/** Adds a product for a provider, or edits one. Answers with the product as it was saved. */
export function AdminProductFormPage({ product, answer }: ProductFormProps) {
  const stores = usePageData(adminStoresQuery())
  const providers = useMemo(
    () =>
      sortedChoices([
        ...providerChoices(stores.data?.map(store => store.raw) ?? []),
        product && providerChoiceFromProduct(product.raw),
      ]),
    [stores.data, product],
  )
  if (providers.length) return <ProductForm product={product} providers={providers} answer={answer} />
  return (
    <AppDialog kind="page" title={(product ? editing : adding).title} onDismiss={() => answer()}>
      <PageState of={stores}>
        {() => (
          <AppEmptyState
            icon={StoreIcon}
            title="لا توجد متاجر أو ورش معتمدة"
            message={
              <>
                أضف أو اعتمد مزودًا وفرعًا أولًا ثم أعد المحاولة.{' '}
                <AppLink href="/admin/stores" className="link">
                  إدارة المتاجر والورش
                </AppLink>
              </>
            }
            actionLabel="رجوع"
            onAction={() => answer()}
          />
        )}
      </PageState>
    </AppDialog>
  )
}

const count = number({ min: 0, whole: true, message: 'أدخل رقمًا صحيحًا' })

/** The form closes with a reload, or when the phone drops the app for its camera; opened again, it has what was typed. */
function draftOf(provider: string, product?: AdminProduct): FormDraft<Partial<ProductValues>> {
  const ofEdit = visitDraft<ProductValues>(`brintova.admin-product.${product?.id}`)
  const ofNew = personalDraft<Partial<ProductValues>>('brintova.admin-new-product')
  const draft: FormDraft<Partial<ProductValues>> = product ? ofEdit : keptWith({ provider }, ofNew)
  return {
    ...draft,
    keep: changes => draft.keep(productDraftOf(changes)),
    noteSent: sent => draft.noteSent?.(sent && { ...sent, values: { ...sent.values, picture: null } }),
  }
}

function ProductForm({ product, providers, answer }: ProductFormProps & { providers: ProviderChoice[] }) {
  const texts = product ? editing : adding
  const filter = useProviderFilter(providers)
  const start = product ? productValues(product) : { ...productValues(), provider: providers[0]?.key ?? '' }
  const [draft] = useState(() => draftOf(start.provider, product))
  const form = useFields(
    start,
    {
      provider: key => !filter.offered.some(choice => choice.key === key) && 'اختر المتجر أو الورشة أو الفرع',
      title: required(),
      price: number({ above: 0, message: 'أدخل قيمة أكبر من صفر' }),
      quantity: count,
      lowStock: optional(count),
      // What the app would not show must not take the place of a picture.
      imageUrl: optional(
        (link, { picture }) =>
          !picture && !productImageUrl({ imageUrl: link }) && 'رابط الصورة يجب أن يبدأ بـ http أو https',
      ),
    },
    { draft },
  )

  const storeOf = (key: string) => providers.find(choice => choice.key === key)?.organizationId

  async function send(values: ProductValues, changes: Partial<ProductValues>) {
    const provider = providers.find(choice => choice.key === values.provider)
    if (!provider) throw new Error('اختر المتجر أو الورشة والفرع قبل الحفظ')
    function keep(uploaded: Partial<ProductValues>) {
      form.set(uploaded)
      // In the draft at once: the form may have been closed while its picture was under way.
      if (draft.sent?.()) draft.keep({ ...draft.read(), ...uploaded })
    }
    return saveProduct(adminProductsRepository, values, provider, product, keep, changes)
  }

  return (
    <FormDialog
      kind="page"
      title={texts.title}
      form={form}
      send={send}
      done={texts.done}
      failed={(_reason, error) => failureMessage(error, texts.failed)}
      lookIn="قائمة المنتجات"
      submitLabel={texts.submit}
      answer={() => answer()}
      onDone={answer}
    >
      <div className="*:gap-1 *:text-xs">
        <AppSteps label={texts.title} steps={['بيانات المنتج', 'البيع والمخزون', 'الصورة', 'الحفظ']} current={0} />
      </div>
      <FormColumns
        first={
          <AppPanel title="بيانات المنتج الأساسية" icon={DescriptionIcon} stack>
            <ProviderSmartFilterCard filter={filter} {...form.choice('provider')} />
            {product && storeOf(form.values.provider) !== storeOf(start.provider) && (
              <AppNotice live tone="warning">
                {`ينتقل المنتج بعد الحفظ من «${productStoreName(product.raw)}»، فلا يبيعه ولا يعدّله.`}
              </AppNotice>
            )}
            <AppTextField label="اسم المنتج *" {...form.field('title')} />
            <ConditionField label="حالة المنتج *" {...form.choice('condition')} />
            <AppExpander title="تفاصيل اختيارية" subtitle="رقم القطعة، الوصف وحالة العرض الإدارية">
              <div className="grid grid-cols-1 gap-3">
                <AppTextField label="رقم القطعة / SKU / الباركود" keyboard="reference" {...form.field('sku')} />
                <AppTextField label="وصف مختصر (اختياري)" lines={3} {...form.field('description')} />
                <AppDropdown
                  label="حالة العرض"
                  choices={productStatusChoices}
                  heldLabel={productStatusLabel(form.values.status)}
                  {...form.choice('status')}
                />
              </div>
            </AppExpander>
          </AppPanel>
        }
        second={
          <>
            <StockPanel form={form} salePrice={product?.salePrice} />
            <ProductImagePickerCard form={form} />
          </>
        }
      />
    </FormDialog>
  )
}

function StockPanel({ form, salePrice }: { form: Fields<ProductValues>; salePrice?: number | null }) {
  const [isOpen, setOpen] = useState(false)
  const lowStock = form.field('lowStock')
  return (
    <AppPanel title="البيع والمخزون" icon={InventoryIcon} stack>
      <Pair>
        <AppTextField
          label="السعر (ر.ي) *"
          keyboard="decimal"
          help={salePrice && `يدفع العميل الآن سعر العرض ${salePrice}، ويغيّره المتجر من منتجاته.`}
          {...form.field('price')}
        />
        <AppTextField label="الكمية المتوفرة *" keyboard="number" {...form.field('quantity')} />
      </Pair>
      <AppExpander
        title="خيارات المخزون الإضافية"
        subtitle="حد التنبيه للمخزون المنخفض"
        open={isOpen || Boolean(lowStock.error)}
        onToggle={setOpen}
      >
        <AppTextField label="حد تنبيه المخزون" keyboard="number" {...lowStock} />
      </AppExpander>
    </AppPanel>
  )
}
