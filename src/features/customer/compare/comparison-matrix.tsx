import { customerAvailabilityLabel, priceLabels, serviceLabel, warrantyLabel } from '@/data/marketplace/listing-labels'
import { AppTable } from '@/ui/layout/app-table'
import type { Judgement } from './judge-offers'
import { totalMoney, withoutDelivery } from './offer-labels'

/** The first four side by side, with what is best of each kind marked. */
export function ComparisonMatrix({ judgement }: { judgement: Judgement }) {
  const { offers, cheapest, longestWarranty, mostStock } = judgement
  return (
    <AppTable
      label="مقارنة سريعة"
      columns={['العرض', 'الفرع', 'سعر القطعة', 'الإجمالي', 'الضمان', 'الخدمة', 'التوفر']}
      rows={offers.slice(0, 4).map(offer => {
        const { listing } = offer
        return [
          listing.providerName,
          listing.branchName || 'الفرع الرئيسي',
          <CellValue key="price" text={priceLabels(listing).price} />,
          <div key="total">
            <CellValue text={totalMoney(offer)} best={offer === cheapest} />
            <div className="text-xs text-muted">{withoutDelivery(offer)}</div>
          </div>,
          <CellValue key="warranty" text={warrantyLabel(listing)} best={offer === longestWarranty} />,
          serviceLabel(listing),
          <CellValue key="stock" text={customerAvailabilityLabel(listing)} best={offer === mostStock} />,
        ]
      })}
    />
  )
}

const CellValue = ({ text, best }: { text: string; best?: boolean }) => (
  <bdi
    className={
      best
        ? 'inline-block rounded-lg bg-primary-soft px-2 font-bold whitespace-nowrap text-primary-ink'
        : 'whitespace-nowrap'
    }
  >
    {text}
  </bdi>
)
