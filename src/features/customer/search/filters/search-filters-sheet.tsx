import { useState } from 'react'
import type { MarketplaceSearchFacets } from '@/data/marketplace/search/catalog-search'
import type { Asked } from '@/ui/dialogs/ask'
import { showSnack } from '@/ui/feedback/snack'
import { AppChip, AppSwitchRow } from '@/ui/fields/toggles'
import { SearchFilterSection, SearchSheetScaffold } from '@/ui/search/search-filter-sheet'
import BrandIcon from '~icons/material-symbols/branding-watermark-outline-rounded'
import ProviderIcon from '~icons/material-symbols/business-center-outline-rounded'
import CategoryIcon from '~icons/material-symbols/category-outline-rounded'
import ServicesIcon from '~icons/material-symbols/fact-check-outline-rounded'
import PartIcon from '~icons/material-symbols/inventory-2-outline-rounded'
import PlaceIcon from '~icons/material-symbols/location-on-outline-rounded'
import MatchIcon from '~icons/material-symbols/manage-search-rounded'
import PriceIcon from '~icons/material-symbols/payments-outline-rounded'
import OfferIcon from '~icons/material-symbols/sell-outline-rounded'
import StarIcon from '~icons/material-symbols/star-outline-rounded'
import StoreIcon from '~icons/material-symbols/storefront-outline-rounded'
import GenuineIcon from '~icons/material-symbols/workspace-premium-outline-rounded'
import { Chips, Choices, FacetSection } from './filter-choices'
import { PriceRangeFields, usePriceRange } from './price-range'
import {
  activeFilters,
  authenticities,
  conditions,
  defaultFilters,
  providerTypes,
  ratingLabel,
  type SearchFilters,
} from './search-filters'

export interface SearchFiltersSheetProps {
  filters: SearchFilters
  facets: MarketplaceSearchFacets
  /** The page was opened for a category, so that none can be chosen here. */
  hasCategory: boolean
}

type FlagName = {
  [Name in keyof SearchFilters]: SearchFilters[Name] extends boolean ? Name : never
}[keyof SearchFilters]

export function SearchFiltersSheet(props: SearchFiltersSheetProps & Asked<SearchFilters>) {
  const { facets, hasCategory, answer } = props
  const [filters, setFilters] = useState(props.filters)
  const prices = usePriceRange(props.filters, facets)
  const change = (part: Partial<SearchFilters>) => setFilters({ ...filters, ...part })
  const flag = (name: FlagName, label: string) => (
    <AppSwitchRow label={label} checked={filters[name]} onChange={on => change({ [name]: on })} />
  )

  function apply() {
    const chosen = prices.read()
    if (typeof chosen === 'string') showSnack(chosen, { tone: 'danger' })
    else answer({ ...filters, ...chosen })
  }
  function reset() {
    setFilters({ ...defaultFilters, sortBy: filters.sortBy })
    prices.reset()
  }

  return (
    <SearchSheetScaffold
      title="تصفية نتائج الكتالوج"
      subtitle="خصص النتائج حسب القطعة والموقع والسعر والخدمات المتاحة."
      applyLabel={`تطبيق الفلاتر (${activeFilters(filters).length})`}
      onApply={apply}
      onReset={reset}
      onClose={() => answer()}
    >
      <SearchFilterSection title="نطاق المطابقة" icon={MatchIcon}>
        {flag('ignoreVehicle', 'البحث في جميع السيارات')}
        {flag('ignoreSavedCity', 'البحث في جميع المدن')}
      </SearchFilterSection>
      {!hasCategory && (
        <FacetSection
          title="الفئات"
          icon={CategoryIcon}
          all="كل الفئات"
          options={facets.categories}
          chosen={filters.category}
          onChoose={category => change({ category })}
        />
      )}
      <FacetSection
        title="العلامات التجارية"
        icon={BrandIcon}
        all="كل العلامات"
        options={facets.brands}
        chosen={filters.brand}
        onChoose={brand => change({ brand })}
      />
      <SearchFilterSection title="حالة القطعة" icon={PartIcon}>
        <Choices labels={conditions} chosen={filters.condition} onChoose={condition => change({ condition })} />
      </SearchFilterSection>
      <SearchFilterSection title="أصالة القطعة" icon={GenuineIcon}>
        <Choices
          labels={authenticities}
          chosen={filters.authenticity}
          onChoose={authenticity => change({ authenticity })}
        />
      </SearchFilterSection>
      <SearchFilterSection title="نوع المزود" icon={StoreIcon}>
        <Choices
          labels={providerTypes}
          chosen={filters.providerType}
          onChoose={providerType => change({ providerType })}
        />
      </SearchFilterSection>
      <FacetSection
        title="التاجر أو الورشة"
        icon={ProviderIcon}
        all="كل المزودين"
        options={facets.providers}
        chosen={filters.provider}
        onChoose={provider => change({ provider })}
      />
      <FacetSection
        title="الموقع"
        subtitle="اختر مدينة أو استخدم المدينة المحفوظة في حسابك."
        icon={PlaceIcon}
        all="المدينة المحفوظة"
        options={facets.cities}
        chosen={filters.city}
        onChoose={city => change({ city })}
      />
      <SearchFilterSection title="نطاق السعر" subtitle="حدد أقل وأعلى سعر مناسب لك." icon={PriceIcon}>
        <PriceRangeFields {...prices} />
      </SearchFilterSection>
      <SearchFilterSection title="التقييم" icon={StarIcon}>
        <Chips>
          <AppChip label="الكل" selected={!filters.minRating} onPress={() => change({ minRating: null })} />
          {[3, 4, 4.5].map(rating => (
            <AppChip
              key={rating}
              label={ratingLabel(rating)}
              selected={filters.minRating === rating}
              onPress={() => change({ minRating: rating })}
            />
          ))}
        </Chips>
      </SearchFilterSection>
      <SearchFilterSection title="العروض والخصومات" icon={OfferIcon}>
        {flag('offersOnly', 'عرض المنتجات المخفضة فقط')}
        <Chips>
          <AppChip label="أي خصم" selected={!filters.minDiscount} onPress={() => change({ minDiscount: null })} />
          {[10, 20, 30, 50].map(percent => (
            <AppChip
              key={percent}
              label={`${percent}% فأكثر`}
              selected={filters.minDiscount === percent}
              onPress={() => change({ minDiscount: percent, offersOnly: true })}
            />
          ))}
        </Chips>
      </SearchFilterSection>
      <SearchFilterSection title="التوفر والخدمات" icon={ServicesIcon}>
        {flag('inStockOnly', 'متوفر للطلب فقط')}
        {flag('deliveryOnly', 'يدعم التوصيل')}
        {flag('pickupOnly', 'يدعم الاستلام من الفرع')}
        {flag('installationOnly', 'يدعم التركيب')}
        {flag('warrantyOnly', 'بضمان فقط')}
      </SearchFilterSection>
    </SearchSheetScaffold>
  )
}
