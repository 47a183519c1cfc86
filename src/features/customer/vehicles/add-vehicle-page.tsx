import { goBack } from '@/core/routes/go'
import { personalDraft } from '@/data/auth/personal-draft'
import { queryClient } from '@/data/query/query-client'
import type { VehicleModel } from '@/data/vehicles/vehicle-models'
import { variantsQuery, vehicleQuery, vehiclesQuery } from '@/data/vehicles/vehicles-queries'
import { vehiclesRepository } from '@/data/vehicles/vehicles-repository'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { SaveForm, useSave } from '@/shell/saving/use-save'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppIconContainer } from '@/ui/cards/app-card-details'
import { AppSwitchRow } from '@/ui/fields/toggles'
import { useFields } from '@/ui/fields/use-fields'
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

function VehicleFields({ saved }: { saved?: VehicleModel }) {
  const fields = useFields<VehicleForm>(
    saved ? formOf(saved) : emptyForm,
    {
      make: (_, all) => errorsIn(all).make,
      model: (_, all) => errorsIn(all).model,
      year: (_, all) => errorsIn(all).year,
      vin: (_, all) => errorsIn(all).vin,
      odometer: (_, all) => errorsIn(all).odometer,
    },
    { draft: personalDraft(`brintova.vehicle.${saved?.id ?? 'new'}`) },
  )
  const { values: form, set } = fields
  const errorOf = (name: keyof ReturnType<typeof errorsIn>) => fields.field(name).error
  const { make, model, year, variant } = form
  // Loaded ahead: it tells what the saved variant had filled in, and opens the list without a wait.
  usePageData({ ...variantsQuery(model?.id ?? 0, year ?? 0), enabled: Boolean(model && year) })

  const choose = (start: CarStep) => chooseCar({ form, start, onChange: set })

  const save = useSave(
    fields,
    async (values, changes) => {
      const input = inputOf(values, saved?.id, changes)
      if (input) await vehiclesRepository.saveVehicle(input)
      // The list without this car would look as if nothing had been saved.
      queryClient.removeQueries({ queryKey: vehiclesQuery().queryKey })
    },
    {
      refusal: isFilled => !isFilled && showFirstError(),
      done: saved ? 'تم تحديث المركبة' : 'تم حفظ المركبة',
      lookIn: 'قائمة مركباتك',
      onDone: () => goBack(listPage),
    },
  )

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
      <SaveForm of={save}>
        <SectionTitle title="البيانات الأساسية" />
        <div className="grid gap-4 sm:grid-cols-2">
          <PickerField
            label="شركة المركبة *"
            value={make?.name}
            hint="اختر شركة المركبة"
            error={errorOf('make')}
            onPress={() => choose('make')}
          />
          <PickerField
            label="الموديل *"
            value={model?.name}
            hint="اختر الموديل"
            error={errorOf('model')}
            onPress={make ? () => choose('model') : undefined}
          />
          <PickerField
            label="سنة الصنع *"
            value={year}
            hint={model ? 'اختر سنة الصنع' : 'اختر الموديل أولاً'}
            error={errorOf('year')}
            onPress={model ? () => choose('year') : undefined}
          />
          <PickerField
            label="الفئة / المحرك"
            value={variant && <Joined parts={variant.label.split(' • ')} />}
            hint={year ? 'اختيار الفئة يحسن دقة التوافق' : 'اختر سنة الصنع أولاً'}
            onPress={model && year ? () => choose('variant') : undefined}
          />
        </div>

        <VehicleDetailFields
          form={form}
          errors={{ vin: errorOf('vin'), odometer: errorOf('odometer') }}
          onChange={set}
        />
        <AppCard padding="px-4 py-1">
          <AppSwitchRow
            label="تعيين كافتراضية"
            help="تستخدم هذه المركبة تلقائيًا في البحث والتوافق"
            {...fields.toggle('isDefault')}
          />
        </AppCard>
      </SaveForm>
      <div className="flex flex-wrap gap-2 max-sm:*:grow">
        <AppButton label={saved ? 'حفظ التعديلات' : 'حفظ المركبة'} busy={save.busy} onPress={save.submit} />
        <AppButton outlined label="رجوع" onPress={() => goBack(listPage)} />
      </div>
    </div>
  )
}

/** It may lie in a section that is closed. */
function showFirstError() {
  requestAnimationFrame(() => {
    const field = document.querySelector<HTMLElement>('[aria-invalid="true"]')
    field?.closest('details')?.setAttribute('open', '')
    field?.focus()
  })
  return null
}
