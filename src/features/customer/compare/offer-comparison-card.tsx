import {
  conditionLabel,
  priceLabels,
  providerTypeLabel,
  serviceLabel,
  warrantyLabel,
} from '@/data/marketplace/listing-labels'
import { listingPath } from '@/data/marketplace/marketplace-paths'
import { BrintovaSmartImage } from '@/shell/images/brintova-smart-image'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardStatusList, type AppCardStatusProps } from '@/ui/cards/app-card-details'
import { AppCommercePrice } from '@/ui/commerce/app-commerce-price'
import { AppProgressBar } from '@/ui/feedback/app-progress-bar'
import { isolate } from '@/ui/text/isolate'
import CarIcon from '~icons/material-symbols/car-repair-outline-rounded'
import CurrentIcon from '~icons/material-symbols/check-circle-rounded'
import StockIcon from '~icons/material-symbols/inventory-2-outline-rounded'
import PriceIcon from '~icons/material-symbols/sell-outline'
import WarrantyIcon from '~icons/material-symbols/verified-user-outline-rounded'
import { AddToCartButton, type AddToCartProps } from './add-to-cart-button'
import type { JudgedOffer, Judgement } from './judge-offers'
import { inOneLine, totalMoney } from './offer-labels'

interface OfferComparisonCardProps extends AddToCartProps {
  offer: JudgedOffer
  judgement: Judgement
}

export function OfferComparisonCard({ offer, judgement, ...cart }: OfferComparisonCardProps) {
  const { listing, isCurrent } = offer
  const { price, oldPrice } = priceLabels(listing)
  const href = listingPath(listing.id)
  return (
    <AppCard
      tone={isCurrent ? 'accent' : 'elevated'}
      selected={isCurrent || undefined}
      label={`عرض ${listing.title} من ${listing.providerName}`}
      href={href}
      className="flex flex-col gap-3"
    >
      <div className="flex gap-3">
        <div className="size-20.5 shrink-0 overflow-hidden rounded-field bg-sunken">
          <BrintovaSmartImage source={listing.imageUrl} icon={CarIcon} fit="contain" />
        </div>
        <div className="min-w-0 flex-1">
          <h3 className="flex items-start gap-1 leading-snug font-bold">
            <span className="min-w-0">{isolate(listing.title)}</span>
            {isCurrent && <CurrentIcon role="img" aria-label="العرض الحالي" className="size-5 shrink-0 text-success" />}
          </h3>
          <p className="text-sm text-muted">
            {inOneLine(listing.providerName, listing.branchName, providerTypeLabel(listing), listing.cityName)}
          </p>
        </div>
      </div>
      <div className="flex flex-wrap items-baseline justify-between gap-x-3">
        <AppCommercePrice size="large" amount={price} oldAmount={oldPrice} />
        <span className="text-sm text-muted">
          {listing.deliveryFeeKnown ? (
            <>
              الإجمالي <bdi className="font-bold text-ink">{totalMoney(offer)}</bdi>
            </>
          ) : (
            'التوصيل يُحسب لاحقًا'
          )}
        </span>
      </div>
      <ScoreBar score={offer.score} />
      <AppCardStatusList items={badgesOf(offer, judgement)} />
      <div className="mt-auto flex flex-wrap gap-3 *:flex-[1_1_7rem]">
        <AppButton outlined label="التفاصيل" href={href} className="px-2!" />
        <AddToCartButton {...cart} tone="soft" />
      </div>
    </AppCard>
  )
}

const ScoreBar = ({ score }: { score: number }) => (
  <div>
    <div className="mb-1 flex justify-between text-sm font-bold">
      <span>درجة الاختيار</span>
      <bdi>{score}%</bdi>
    </div>
    <AppProgressBar
      label="درجة الاختيار"
      value={score}
      className={score >= 75 ? 'h-2 text-success' : 'h-2 text-primary'}
    />
  </div>
)

function badgesOf(offer: JudgedOffer, { cheapest, longestWarranty, mostStock }: Judgement): AppCardStatusProps[] {
  const { listing } = offer
  const standsOut: (AppCardStatusProps | false)[] = [
    offer === cheapest && { icon: PriceIcon, label: 'الأرخص', tone: 'primary' },
    offer === longestWarranty && { icon: WarrantyIcon, label: 'أفضل ضمان', tone: 'primary' },
    offer === mostStock && { icon: StockIcon, label: 'أعلى مخزون', tone: 'primary' },
  ]
  const facts = [
    conditionLabel(listing),
    warrantyLabel(listing),
    serviceLabel(listing),
    listing.brandName,
    listing.oemNumber && `OEM: ${listing.oemNumber}`,
  ]
  return [...standsOut.filter(badge => badge !== false), ...facts.filter(Boolean).map(label => ({ label }))]
}
