import type { DeliveryServiceAreaModel } from '@/data/locations/location-models'
import { deliveryServiceAreasQuery } from '@/data/locations/locations-queries'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppIconContainer } from '@/ui/cards/app-card-details'
import { AppTile } from '@/ui/cards/app-tile'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppEmptyState, AppLoadingState } from '@/ui/feedback/states'
import BlockIcon from '~icons/material-symbols/block'
import TruckIcon from '~icons/material-symbols/local-shipping-outline-rounded'

export function ServiceAreasSheet({ answer }: Asked<never>) {
  return (
    <AppDialog kind="sheet" title="مناطق التوصيل المتاحة" onDismiss={() => answer()}>
      <p className="mb-3 text-sm text-muted">تتغير الرسوم والمدة حسب المحافظة والمديرية والمنطقة.</p>
      <ServiceAreas onClose={() => answer()} />
    </AppDialog>
  )
}

function ServiceAreas({ onClose }: { onClose: () => void }) {
  const areas = usePageData(deliveryServiceAreasQuery())
  return (
    <PageState
      of={areas}
      errorTitle="تعذر تحميل مناطق التوصيل"
      loading={<AppLoadingState />}
      empty={
        <AppEmptyState
          icon={TruckIcon}
          title="لا توجد مناطق معلنة حاليًا"
          message="ستظهر المناطق هنا عند تفعيل قواعد التوصيل."
          actionLabel="إغلاق"
          onAction={onClose}
        />
      }
    >
      {list => (
        <div className="divide-y divide-line">
          {list.map(area => (
            <AppTile
              key={area.id}
              title={area.scopeLabel}
              text={timeOf(area)}
              leading={
                <AppIconContainer
                  icon={area.isServiceable ? TruckIcon : BlockIcon}
                  tone={area.isServiceable ? 'success' : 'error'}
                />
              }
              trailing={<bdi className="font-bold">{area.feeLabel}</bdi>}
            />
          ))}
        </div>
      )}
    </PageState>
  )
}

function timeOf({ estimatedMinMinutes: min, estimatedMaxMinutes: max, isServiceable }: DeliveryServiceAreaModel) {
  if (!isServiceable) return 'خارج نطاق الخدمة'
  return min !== null && max !== null ? `${min}–${max} دقيقة` : 'مدة التوصيل حسب توفر السائق'
}
