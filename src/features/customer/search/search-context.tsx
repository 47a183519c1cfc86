import type { VehicleModel } from '@/data/vehicles/vehicle-models'
import { AppChip, AppChipRow } from '@/ui/fields/toggles'
import CategoryIcon from '~icons/material-symbols/category-outline-rounded'
import CarIcon from '~icons/material-symbols/directions-car-outline-rounded'
import StockIcon from '~icons/material-symbols/inventory-2-outline-rounded'
import TruckIcon from '~icons/material-symbols/local-shipping-outline-rounded'
import PlaceIcon from '~icons/material-symbols/location-on-outline-rounded'
import OfferIcon from '~icons/material-symbols/sell-outline-rounded'
import WarrantyIcon from '~icons/material-symbols/verified-user-outline-rounded'
import { type SearchFilters, sortModes } from './filters/search-filters'
import { sortIcons } from './filters/sort-search'

interface SearchChipsProps {
  filters: SearchFilters
  onChange: (filters: SearchFilters) => void
  onSort: () => void
  isCustomer: boolean
  car: VehicleModel | null | undefined
  cityName: string
  /** What the page was opened for; it cannot be taken away here. */
  categoryName: string | null
}

/** The car, the place and the category by which the market is searched, and the filters that are used most. */
export function SearchChips(props: SearchChipsProps) {
  const { filters, onChange, onSort, isCustomer, car, cityName, categoryName } = props
  const toggle = (name: 'inStockOnly' | 'offersOnly' | 'deliveryOnly' | 'warrantyOnly') => ({
    selected: filters[name],
    onPress: () => onChange({ ...filters, [name]: !filters[name] }),
  })
  const place = filters.ignoreSavedCity ? 'كل المدن' : filters.city?.displayName || cityName || 'اختر المدينة'
  return (
    <AppChipRow label="فلاتر سريعة">
      {categoryName && <AppChip icon={CategoryIcon} label={categoryName} />}
      {isCustomer && (
        <AppChip
          icon={CarIcon}
          selected={Boolean(car) && !filters.ignoreVehicle}
          label={filters.ignoreVehicle ? 'كل السيارات' : carName(car)}
          href="/customer/vehicles"
        />
      )}
      <AppChip icon={StockIcon} label="متوفر الآن" {...toggle('inStockOnly')} />
      {isCustomer && <AppChip icon={PlaceIcon} label={place} href="/location-selection" />}
      <AppChip icon={OfferIcon} label="عروض وخصومات" {...toggle('offersOnly')} />
      <AppChip icon={TruckIcon} label="توصيل" {...toggle('deliveryOnly')} />
      <AppChip icon={sortIcons[filters.sortBy]} label={sortModes[filters.sortBy].label} onPress={onSort} />
      <AppChip icon={WarrantyIcon} label="بضمان" {...toggle('warrantyOnly')} />
    </AppChipRow>
  )
}

const carName = (car: VehicleModel | null | undefined) =>
  (car && [car.makeName, car.modelName, car.yearValue].filter(Boolean).join(' ')) || 'اختر السيارة'
