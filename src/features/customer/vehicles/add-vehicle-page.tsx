import { useState } from 'react'
import type { JsonMap } from '@/core/read/read'
import { goBack } from '@/core/routes/go'
import { personalDraft } from '@/data/auth/personal-draft'
import { creationDraft } from '@/data/open-tries'
import { queryClient } from '@/data/query/query-client'
import type { VehicleInput } from '@/data/vehicles/vehicle-input'
import type { VehicleModel } from '@/data/vehicles/vehicle-models'
import { variantsQuery, vehicleQuery, vehiclesQuery } from '@/data/vehicles/vehicles-queries'
import { vehiclesRepository } from '@/data/vehicles/vehicles-repository'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { useAction } from '@/shell/saving/use-action'
import { usePageData } from '@/shell/page/use-page-data'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppIconContainer } from '@/ui/cards/app-card-details'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppSwitchRow } from '@/ui/fields/toggles'
import { SectionTitle } from '@/ui/layout/section-title'
import { Joined } from '@/ui/text/joined'
import CarIcon from '~icons/material-symbols/directions-car-outline-rounded'
import { type CarStep, chooseCar } from './form/car-sheet'
import { PickerField } from './form/picker-field'
import { VehicleDetailFields } from './form/vehicle-detail-fields'
import { emptyForm, errorsIn, formOf, inputOf, type VehicleForm } from './form/vehicle-form'

const listPage = '/customer/vehicles'

export function AddVehiclePage({ vehicleId }: { vehicleId: string | null }) {
  return (
    <AppScaffold title={vehicleId ? 'تعديل المركبة' : 'إضافة مركبة'} bottomNavigation={false}>
      <div className="mx-auto max-w-190">{vehicleId ? <SavedVehicle id={vehicleId} /> : <VehicleFields />}</div>
    </AppScaffold>
  )
}

function SavedVehicle({ id }: { id: string }) {
  const vehicle = usePageData(vehicleQuery(id))
  return (
    <PageState of={vehicle} errorTitle="تعذر تحميل بيانات المركبة">
      {saved => <VehicleFields key={saved.id} saved={saved} />}
    </PageState>
  )
}

function draftOf(saved?: VehicleModel) {
  const creation = saved ? undefined : creationDraft<VehicleForm, JsonMap>('brintova.vehicle.new')
  const kept = creation ?? personalDraft<Partial<VehicleForm>>(`brintova.vehicle.${saved?.id}`)
  return { ...creation, ...kept, isResumed: Object.keys(kept.read()).length > 0 }
}

function VehicleFields({ saved }: { saved?: VehicleModel }) {
  const [draft, setDraft] = useState(() => draftOf(saved))
  const [typed, setTyped] = useState(draft.read)
  const [checked, setChecked] = useState(false)
  const form = { ...(saved ? formOf(saved) : emptyForm), ...typed }
  const errors: Partial<ReturnType<typeof errorsIn>> = checked ? errorsIn(form) : {}
  const { make, model, year, variant } = form
  // Loaded ahead: it tells what the saved variant had filled in, and opens the list without a wait.
  usePageData({ ...variantsQuery(model?.id ?? 0, year ?? 0), enabled: Boolean(model && year) })

  const keep = (next: Partial<VehicleForm>) => {
    draft.keep(next)
    setTyped(next)
  }
  const change = (changes: Partial<VehicleForm>) => keep({ ...form, ...changes })
  const choose = (start: CarStep) => chooseCar({ form, start, onChange: keep })

  const save = useAction(
    async (input: VehicleInput) => {
      await vehiclesRepository.saveVehicle(input, draft.tries)
      draft.keep({})
      // The list without this car would look as if nothing had been saved.
      queryClient.removeQueries({ queryKey: vehiclesQuery().queryKey })
    },
    { done: saved ? 'تم تحديث المركبة' : 'تم حفظ المركبة', onDone: () => goBack(listPage) },
  )
  const submit = () => {
    const input = inputOf(form, saved)
    if (input && !Object.values(errorsIn(form)).some(Boolean)) return save.run(input)
    setChecked(true)
    showFirstError()
  }

  return (
    <div className="grid gap-4">
      <AppCard tone="success" className="flex items-center gap-3">
        <AppIconContainer icon={CarIcon} tone="success" />
        <p className="min-w-0 flex-1">
          {saved
            ? 'حدّث بيانات مركبتك ليبقى البحث عن القطع أدق.'
            : 'أضف بيانات مركبتك لتظهر لك القطع الأكثر توافقًا معها.'}
        </p>
      </AppCard>
      {draft.isResumed && (
        <AppNotice
          tone={draft.mayBeSaved ? 'warning' : undefined}
          actionLabel="البدء من جديد"
          onAction={() => {
            keep({})
            setDraft(draftOf(saved))
          }}
        >
          {draft.mayBeSaved
            ? 'ربما حُفظت هذه المركبة في محاولتك السابقة، والحفظ الآن يعدّلها ولا يكررها. لإضافة مركبة أخرى ابدأ من جديد.'
            : 'هذا ما كتبته من قبل ولم تحفظه بعد.'}
        </AppNotice>
      )}

      <SectionTitle title="البيانات الأساسية" />
      <div className="grid gap-4 sm:grid-cols-2">
        <PickerField
          label="شركة المركبة *"
          value={make?.name}
          hint="اختر شركة المركبة"
          error={errors.make}
          onPress={() => choose('make')}
        />
        <PickerField
          label="الموديل *"
          value={model?.name}
          hint="اختر الموديل"
          error={errors.model}
          onPress={make ? () => choose('model') : undefined}
        />
        <PickerField
          label="سنة الصنع *"
          value={year}
          hint={model ? 'اختر سنة الصنع' : 'اختر الموديل أولاً'}
          error={errors.year}
          onPress={model ? () => choose('year') : undefined}
        />
        <PickerField
          label="الفئة / المحرك"
          value={variant && <Joined parts={variant.label.split(' • ')} />}
          hint={year ? 'اختيار الفئة يحسن دقة التوافق' : 'اختر سنة الصنع أولاً'}
          onPress={model && year ? () => choose('variant') : undefined}
        />
      </div>

      <VehicleDetailFields form={form} errors={errors} onChange={change} />
      <AppCard padding="px-4 py-1">
        <AppSwitchRow
          label="تعيين كافتراضية"
          help="تستخدم هذه المركبة تلقائيًا في البحث والتوافق"
          checked={form.isDefault}
          onChange={isDefault => change({ isDefault })}
        />
      </AppCard>
      <div className="flex flex-wrap gap-2 max-sm:*:grow">
        <AppButton label={saved ? 'حفظ التعديلات' : 'حفظ المركبة'} busy={save.busy} onPress={submit} />
        <AppButton outlined label="رجوع" onPress={() => goBack(listPage)} />
      </div>
    </div>
  )
}

/** The field may lie in a section that is closed. */
function showFirstError() {
  requestAnimationFrame(() => {
    const field = document.querySelector<HTMLElement>('[aria-invalid="true"]')
    field?.closest('details')?.setAttribute('open', '')
    field?.focus()
  })
}
