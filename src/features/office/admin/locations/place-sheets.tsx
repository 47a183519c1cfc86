import { parseTypedNumber } from '@/core/format/number'
import { showSavedPlace } from '@/data/admin/locations/admin-locations-queries'
import { adminLocationsRepository } from '@/data/admin/locations/admin-locations-repository'
import type { AdminPlace, PlaceLevel } from '@/data/admin/locations/admin-place'
import {
  choicesFor,
  choosing,
  countBelow,
  noParents,
  type Parents,
  type PlaceTree,
  parentKeys,
} from '@/data/admin/locations/place-tree'
import { addPlace, editCityFee, editPlace, type PlaceForm, placeForm } from '@/data/admin/locations/place-writes'
import { personalDraft } from '@/data/auth/personal-draft'
import { FormDialog } from '@/shell/saving/form-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { showSnack } from '@/ui/feedback/snack'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppTextField } from '@/ui/fields/app-text-field'
import { allOf, minLength, number, optional, required } from '@/ui/fields/checks'
import { AppSwitchRow } from '@/ui/fields/toggles'
import { type Fields, useFields } from '@/ui/fields/use-fields'
import { AppFacts } from '@/ui/layout/app-facts'
import { keptWith } from '../kept-with'
import { levels, parentLabels, switchedOffWith, tabs } from './levels'
import { LostDelivery } from './lost-delivery'

const days = allOf<string, PlaceForm>(required(), number({ min: 0, whole: true }))
const notBelowLeast = (most: string, { minDays }: PlaceForm) =>
  Number(parseTypedNumber(most)) < Number(parseTypedNumber(minDays)) && 'أقصى مدة لا تقل عن أقل مدة'

// An empty fee would be saved as free delivery.
const termChecks = {
  fee: allOf<string, PlaceForm>(required('أدخل الرسوم، أو 0 للتوصيل المجاني'), number({ min: 0 })),
  minDays: days,
  maxDays: allOf(days, notBelowLeast),
}

const parentLevels = { stateId: 'states', cityId: 'cities', districtId: 'districts' } as const
const neededParent = { states: null, cities: 'stateId', districts: 'cityId', areas: 'districtId', zones: 'cityId' }

interface PlaceSheetProps {
  level: PlaceLevel
  tree: PlaceTree
  /** Without it a new place is added, at first under `parents`. */
  place?: AdminPlace
  parents?: Parents
}

/** A fee that did not arrive waits in its own sheet, for whoever has left too, until somebody sets another. */
const typedFee = ({ id, hasFee, fee }: AdminPlace) =>
  personalDraft<PlaceForm>(`brintova.city-fee.${id}.${hasFee && fee}`)

