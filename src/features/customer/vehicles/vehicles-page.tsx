import { counted } from '@/core/format/counted'
import { addressOf } from '@/core/routes/address'
import { go } from '@/core/routes/go'
import { localStorageService } from '@/core/storage/local-storage-service'
import { canCancel } from '@/data/maintenance/appointments/appointment'
import { myAppointmentsQuery } from '@/data/maintenance/appointments/appointments-queries'
import { queryClient } from '@/data/query/query-client'
import { defaultVehicle, type VehicleModel } from '@/data/vehicles/vehicle-models'
import { selectedVehicleQuery, vehiclesQuery } from '@/data/vehicles/vehicles-queries'
import { vehiclesRepository } from '@/data/vehicles/vehicles-repository'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { DependentsNotice } from '@/shell/page/dependents-notice'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { useAction } from '@/shell/saving/use-action'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { confirm } from '@/ui/dialogs/confirm'
import { AppCardSkeletonList } from '@/ui/feedback/skeletons'
import { AppEmptyState } from '@/ui/feedback/states'
import CarIcon from '~icons/material-symbols/directions-car-outline-rounded'
import { showOdometer } from './odometer-sheet'
import { VehicleCard, type VehicleTask } from './vehicle-card'

const openMarket = () => go('/marketplace')

/** A workshop would keep its hour for a car that has been sold. */
function BookingsOf({ vehicleId }: { vehicleId: string }) {
  const bookings = usePageData(myAppointmentsQuery(''))
  return (
    <DependentsNotice of={bookings} what="حجوزاتها">
      {mine => {
        const { length } = mine.filter(one => canCancel(one) && one.vehicle.id === vehicleId)
        return length > 0 && `لا يلغي ذلك حجوزاتها في الورشة (${length}). ألغها من «حجوزاتي» إن بعت السيارة.`
      }}
    </DependentsNotice>
  )
}

export function VehiclesPage() {
  const vehicles = usePageData(vehiclesQuery())
  const chosen = usePageData(selectedVehicleQuery())

  const choose = useAction(
    (_id: string, vehicle: VehicleModel, _leave: boolean) => vehiclesRepository.setDefault(vehicle),
    { done: 'تم تعيين المركبة الافتراضية', onDone: (_, _id, _vehicle, leave) => leave && openMarket() },
  )
  const remove = useAction((id: string) => vehiclesRepository.deleteVehicle(id), {
    onDone: (_, gone) =>
      queryClient.setQueryData(vehiclesQuery().queryKey, cars => cars?.filter(({ id }) => id !== gone)),
  })
  const isBusy = choose.busy || remove.busy

  const tasks: Record<VehicleTask, (vehicle: VehicleModel) => unknown> = {
    default: vehicle => choose.run(vehicle.id, vehicle, false),
    odometer: showOdometer,
    edit: ({ id }) => go(addressOf('/vehicles/:id/edit', { id })),
    delete: async ({ id, makeName, modelName }) => {
      const message = `هل تريد حذف ${makeName} ${modelName}؟`
      const dependents = <BookingsOf vehicleId={id} />
      if (await confirm({ title: 'حذف المركبة', message, dependents, confirmLabel: 'حذف', danger: true }))
        remove.run(id)
    },
  }
  const finish = async () => {
    await localStorageService.setSetupComplete()
    openMarket()
  }

  return (
    <AppScaffold title="مركباتي" onRefresh={vehicles.reload} refreshLabel="تحديث">
      <div className="grid gap-4">
        <AppCommerceHero
          icon={CarIcon}
          title="مركباتك المحفوظة"
          subtitle={summaryOf(vehicles.data)}
          actionLabel="إضافة مركبة"
          actionHref="/vehicles/add"
        />
        <PageState
          of={vehicles}
          errorTitle="تعذر تحميل المركبات"
          loading={<AppCardSkeletonList count={4} />}
          empty={
            <AppEmptyState
              icon={CarIcon}
              title="لا توجد مركبات محفوظة"
              message="أضف مركبتك الأولى ليتم تحسين نتائج القطع والبحث حسب التوافق."
              actionLabel="إضافة مركبة الآن"
              actionHref="/vehicles/add"
            />
          }
        >
          {cars => (
            <div className="grid gap-4 md:grid-cols-2">
              {cars.map(vehicle => (
                <VehicleCard
                  key={vehicle.id}
                  vehicle={vehicle}
                  chosen={vehicle.id === chosen.data?.id}
                  busy={choose.busyWith(vehicle.id) || remove.busyWith(vehicle.id)}
                  onPress={() => !isBusy && choose.run(vehicle.id, vehicle, true)}
                  onTask={task => !isBusy && tasks[task](vehicle)}
                />
              ))}
            </div>
          )}
        </PageState>
        <div className="flex flex-wrap gap-2 max-sm:*:grow">
          {vehicles.data?.length !== 0 && <AppButton outlined label="التصفح بدون تغيير المركبة" href="/marketplace" />}
          <AppButton outlined label="متابعة إلى السوق" onPress={finish} />
        </div>
      </div>
    </AppScaffold>
  )
}

/** Says nothing of cars before they are known, but keeps the line's place. */
function summaryOf(vehicles: VehicleModel[] | undefined) {
  const first = defaultVehicle(vehicles)
  if (!vehicles) return '\u00a0'
  if (!first) return 'أضف مركبة لعرض القطع المناسبة لها.'
  return `لديك ${counted(vehicles.length, 'مركبة', 'مركبات')} • الافتراضية: ${first.makeName} ${first.modelName}`
}
