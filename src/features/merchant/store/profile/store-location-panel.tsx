import { toFetchIn } from '@/data/merchant/orders/open-orders'
import type { MerchantBranchManagementItem as Location } from '@/data/organizations/models/branch'
import { organizationManagementRepository as repository } from '@/data/organizations/organizations-repository'
import { OpenOrders } from '@/features/shared/dependents/open-orders'
import { pickMapLocation } from '@/shell/map/pick-map-location'
import { PageState } from '@/shell/page/page-state'
import type { PageData } from '@/shell/page/use-page-data'
import { useAction } from '@/shell/saving/use-action'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { AppPanel } from '@/ui/cards/app-panel'
import { confirm } from '@/ui/dialogs/confirm'
import { AppCardSkeletonList } from '@/ui/feedback/skeletons'
import { isolate } from '@/ui/text/isolate'

function Point({ latitude, longitude }: { latitude: number; longitude: number }) {
  return <bdi dir="ltr">{`${latitude.toFixed(6)}, ${longitude.toFixed(6)}`}</bdi>
}

export function StoreLocationPanel({ location }: { location: PageData<Location> }) {
  const stored = location.data
  const save = useAction(repository.updateMerchantStoreLocation.bind(repository), {
    lookIn: 'ملف المتجر',
    done: 'تم تحديث موقع المتجر للطلبات الجديدة',
  })

  async function editStoreLocation(held: Location) {
    const { latitude, longitude, addressLabel, cityId, districtId, areaId } = held
    const picked = await pickMapLocation({ latitude, longitude, address: addressLabel ?? undefined, area: 'merchant' })
    if (!picked) return
    const message = (
      <>
        سيُستخدم هذا الموقع للطلبات الجديدة فقط، أما الطلبات السابقة فتبقى على موقعها.
        <span className="mt-3 block font-bold">{isolate(picked.address)}</span>
        <Point {...picked} />
      </>
    )
    const dependents = (
      <OpenOrders
        among={toFetchIn({ ...held, publicId: null })}
        title="سيأتي عملاء إلى المتجر لاستلام طلباتهم"
        advice="أبلغهم بالعنوان الجديد."
      />
    )
    if (await confirm({ title: 'تحديث موقع المتجر الرئيسي', message, dependents, confirmLabel: 'حفظ الموقع' }))
      await save.run({ ...picked, addressLine1: picked.address, cityId, districtId, areaId }, held)
  }

  return (
    <AppPanel
      title="موقع المتجر الرئيسي"
      stack
      trailing={
        stored && (
          <AppButton
            small
            outlined
            label={save.busy ? 'جاري الحفظ...' : 'تعديل الموقع'}
            busy={save.busy}
            onPress={() => editStoreLocation(stored)}
          />
        )
      }
    >
      <PageState of={location} loading={<AppCardSkeletonList count={1} />} errorTitle="تعذر تحميل موقع المتجر الرئيسي">
        {({ addressLabel, branchName, cityName, latitude, longitude }) => (
          <>
            <p>{isolate(addressLabel || 'لا يوجد وصف عنوان محفوظ.')}</p>
            <div className="flex flex-wrap gap-2">
              <AppCardStatus label={branchName} />
              {cityName?.trim() && <AppCardStatus label={cityName} />}
              {latitude === null || longitude === null ? (
                <p className="text-sm text-warning">لم يتم تحديد موقع المتجر الرئيسي بعد.</p>
              ) : (
                <AppCardStatus label={<Point latitude={latitude} longitude={longitude} />} />
              )}
            </div>
            <p className="text-sm text-muted">
              تغيير الموقع يؤثر على الطلبات الجديدة فقط. الطلبات السابقة تحتفظ بنقطة انطلاقها الأصلية.
            </p>
          </>
        )}
      </PageState>
    </AppPanel>
  )
}