/** Answers with a city that was saved without its fee. */
export function PlaceSheet({ level, tree, place, parents = noParents, answer }: PlaceSheetProps & Asked<AdminPlace>) {
  const texts = levels[level]
  const closed = place && countBelow(tree, level, place, false)
  const falling = place && countBelow(tree, level, place, true)
  const isZone = level === 'zones'
  const hasCode = level !== 'districts' && level !== 'areas'
  // The server has no call that moves a district or an area.
  const isFixed = Boolean(place) && !hasCode
  const parentCheck = (key: keyof Parents) => (id: unknown) =>
    !isFixed && neededParent[level] === key && required()(id, null)

  const form = useFields(
    placeForm(place, parents),
    {
      stateId: parentCheck('stateId'),
      cityId: parentCheck('cityId'),
      districtId: parentCheck('districtId'),
      name: allOf<string, PlaceForm>(required(), minLength(2, 'اكتب حرفين على الأقل')),
      ...(isZone && termChecks),
      // A fee can be changed to 0, but not taken back.
      ...(!isZone && { fee: place?.hasFee ? termChecks.fee : optional<PlaceForm>(number({ min: 0 })) }),
    },
    { draft: place ? undefined : keptWith<PlaceForm>(parents, personalDraft(`brintova.new-place.${level}`)) },
  )

  const { isActive, cityId, districtId } = form.values

  async function send(typed: PlaceForm, changes: Partial<PlaceForm>) {
    const edited = place && (await editPlace(adminLocationsRepository, level, place, changes))
    if (edited) showSavedPlace(level, edited.place)
    const left = edited ? edited.left : await addPlace(adminLocationsRepository, level, tree[level], typed)
    const city = left?.city ?? place
    if (level === 'cities' && city && changes.fee !== undefined) typedFee(city).keep(left ? { fee: left.fee } : {})
    // Said here, so that it also reaches somebody who has left meanwhile.
    if (left) showSnack(`${place ? 'حُفظت' : 'أُضيفت'} المدينة، لكن تعذر حفظ رسومها: ${left.reason}`, { tone: 'danger' })
    return left
  }

  return (
    <FormDialog
      title={place ? texts.edit : tabs[level].add}
      form={form}
      send={send}
      done={left => (left ? '' : saved)}
      lookIn={`قائمة ${tabs[level].label}`}
      dependents={
        place && <LostDelivery of={[tree, level, place, { isActive, ...(isZone && { cityId, districtId }) }]} />
      }
      answer={() => answer()}
      onDone={left => answer(left?.city)}
    >
      {parentKeys[level].map(key => {
        const isOptional = isZone && key === 'districtId'
        const parent = tree[parentLevels[key]].find(one => one.id === form.values[key])
        return (
          <AppDropdown
            key={key}
            label={isOptional ? 'المديرية اختياري' : parentLabels[key]}
            hint={isOptional ? 'كل المدينة' : undefined}
            help={parent?.isActive === false ? 'معطلة الآن، فلا يختار العملاء ما فيها.' : undefined}
            clearable={isOptional}
            choices={isOptional && form.values.cityId === null ? [] : choicesFor(tree, key, form.values)}
            {...form.field(key)}
            onChange={isFixed ? undefined : (id: number | null) => form.set(choosing(key, id))}
          />
        )
      })}
      <AppTextField label={texts.name} {...form.field('name')} />
      <AppTextField label="الاسم بالإنجليزية" {...form.field('nameEn')} />
      {hasCode && <AppTextField label="الكود اختياري" keyboard="reference" {...form.field('code')} />}
      {level === 'cities' && <AppTextField label="رسوم التوصيل الافتراضية" keyboard="decimal" {...form.field('fee')} />}
      {isZone && <DeliveryTerms form={form} feeLabel="رسوم التوصيل" />}
      <AppSwitchRow
        label={texts.active}
        help={isActive ? closed && `ما زال معطلاً: ${closed}` : place?.isActive && falling && switchedOffWith(falling)}
        {...form.toggle('isActive')}
      />
    </FormDialog>
  )
}

export function FeeSheet({ city, tree, answer }: { city: AdminPlace; tree: PlaceTree } & Asked<true>) {
  const form = useFields(placeForm(city), termChecks, { draft: typedFee(city) })
  const save = async (_: PlaceForm, changes: Partial<PlaceForm>) =>
    showSavedPlace('cities', await editCityFee(adminLocationsRepository, city, changes))
  return (
    <FormDialog
      title={`رسوم توصيل ${city.name}`}
      form={form}
      send={save}
      done={saved}
      lookIn="قائمة المدن"
      dependents={
        <LostDelivery of={[tree, 'cities', city, { isDeliveryAvailable: form.values.isDeliveryAvailable }]} />
      }
      answer={answer}
    >
      <AppFacts facts={[['المدينة', city.name]]} />
      <DeliveryTerms form={form} feeLabel="رسوم التوصيل بالريال اليمني" />
      <AppSwitchRow label="التوصيل متاح" {...form.toggle('isDeliveryAvailable')} />
    </FormDialog>
  )
}

const saved = 'تم تنفيذ العملية بنجاح'

function DeliveryTerms({ form, feeLabel }: { form: Fields<PlaceForm>; feeLabel: string }) {
  return (
    <>
      <AppTextField label={feeLabel} keyboard="decimal" {...form.field('fee')} />
      <div className="grid grid-cols-2 items-start gap-3">
        <AppTextField label="أقل مدة" help="بالأيام" keyboard="number" {...form.field('minDays')} />
        <AppTextField label="أقصى مدة" help="بالأيام" keyboard="number" {...form.field('maxDays')} />
      </div>
    </>
  )
}
