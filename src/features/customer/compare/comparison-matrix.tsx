import { customerAvailabilityLabel, priceLabels, serviceLabel, warrantyLabel } from '@/data/marketplace/listing-labels'
import { AppTable } from '@/ui/lists/app-table'
import type { Judgement } from './judge-offers'
import { totalMoney, withoutDelivery } from './offer-labels'

/** The first four side by side, with what is best of each kind marked. */
export function ComparisonMatrix({ judgement }: { judgement: Judgement }) {
  const { offers, cheapest, longestWarranty, mostStock } = judgement
  return (
    <AppTable
      label="مقارنة سريعة"
      rows={offers.slice(0, 4)}
      keyOf={({ listing }) => listing.id}
      columns={[
        { title: 'العرض', cell: ({ listing }) => listing.providerName },
        { title: 'الفرع', cell: ({ listing }) => listing.branchName || 'الفرع الرئيسي' },
        { title: 'سعر القطعة', cell: ({ listing }) => priceLabels(listing).price },
        {
          title: 'الإجمالي',
          cell: offer => <CellValue text={totalMoney(offer)} best={offer === cheapest} />,
          note: withoutDelivery,
        },
        {
          title: 'الضمان',
          cell: offer => <CellValue text={warrantyLabel(offer.listing)} best={offer === longestWarranty} />,
        },
        { title: 'الخدمة', cell: ({ listing }) => serviceLabel(listing) },
        {
          title: 'التوفر',
          cell: offer => <CellValue text={customerAvailabilityLabel(offer.listing)} best={offer === mostStock} />,
        },
      ]}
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
