import { counted } from '@/core/format/counted'
import { formatMoney } from '@/core/format/number'
import { compatibilityLabel, type ListingCompatibilityStatus } from '@/data/marketplace/listing/fitment'
import { type ListingDetail, preparationLabel } from '@/data/marketplace/listing/listing-detail'
import { warrantyLabel } from '@/data/marketplace/listing-labels'
import { carLabel, readMarketCar } from '@/data/marketplace/market-context'
import type { VehicleModel } from '@/data/vehicles/vehicle-models'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCard, type AppCardTone } from '@/ui/cards/app-card'
import { type AppCardStatusTone, AppIconContainer } from '@/ui/cards/app-card-details'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppAmountRow } from '@/ui/commerce/app-amount-row'
import { AppCommerceTrustStrip } from '@/ui/commerce/app-commerce-trust-strip'
import { AppStepper } from '@/ui/fields/app-stepper'
import type { Icon } from '@/ui/icon'
import { isolate } from '@/ui/text/isolate'
import ReturnIcon from '~icons/material-symbols/assignment-return-outline-rounded'
import MismatchIcon from '~icons/material-symbols/cancel-outline-rounded'
import MatchIcon from '~icons/material-symbols/check-circle-outline-rounded'
import CarIcon from '~icons/material-symbols/directions-car-outline-rounded'
import UnknownIcon from '~icons/material-symbols/help-outline-rounded'
import DeliveryIcon from '~icons/material-symbols/local-shipping-outline-rounded'
import VerifyIcon from '~icons/material-symbols/rule-rounded'
import WarrantyIcon from '~icons/material-symbols/shield-outline-rounded'
import StoreIcon from '~icons/material-symbols/storefront-outline-rounded'
import SwapIcon from '~icons/material-symbols/swap-horiz-rounded'
import VerifiedIcon from '~icons/material-symbols/verified-outline-rounded'
import type { Fitment } from '../use-fitment'

interface BuyingSectionsProps {
  detail: ListingDetail
  vehicle: VehicleModel | null
  fitment: Fitment
  isCustomer: boolean
  quantity: number
  limits: { min: number; max: number }
  /** Undefined for people who cannot buy. */
  onQuantity: ((quantity: number) => void) | undefined
}

/** What decides whether to buy: whether it fits, how many, what it costs, and whom from. */
export function BuyingSections(props: BuyingSectionsProps) {
  const { detail, vehicle, fitment, isCustomer, quantity, limits, onQuantity } = props
  const { availableQuantity } = detail.summary
  return (
    <>
      <VehicleFit vehicle={vehicle} fitment={fitment} isCustomer={isCustomer} />
      {onQuantity && (
        <AppCard className="flex flex-wrap items-center gap-x-3 gap-y-2">
          <div className="min-w-40 flex-1">
            <h2 className="font-bold">الكمية المطلوبة</h2>
            <p className="text-sm text-muted">
              {availableQuantity > 0
                ? `المتاح حاليًا: ${counted(availableQuantity, 'قطعة', 'قطع')}. لا يمكنك طلب كمية أكبر من المتوفر.`
                : 'هذا العرض نافد حاليًا.'}
            </p>
          </div>
          <div className="ms-auto">
            <AppStepper label="الكمية" value={quantity} {...limits} onChange={onQuantity} />
          </div>
        </AppCard>
      )}
      <CostSummary detail={detail} quantity={quantity} />
      <TrustStrip detail={detail} />
      <CompatibleCars detail={detail} />
    </>
  )
}

function TrustStrip({ detail }: { detail: ListingDetail }) {
  const { summary, policy, deliveryInfo } = detail
  const days = policy.returnWindowDays
  const returns = days > 0 ? `قابل للإرجاع خلال ${counted(days, 'يوم', 'أيام')}` : 'قابل للإرجاع حسب سياسة المزود'
  return (
    <AppCommerceTrustStrip
      items={[
        {
          icon: summary.providerVerified ? VerifiedIcon : StoreIcon,
          title: summary.providerVerified ? 'مزود موثق' : 'بيانات المزود واضحة',
          caption: summary.providerName,
          tone: summary.providerVerified ? 'success' : 'primary',
        },
        { icon: WarrantyIcon, title: 'الضمان', caption: warrantyLabel(summary), tone: 'info' },
        {
          icon: DeliveryIcon,
          title: summary.supportsDelivery ? 'التوصيل متاح' : 'الاستلام حسب المزود',
          caption: preparationLabel(deliveryInfo),
        },
        policy.returnable
          ? { icon: ReturnIcon, title: 'إرجاع متاح', caption: returns, tone: 'success' }
          : { icon: ReturnIcon, title: 'سياسة مزود', caption: 'راجع السياسة قبل تأكيد الطلب', tone: 'warning' },
      ]}
    />
  )
}

