import { addressOf } from '@/core/routes/address'
import { totalChildrenListings } from '@/data/marketplace/catalog-category'
import { customerHomeQuery } from '@/data/marketplace/home-queries'
import { carLabel, readMarketCar } from '@/data/marketplace/market-context'
import { categoryPath } from '@/data/marketplace/marketplace-paths'
import { localVehicleId, type VehicleModel } from '@/data/vehicles/vehicle-models'
import { selectedVehicleQuery } from '@/data/vehicles/vehicles-queries'
import { CardColumns } from '@/features/shared/maintenance/order-cards'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppButton } from '@/ui/buttons/app-button'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppWorkshopCard } from '@/ui/commerce/app-provider-card'
import { StaleNotice } from '@/ui/feedback/stale-notice'
import { AppEmptyState, AppLoadingState } from '@/ui/feedback/states'
import { AppChip } from '@/ui/fields/toggles'
import BuildIcon from '~icons/material-symbols/build-outline-rounded'
import CalendarIcon from '~icons/material-symbols/calendar-month-outline-rounded'
import RepairIcon from '~icons/material-symbols/car-repair-outline-rounded'
import CarIcon from '~icons/material-symbols/directions-car-rounded'
import HistoryIcon from '~icons/material-symbols/history-rounded'
import SearchIcon from '~icons/material-symbols/search-rounded'
import VerifiedIcon from '~icons/material-symbols/verified-outline-rounded'

export function CustomerMaintenancePage() {
  const selected = usePageData(selectedVehicleQuery())
  return (
    <AppScaffold title="صيانة سيارتي" onRefresh={selected.reload}>
      <PageState of={selected} errorTitle="تعذر تحميل بيانات السيارة">
        {vehicle =>
          vehicle ? (
            <ForVehicle vehicle={vehicle} />
          ) : (
            <AppEmptyState
              icon={CarIcon}
              title="اختر سيارتك أولًا"
              message="اختيار السيارة يساعد برنتوفا في فلترة القطع والخدمات المناسبة."
              actionLabel="اختيار السيارة"
              actionHref="/vehicles"
            />
          )
        }
      </PageState>
    </AppScaffold>
  )
}

function ForVehicle({ vehicle }: { vehicle: VehicleModel }) {
  const label = carLabel({ ...readMarketCar(vehicle), variantName: '' }) || 'السيارة المختارة'
  const isSaved = vehicle.id && vehicle.id !== localVehicleId
  return (
    <div className="grid grid-cols-1 gap-3">
      <AppCommerceHero
        icon={BuildIcon}
        title={label}
        subtitle="اختر من القطع والخدمات أدناه ما تحتاجه سيارتك."
        secondaryLabel="تغيير السيارة"
        secondaryHref="/vehicles"
      />
      <CardColumns>
        <AppWorkshopCard
          name="خدمات الورش"
          subtitle={`احجز خدمة أو تابع صيانة السيارة ${label} من مكان واحد.`}
          status={{ label: 'حجز ومتابعة', icon: VerifiedIcon, tone: 'success' }}
          meta={[
            { icon: BuildIcon, text: 'ورش معتمدة' },
            { icon: CalendarIcon, text: 'مواعيد مباشرة' },
          ]}
          actions={
            <div className="grid w-full grid-cols-2 gap-2 max-sm:*:px-2">
              <AppButton label="حجز ورشة" href="/customer/workshop-booking" />
              <AppButton outlined icon={CalendarIcon} label="حجوزاتي" href="/customer/workshop-appointments" />
              <AppButton outlined icon={RepairIcon} label="أوامر الصيانة" href="/customer/maintenance-orders" />
              <AppButton
                outlined
                icon={HistoryIcon}
                label="سجل السيارة"
                href={
                  isSaved
                    ? addressOf('/customer/vehicles/:vehicleId/maintenance-history', { vehicleId: vehicle.id })
                    : undefined
                }
              />
            </div>
          }
        />
        <LiveMaintenanceCategories />
      </CardColumns>
    </div>
  )
}

function LiveMaintenanceCategories() {
  const home = usePageData(customerHomeQuery())
  const categories = (home.data?.categories ?? []).filter(one => totalChildrenListings(one) > 0).slice(0, 6)
  return (
    <AppPanel
      stack
      icon={BuildIcon}
      title="قطع وخيارات صيانة متاحة"
      trailing={<AppButton small tone="ghost" label="كل القطع" href="/marketplace/search" />}
    >
      {home.loading ? (
        <AppLoadingState />
      ) : categories.length ? (
        <div className="flex flex-wrap gap-2">
          {categories.map(category => (
            <AppChip key={category.id} icon={SearchIcon} label={category.name} href={categoryPath(category)} />
          ))}
        </div>
      ) : (
        home.data && <p className="text-muted">لا توجد تصنيفات الآن. يمكنك البحث عن القطعة.</p>
      )}
      {(home.error || home.data?.isOffline) && (
        <StaleNotice message="تعذر تحديث الأقسام" onRetry={home.reload} retrying={home.reloading} />
      )}
    </AppPanel>
  )
}
