import { type ReactNode, useEffect, useState } from 'react'
import { SmartSearch } from '@/core/search/smart-search'
import { queryClient } from '@/data/query/query-client'
import type { VehicleLookupItem, VehicleVariantModel } from '@/data/vehicles/vehicle-models'
import { makesQuery, modelsQuery, modelYearsQuery, variantsQuery } from '@/data/vehicles/vehicles-queries'
import { fallbackYears } from '@/data/vehicles/vehicles-repository'
import { PageState } from '@/shell/page/page-state'
import { type PageData, usePageData } from '@/shell/page/use-page-data'
import { cx } from '@/ui/cx'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import { type Asked, ask } from '@/ui/dialogs/ask'
import { AppSkeletonBox } from '@/ui/feedback/skeletons'
import { AppSearchField } from '@/ui/fields/app-search-field'
import { AppChip } from '@/ui/fields/toggles'
import { Joined } from '@/ui/text/joined'
import { type VehicleForm, withCatalogue, withMake, withModel, withVariant, withYear } from './vehicle-form'

export type CarStep = 'make' | 'model' | 'year' | 'variant'

const titles = { make: 'شركة المركبة', model: 'الموديل', year: 'سنة الصنع', variant: 'الفئة / المحرك' }

interface CarSheetProps {
  form: VehicleForm
  start: CarStep
  /** After each step, so that whoever stops half-way keeps what was chosen. */
  onChange: (form: VehicleForm) => void
}

/** Which car it is, from the make down to the engine, each step one tap. */
export const chooseCar = (question: CarSheetProps) => ask<CarSheetProps, void>(CarSheet, question)

function CarSheet({ form: given, start, onChange, answer }: CarSheetProps & Asked<void>) {
  const [form, setForm] = useState(given)
  const [step, setStep] = useState(start)
  const { make, model, year, variant } = form

  const choose = (next: VehicleForm, nextStep?: CarStep) => {
    setForm(next)
    onChange(next)
    if (nextStep) setStep(nextStep)
    else answer()
  }
  const before: [CarStep, string][] = [
    ['make', make?.name ?? ''],
    ['model', model?.name ?? ''],
    ['year', String(year ?? '')],
  ]

  return (
    <AppDialog kind="sheet" title={titles[step]} onDismiss={() => answer()}>
      <div className="flex min-h-[55dvh] flex-col gap-4">
        {step !== 'make' && (
          <div className="flex flex-wrap gap-2">
            {before.slice(0, Object.keys(titles).indexOf(step)).map(([name, label]) => (
              <AppChip key={name} label={label} onPress={() => setStep(name)} />
            ))}
          </div>
        )}
        {step === 'make' && <Makes selected={make?.id} onPick={item => choose(withMake(known(form), item), 'model')} />}
        {step === 'model' && make && (
          <Models makeId={make.id} selected={model?.id} onPick={item => choose(withModel(known(form), item), 'year')} />
        )}
        {step === 'year' && model && (
          <Years modelId={model.id} selected={year} onPick={item => choose(withYear(known(form), item), 'variant')} />
        )}
        {step === 'variant' && model && year && (
          <Variants
            modelId={model.id}
            year={year}
            selected={variant?.id}
            onPick={item => choose(withVariant(known(form), item))}
            onNone={start === 'variant' ? undefined : answer}
          />
        )}
      </div>
    </AppDialog>
  )
}

/** The form with its variant as the catalogue describes it, where that has been loaded. */
function known(form: VehicleForm) {
  const { model, year } = form
  return model && year ? withCatalogue(form, queryClient.getQueryData(variantsQuery(model.id, year).queryKey)) : form
}

interface StepProps<Item> {
  selected?: number | null
  onPick: (item: Item) => void
}

function Makes({ selected, onPick }: StepProps<VehicleLookupItem>) {
  return <Lookups of={usePageData(makesQuery())} selected={selected} onPick={onPick} columns="grid-cols-3" />
}

