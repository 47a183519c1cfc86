import { conditionLabel, priceLabels, serviceLabel } from '@/data/marketplace/listing-labels'
import { listingPath } from '@/data/marketplace/marketplace-paths'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardStatusList, type AppCardStatusProps } from '@/ui/cards/app-card-details'
import { isolate } from '@/ui/text/isolate'
import BestIcon from '~icons/material-symbols/auto-awesome-outline-rounded'
import InstallationIcon from '~icons/material-symbols/build-outline-rounded'
import StockIcon from '~icons/material-symbols/inventory-2-outline-rounded'
import DeliveryIcon from '~icons/material-symbols/local-shipping-outline-rounded'
import PriceIcon from '~icons/material-symbols/sell-outline'
import WarrantyIcon from '~icons/material-symbols/verified-user-outline-rounded'
import { AddToCartButton, type AddToCartProps } from './add-to-cart-button'
import type { Judgement } from './judge-offers'
import { inOneLine, totalMoney } from './offer-labels'

export function BestChoicePanel({ judgement, ...cart }: { judgement: Judgement } & AddToCartProps) {
  const { best, cheapest, longestWarranty, mostStock } = judgement
  const { listing, score } = best
  const badges: (AppCardStatusProps | false)[] = [
    best === cheapest && { icon: PriceIcon, label: 'أفضل سعر' },
    best === longestWarranty && { icon: WarrantyIcon, label: 'أفضل ضمان' },
    best === mostStock && { icon: StockIcon, label: 'أعلى توفر' },
    listing.supportsDelivery && { icon: DeliveryIcon, label: 'يدعم التوصيل' },
    listing.supportsInstallation && { icon: InstallationIcon, label: 'يدعم التركيب' },
  ]
  return (
    <AppCard edge="primary" label="أفضل اختيار مقترح" className="grid grid-cols-1 gap-3">
      <h2 className="flex items-center gap-2 font-bold text-primary-ink">
        <BestIcon aria-hidden className="size-6 shrink-0" />
        <span className="flex-1">أفضل اختيار مقترح</span>
        <bdi className="text-xl">{score}%</bdi>
      </h2>
      <div>
        <h3 className="text-lg leading-snug font-bold">{isolate(listing.title)}</h3>
        <p className="text-sm text-muted">
          {inOneLine(listing.providerName, listing.branchName, conditionLabel(listing), serviceLabel(listing))}
        </p>
      </div>
      <p className="font-bold">
        {listing.deliveryFeeKnown ? (
          <>
            الإجمالي المتوقع <bdi className="text-lg text-primary-ink">{totalMoney(best)}</bdi> شامل التوصيل
          </>
        ) : (
          <>
            سعر القطعة <bdi className="text-lg text-primary-ink">{priceLabels(listing).price}</bdi> • رسوم التوصيل تحدد
            بعد العنوان
          </>
        )}
      </p>
      <AppCardStatusList items={badges.filter(badge => badge !== false).map(one => ({ ...one, tone: 'primary' }))} />
      <p className="text-sm text-muted">تجمع النسبة بين السعر الإجمالي والضمان والتوفر والخدمات.</p>
      <div className="flex max-w-md flex-wrap gap-3 *:flex-[1_1_7rem]">
        <AppButton outlined label="عرض التفاصيل" href={listingPath(listing.id)} className="px-2!" />
        <AddToCartButton {...cart} tone="primary" />
      </div>
    </AppCard>
  )
}
