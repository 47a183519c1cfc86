import { counted } from '@/core/format/counted'
import { cartRepository } from '@/data/cart/cart-repository'
import { warrantyLabel } from '@/data/marketplace/listing-labels'
import type { ListingSummary } from '@/data/marketplace/listing-summary'
import { offersQuery } from '@/data/marketplace/search/catalog-queries'
import { copyText } from '@/platform/clipboard'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { useAction } from '@/shell/saving/use-action'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppCommerceTrustStrip } from '@/ui/commerce/app-commerce-trust-strip'
import { AppCardSkeletonList } from '@/ui/feedback/skeletons'
import { showSnack } from '@/ui/feedback/snack'
import { AppEmptyState } from '@/ui/feedback/states'
import { SectionTitle } from '@/ui/layout/section-title'
import BestIcon from '~icons/material-symbols/auto-awesome-outline-rounded'
import CompareIcon from '~icons/material-symbols/compare-arrows-rounded'
import PriceIcon from '~icons/material-symbols/sell-outline'
import WarrantyIcon from '~icons/material-symbols/verified-user-outline-rounded'
import { BestChoicePanel } from './best-choice-panel'
import { ComparisonMatrix } from './comparison-matrix'
import { type Judgement, judgeOffers } from './judge-offers'
import { OfferComparisonCard } from './offer-comparison-card'
import { totalMoney, withoutDelivery } from './offer-labels'

export function CompareOffersPage({ searchText, listingId }: { searchText: string; listingId: string | null }) {
  const offers = usePageData({
    ...offersQuery({ listingId: listingId ?? '', q: searchText }),
    // Whoever looks at one offer and comes back finds the others at once, while they load anew.
    staleTime: 0,
    gcTime: 300_000,
  })
  return (
    <AppScaffold title="مقارنة العروض" onRefresh={offers.reload}>
      <PageState
        of={offers}
        errorTitle="تعذر تحميل العروض"
        loading={<AppCardSkeletonList count={5} pictures />}
        empty={
          <AppEmptyState
            icon={CompareIcon}
            title="لا توجد عروض مشابهة"
            message="لم نجد عروضًا أخرى للمقارنة. جرّب البحث باسم أبسط للقطعة أو رقمها."
            actionLabel="فتح البحث"
            actionHref="/marketplace/search"
          />
        }
      >
        {list => <Comparison searchText={searchText} judgement={judgeOffers(list, listingId)} />}
      </PageState>
    </AppScaffold>
  )
}

function Comparison({ searchText, judgement }: { searchText: string; judgement: Judgement }) {
  const { offers, best } = judgement
  const add = useAction(
    (_id: string, { id, minOrderQuantity }: ListingSummary) => cartRepository.addItem(id, minOrderQuantity),
    {
      done: (_, _id, { title }) => `تمت إضافة ${title} للسلة`,
      failed: 'تعذر الإضافة للسلة: ',
      lookIn: 'السلة',
    },
  )
  const cart = ({ listing }: Judgement['best']) => ({
    busy: add.busyWith(listing.id),
    onAdd: listing.availableQuantity > 0 ? () => add.run(listing.id, listing) : undefined,
  })
  return (
    <div className="grid grid-cols-1 gap-5">
      <Header searchText={searchText} judgement={judgement} />
      <BestChoicePanel judgement={judgement} {...cart(best)} />
      <section className="grid grid-cols-1 gap-2">
        <SectionTitle title="مقارنة سريعة" />
        <ComparisonMatrix judgement={judgement} />
      </section>
      <section className="grid grid-cols-1 gap-2">
        <SectionTitle title="كل العروض" />
        <div className="grid grid-cols-1 gap-4 lg:grid-cols-2">
          {offers.map(offer => (
            <OfferComparisonCard key={offer.listing.id} offer={offer} judgement={judgement} {...cart(offer)} />
          ))}
        </div>
      </section>
    </div>
  )
}

function Header({ searchText, judgement }: { searchText: string; judgement: Judgement }) {
  const { offers, best, cheapest, longestWarranty } = judgement
  const copy = async () => {
    if (await copyText(`مقارنة ${searchText}`)) showSnack('تم نسخ ملخص المقارنة', { tone: 'success' })
    else showSnack('تعذر النسخ', { tone: 'danger' })
  }
  return (
    <>
      <AppCommerceHero
        icon={CompareIcon}
        eyebrow={counted(offers.length, 'عرض متاح للمقارنة', 'عروض متاحة للمقارنة')}
        title={searchText.trim() || 'مقارنة العروض'}
        subtitle="قارن السعر الإجمالي والضمان والتوفر وموثوقية المزود قبل الاختيار."
        actionLabel="نسخ المقارنة"
        onAction={copy}
        // A part's number reads from left to right, a name from right to left.
        className="[&_h2]:text-right [&_h2]:[unicode-bidi:plaintext]"
      />
      <AppCommerceTrustStrip
        items={[
          { icon: BestIcon, title: 'المقترح', caption: best.listing.providerName },
          {
            icon: PriceIcon,
            title: 'الأقل تكلفة',
            caption: `\u2066${totalMoney(cheapest)}\u2069 ${withoutDelivery(cheapest)}`,
          },
          { icon: WarrantyIcon, title: 'أفضل ضمان', caption: warrantyLabel(longestWarranty.listing) },
        ]}
      />
    </>
  )
}