function Models({ makeId, selected, onPick }: StepProps<VehicleLookupItem> & { makeId: number }) {
  const fallback = 'تعذر تحميل موديلات المركبة. حاول مرة أخرى.'
  const models = usePageData(modelsQuery(makeId))
  return <Lookups of={models} selected={selected} onPick={onPick} columns="grid-cols-2" fallback={fallback} />
}

interface LookupsProps extends StepProps<VehicleLookupItem> {
  of: PageData<VehicleLookupItem[]>
  columns: string
  fallback?: string
}

function Lookups({ of, selected, onPick, columns, fallback }: LookupsProps) {
  const [search, setSearch] = useState('')
  return (
    <PageState of={of} fallback={fallback} loading={optionsLoading(columns)}>
      {items => {
        const found = items.filter(({ name, nameEn }) => SmartSearch.matches(search, [name, nameEn]))
        return (
          <>
            {items.length > 12 && (
              <AppSearchField
                compact
                value={search}
                onChange={setSearch}
                onSubmit={() => found[0] && found.length === 1 && onPick(found[0])}
              />
            )}
            <Options columns={columns}>
              {found.map(item => (
                <Option key={item.id} selected={item.id === selected} onPress={() => onPick(item)}>
                  {item.name}
                </Option>
              ))}
            </Options>
            {found.length === 0 && <p className="py-8 text-center text-muted">لا توجد نتائج</p>}
          </>
        )
      }}
    </PageState>
  )
}

function Years({ modelId, selected, onPick }: StepProps<number> & { modelId: number }) {
  const years = usePageData(modelYearsQuery(modelId))
  // When the model's years cannot be loaded, all years are offered: the person knows the right one.
  const offered = years.data || !years.error ? years : { ...years, error: null, data: fallbackYears() }
  return (
    <PageState of={offered} loading={optionsLoading('grid-cols-4')}>
      {all => (
        <Options columns="grid-cols-4">
          {all.map(year => (
            <Option key={year} selected={year === selected} onPress={() => onPick(year)}>
              {year}
            </Option>
          ))}
        </Options>
      )}
    </PageState>
  )
}

interface VariantsProps extends StepProps<VehicleVariantModel | null> {
  modelId: number
  year: number
  /** Called when the server has no variants for this car. */
  onNone?: () => void
}

function Variants({ modelId, year, selected, onPick, onNone }: VariantsProps) {
  const variants = usePageData(variantsQuery(modelId, year))
  const isEmpty = variants.data?.length === 0
  useEffect(() => {
    if (isEmpty) onNone?.()
  }, [isEmpty, onNone])

  return (
    <PageState of={variants} fallback="تعذر تحميل فئات المركبة. حاول مرة أخرى." loading={optionsLoading('grid-cols-1')}>
      {all => (
        <Options columns="grid-cols-1">
          <Option selected={!selected} onPress={() => onPick(null)}>
            غير محددة
          </Option>
          {all.map(variant => (
            <Option key={variant.id} selected={variant.id === selected} onPress={() => onPick(variant)}>
              {variant.name}
              <span className="block text-sm font-normal opacity-80">
                <Joined parts={variant.displayLabel.slice(variant.name.length + 3).split(' • ')} />
              </span>
            </Option>
          ))}
        </Options>
      )}
    </PageState>
  )
}

const optionsLoading = (columns: string) => (
  <Options columns={columns}>
    {Array.from({ length: 8 }, (_, index) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: the places are all alike
      <AppSkeletonBox key={index} className="h-12" />
    ))}
  </Options>
)

const Options = ({ columns, children }: { columns: string; children: ReactNode }) => (
  <div className={cx('grid gap-2', columns)}>{children}</div>
)

interface OptionProps {
  selected: boolean
  onPress: () => void
  children: ReactNode
}

const Option = ({ selected, onPress, children }: OptionProps) => (
  <button
    type="button"
    aria-pressed={selected}
    onClick={onPress}
    className={cx(
      'min-h-12 rounded-field border px-2 py-2 font-bold transition-colors',
      selected ? 'border-primary bg-primary-soft text-primary-ink' : 'border-line hover:border-primary/50',
    )}
  >
    {children}
  </button>
)
