import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { passes } from '@/core/search/row-search'
import { adminOrdersQuery } from '@/data/admin/orders/admin-orders-queries'
import { adminFilterProviderChoices, type GoodsFilters, placeLevels } from '@/data/admin/orders/goods-filters'
import { orderStatusChoices } from '@/data/admin/orders/order-status'
import { adminProductsQuery } from '@/data/admin/products/admin-products-queries'
import { productStatusChoices, stockLooks } from '@/data/admin/products/product-labels'
import { adminStoresQuery } from '@/data/admin/stores/admin-stores-queries'
import { Pair } from '@/features/shared/listings/listing-fields'
import type { Filters } from '@/shell/lists/use-filters'
import { ProviderChooser } from '@/ui/field-groups/provider-chooser'
import { isWithin } from '@/ui/field-groups/provider-filter'
import { AppDropdown, type Choice } from '@/ui/fields/app-dropdown'
import { ProviderTypeField } from '../products/provider-picker'

export const filterSheetTexts = {
  title: 'فلاتر الإدارة الذكية',
  subtitle: 'فلترة حسب المتجر/الورشة، نوع المزود، المحافظة، المدينة، المديرية، الفرع، حالة المنتج والمخزون والطلبات.',
  applyLabel: 'تطبيق',
  resetLabel: 'مسح',
}

const orAll = (label: string, choices: Choice<string>[]) => [{ value: 'ALL', label }, ...choices]
const stockChoices = Object.entries(stockLooks).map(([value, { label }]) => ({ value, label }))

/** Of what the page loads, also while the sheet is open. */
function useLoadedProviders() {
  const stores = useQuery({ ...adminStoresQuery(), enabled: false }).data
  const products = useQuery({ ...adminProductsQuery(), enabled: false }).data
  const orders = useQuery({ ...adminOrdersQuery(), enabled: false }).data
  return useMemo(
    () => adminFilterProviderChoices(stores?.map(store => store.raw) ?? [], products ?? [], orders ?? []),
    [stores, products, orders],
  )
}

export function GoodsFilterFields({ filters }: { filters: Filters<GoodsFilters> }) {
  const providers = useLoadedProviders()
  const { values } = filters
  const setAboveProvider = (changes: Partial<GoodsFilters>) => filters.set({ ...changes, provider: 'ALL' })
  const matching = providers.filter(
    one => passes(values.providerType, one.providerType) && isWithin(one.place, values, placeLevels),
  )
  return (
    <>
      <Pair>
        <ProviderTypeField value={values.providerType} onChange={setAboveProvider} />
        <ProviderChooser
          places={providers.map(one => one.place)}
          levels={placeLevels}
          value={values}
          onChange={setAboveProvider}
        />
        <ProviderChooser
          places={matching.map(one => one.place)}
          levels={['provider']}
          labels={{ provider: ['المتجر / الورشة', 'كل المتاجر والورش المطابقة'] }}
          value={values}
          onChange={filters.set}
        />
      </Pair>
      <AppDropdown
        label="حالة المنتج"
        choices={orAll('كل الحالات', productStatusChoices)}
        {...filters.field('productStatus')}
      />
      <AppDropdown label="حالة المخزون" choices={orAll('كل المخزون', stockChoices)} {...filters.field('stockStatus')} />
      <AppDropdown
        label="حالة طلبات المنتجات"
        choices={orAll('كل حالات الطلب', orderStatusChoices)}
        {...filters.field('orderStatus')}
      />
    </>
  )
}