function CostSummary({ detail: { costSummary }, quantity }: { detail: ListingDetail; quantity: number }) {
  const { itemSubtotal, deliveryFee, deliveryFeeKnown, currency, notice } = costSummary
  const items = itemSubtotal * quantity
  const total = items + (deliveryFeeKnown ? deliveryFee : 0)
  return (
    <AppPanel title="ملخص التكلفة">
      <AppAmountRow label={`القطع × ${quantity}`} amount={formatMoney(items, currency)} />
      <AppAmountRow
        label="التوصيل"
        amount={deliveryFeeKnown ? formatMoney(deliveryFee, currency) : 'يُحسب بعد اختيار العنوان'}
      />
      <AppAmountRow total label="الإجمالي المتوقع" amount={formatMoney(total, currency)} />
      {notice && <p className="mt-1 text-sm text-muted">{notice}</p>}
    </AppPanel>
  )
}

const looks: Record<ListingCompatibilityStatus, { card: AppCardTone; tone: AppCardStatusTone; icon: Icon }> = {
  compatible: { card: 'success', tone: 'success', icon: MatchIcon },
  notCompatible: { card: 'danger', tone: 'error', icon: MismatchIcon },
  needsVerification: { card: 'warning', tone: 'warning', icon: VerifyIcon },
  insufficientInformation: { card: 'standard', tone: 'neutral', icon: UnknownIcon },
}

type VehicleFitProps = Pick<BuyingSectionsProps, 'vehicle' | 'fitment' | 'isCustomer'>

function VehicleFit({ vehicle, fitment, isCustomer }: VehicleFitProps) {
  const { verdict, checkFailed } = fitment
  const { card, tone, icon } = looks[verdict.status]
  const car = vehicle ? carLabel(readMarketCar(vehicle)) || 'السيارة المختارة' : 'لم يتم اختيار سيارة'
  return (
    <AppCard tone={card} label="التوافق مع سيارتك" className="grid gap-2">
      <div className="flex flex-wrap items-center gap-x-3">
        <AppIconContainer icon={icon} tone={tone} size="size-12" />
        <div className="min-w-0 flex-[1_1_7rem]">
          <h2 className="font-bold">{verdict.title}</h2>
          <p className="text-sm text-muted">{isolate(car)}</p>
        </div>
        {isCustomer && <AppButton small tone="ghost" icon={SwapIcon} label="تغيير" href="/customer/vehicles" />}
      </div>
      <p>{verdict.message}</p>
      {checkFailed && (
        <p className="text-sm font-bold text-warning">
          تعذر التحقق الآن، فهذه النتيجة من بيانات العرض وحدها. تأكد من البائع قبل الطلب.
        </p>
      )}
      {verdict.requiresSellerConfirmation && verdict.canOrder && (
        <p className="text-sm font-bold text-warning">
          يمكنك متابعة الطلب، لكن يجب تأكيد الفئة أو المحرك مع البائع قبل التنفيذ.
        </p>
      )}
    </AppCard>
  )
}

function CompatibleCars({ detail }: { detail: ListingDetail }) {
  if (!detail.compatibilities.length) return null
  return (
    <AppPanel title="السيارات المتوافقة">
      <ul className="mt-2 flex flex-wrap gap-2">
        {[...new Set(detail.compatibilities.slice(0, 8).map(compatibilityLabel))].map(label => (
          <li key={label} className="flex min-w-0 items-center gap-1.5 rounded-field bg-sunken px-3 py-1.5 text-sm">
            <CarIcon aria-hidden className="size-4 shrink-0" />
            <span className="min-w-0">{isolate(label)}</span>
          </li>
        ))}
      </ul>
    </AppPanel>
  )
}
