import { CompatibilityDraft } from '@/data/merchant/listings/compatibility-draft'
import { makesQuery, modelsQuery } from '@/data/vehicles/vehicles-queries'
import { Pair } from '@/features/shared/listings/listing-fields'
import { usePageData } from '@/shell/page/use-page-data'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppTextField } from '@/ui/fields/app-text-field'
import { AsyncDropdown } from './async-dropdown'

export const noCar = CompatibilityDraft.fromMap({})

/** What keeps a car from being added, or nothing. */
export function carProblem({ makeId, modelId, yearFrom, yearTo }: CompatibilityDraft) {
  if (!makeId || !modelId || yearFrom === null) return 'اختر الشركة والموديل وسنة البداية'
  if (yearTo !== null && yearTo < yearFrom) return 'سنة النهاية يجب أن تكون مساوية لسنة البداية أو بعدها'
}

function yearChoices() {
  const latest = new Date().getFullYear() + 1
  return Array.from({ length: latest - 1979 }, (_, back) => ({ value: latest - back, label: String(latest - back) }))
}

interface CarFieldsProps {
  car: CompatibilityDraft
  onChange: (car: CompatibilityDraft) => void
  labels: { yearFrom: string; engineCode: string }
}

export function CarFields({ car, onChange, labels }: CarFieldsProps) {
  const makes = usePageData(makesQuery())
  const models = usePageData({ ...modelsQuery(Number(car.makeId)), enabled: car.makeId !== '' })
  const years = yearChoices()
  const set = (changes: Partial<CompatibilityDraft>) => onChange({ ...car, ...changes })
  const nameIn = (list: typeof makes, id: string | null) => list.data?.find(one => String(one.id) === id)?.name ?? ''
  const chooseModel = (id: string | null) => set({ modelId: id ?? '', modelName: nameIn(models, id) })
  return (
    <>
      <Pair>
        <AsyncDropdown
          label="الشركة *"
          of={makes}
          value={car.makeId}
          heldLabel={car.makeName}
          onChange={id => set({ makeId: id ?? '', makeName: nameIn(makes, id), modelId: '', modelName: '' })}
        />
        <AsyncDropdown
          label="الموديل *"
          of={models}
          value={car.modelId}
          heldLabel={car.modelName}
          onChange={car.makeId ? chooseModel : undefined}
        />
      </Pair>
      <Pair>
        <AppDropdown
          label={labels.yearFrom}
          choices={years}
          value={car.yearFrom}
          heldLabel={String(car.yearFrom)}
          onChange={yearFrom => set({ yearFrom, yearTo: car.yearTo && Math.max(car.yearTo, yearFrom ?? 0) })}
        />
        <AppDropdown
          label="إلى سنة"
          clearable
          hint="بدون حد أعلى"
          choices={years}
          value={car.yearTo}
          heldLabel={String(car.yearTo)}
          onChange={yearTo => set({ yearTo })}
        />
      </Pair>
      <AppTextField
        label={labels.engineCode}
        keyboard="reference"
        value={car.engineCode}
        onChange={engineCode => set({ engineCode })}
      />
    </>
  )
}
