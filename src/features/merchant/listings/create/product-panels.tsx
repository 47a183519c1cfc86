import { useState } from 'react'
import { categoryChoices } from '@/data/merchant/listings/catalog-models'
import { type CompatibilityDraft, compatibilityTextOf } from '@/data/merchant/listings/compatibility-draft'
import { listingCategoriesQuery, partBrandsQuery } from '@/data/merchant/listings/listings-queries'
import { ConditionField, Pair } from '@/features/shared/listings/listing-fields'
import { usePageData } from '@/shell/page/use-page-data'
import { AppButton } from '@/ui/buttons/app-button'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppNotice } from '@/ui/feedback/app-notice'
import { showSnack } from '@/ui/feedback/snack'
import { AppDateField } from '@/ui/fields/app-date-field'
import { AppTextField } from '@/ui/fields/app-text-field'
import { AppRemovableChip } from '@/ui/fields/toggles'
import { AppExpander } from '@/ui/layout/app-expander'
import { isolate } from '@/ui/text/isolate'
import AddIcon from '~icons/material-symbols/add-rounded'
import DateIcon from '~icons/material-symbols/calendar-month-outline-rounded'
import CarIcon from '~icons/material-symbols/directions-car-outline-rounded'
import ProductIcon from '~icons/material-symbols/inventory-2-outline-rounded'
import { AsyncDropdown } from '../form/async-dropdown'
import { CarFields, carProblem, noCar } from '../form/car-fields'
import { chosenAmong, type ListingForm } from '../form/listing-values'

export function useCategoryChoices() {
  const tree = usePageData(listingCategoriesQuery())
  const data = tree.data && categoryChoices(tree.data)
  const chosen = (categoryId: string) => (data ? chosenAmong(data, ({ id }) => id === categoryId)?.id : categoryId)
  return { ...tree, data, chosen }
}

export function BasicsPanel({ form }: { form: ListingForm }) {
  const { existingProductId, categoryId, partNumber } = form.values
  const [showsMore, setShowsMore] = useState(partNumber !== '')
  const categories = useCategoryChoices()
  const brands = usePageData({ ...partBrandsQuery(), enabled: showsMore })
  const fixed = existingProductId ? { onChange: undefined, hint: 'غير محددة' } : {}
  return (
    <AppPanel title="بيانات المنتج الأساسية" icon={ProductIcon} stack>
      {existingProductId && (
        <AppNotice
          actionLabel="إضافته كمنتج جديد"
          onAction={() => form.set({ existingProductId: '', carsAreFixed: false })}
        >
          هذا المنتج موجود في الكتالوج، ومنه تؤخذ صورته وفئته وماركته ورقمه.
        </AppNotice>
      )}
      <AppTextField label="اسم المنتج *" {...form.field('title')} />
      <Pair>
        <AsyncDropdown
          label="الفئة *"
          empty="لا توجد فئات بعد، ولا يُحفظ منتج بلا فئة. راسل الدعم ليجهّزها."
          of={categories}
          {...form.choice('categoryId')}
          value={categories.chosen(categoryId)}
          {...fixed}
        />
        <ConditionField label="حالة المنتج *" {...form.choice('condition')} />
      </Pair>
      <AppExpander
        title="تفاصيل اختيارية"
        subtitle="رقم القطعة، الماركة والوصف — يمكن إضافتها عند الحاجة"
        open={showsMore}
        onToggle={setShowsMore}
      >
        <div className="grid gap-3">
          <AppTextField
            label="رقم القطعة / SKU / الباركود"
            keyboard="reference"
            {...form.field('partNumber')}
            disabled={existingProductId !== ''}
          />
          <AsyncDropdown
            label="ماركة القطعة (اختياري)"
            of={brands}
            failure="تعذر تحميل ماركات القطع"
            clearable
            {...form.choice('partBrandId')}
            {...fixed}
          />
          <AppTextField label="وصف مختصر (اختياري)" lines={3} {...form.field('description')} />
        </div>
      </AppExpander>
    </AppPanel>
  )
}

const chipLabel = ({ makeName, modelName, yearFrom, yearTo }: CompatibilityDraft) =>
  `${makeName} ${modelName} ${yearFrom ?? ''}-${yearTo ?? ''}`

export function CarsPanel({ form }: { form: ListingForm }) {
  const { cars } = form.values
  const [isOpen, setOpen] = useState(cars.length > 0)
  const [car, setCar] = useState(noCar)

  function add() {
    const problem = carProblem(car)
    if (problem) return showSnack(problem, { tone: 'danger' })
    form.set({ cars: [...cars, { ...car, engineCode: car.engineCode.trim() }] })
    setCar({ ...car, engineCode: '' })
  }

  const editor = isOpen ? (
    <>
      <CarFields car={car} onChange={setCar} labels={{ yearFrom: 'من سنة', engineCode: 'كود المحرك اختياري' }} />
      <AppButton outlined icon={AddIcon} label="إضافة سيارة متوافقة" onPress={add} />
      <div className="flex min-w-0 flex-wrap gap-2 empty:hidden">
        {cars.map((one, at) => (
          <AppRemovableChip
            // biome-ignore lint/suspicious/noArrayIndexKey: the same car may stand twice
            key={at}
            label={chipLabel(one)}
            onRemove={() => form.set({ cars: cars.filter((_, index) => index !== at) })}
          />
        ))}
      </div>
    </>
  ) : (
    <AppButton outlined icon={AddIcon} label="إضافة توافق مع سيارة" onPress={() => setOpen(true)} />
  )
  return (
    <AppPanel title="التوافق مع السيارات (اختياري)" icon={CarIcon} stack>
      {form.values.carsAreFixed ? <p>{isolate(compatibilityTextOf(cars))}</p> : editor}
    </AppPanel>
  )
}

export function DatesPanel({ form }: { form: ListingForm }) {
  const [isOpen, setOpen] = useState(Boolean(form.values.productionDate || form.values.expiryDate))
  const date = { min: '2000-01-01', max: '2100-01-01', clearable: true }
  return (
    <AppPanel title="تواريخ المنتج (اختياري)" icon={DateIcon} stack>
      {isOpen ? (
        <Pair>
          <AppDateField label="تاريخ الإنتاج (اختياري)" {...date} {...form.field('productionDate')} />
          <AppDateField label="تاريخ الانتهاء (اختياري)" {...date} {...form.field('expiryDate')} />
        </Pair>
      ) : (
        <AppButton outlined icon={AddIcon} label="إضافة تواريخ المنتج" onPress={() => setOpen(true)} />
      )}
    </AppPanel>
  )
}
