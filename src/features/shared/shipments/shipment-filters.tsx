import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { passes } from '@/core/search/row-search'
import { textChoices } from '@/core/texts/labels'
import {
  driverNamesQuery,
  type ShipmentsMode,
  shipmentsQuery,
  shippingCompanyNamesQuery,
} from '@/data/logistics/logistics-queries'
import type { ShipmentModel } from '@/data/logistics/shipment'
import { calledOff, inSmartOrder, matchesShipmentTimeFilter, statusFlow } from '@/data/logistics/shipment-rules'
import { askFilters } from '@/shell/lists/ask-filters'
import { type Filters, useFilters } from '@/shell/lists/use-filters'
import { useSearch } from '@/shell/lists/use-search'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { statusChoices } from './shipment-sheets'

const defaults = { q: '', status: 'ALL', company: 'ALL', driver: 'ALL', organization: 'ALL', time: 'SMART' }
export type ShipmentFilters = Filters<typeof defaults>

export const statusItems = statusChoices(['ALL', ...statusFlow, ...calledOff])

export const timeItems = [
  { value: 'SMART', label: 'أولوية ذكية' },
  { value: 'LAST_HOUR', label: 'آخر ساعة' },
  { value: 'TODAY', label: 'اليوم' },
  { value: 'NEEDS_ATTENTION', label: 'تحتاج متابعة' },
  { value: 'OLDER_24H', label: 'أقدم من ٢٤ ساعة' },
]

/** The filters of a list of shipments, and what they leave of it, the most urgent first. */
export function useShipmentFilters(mode: ShipmentsMode, shipments: ShipmentModel[] | undefined, now: Date) {
  const filters = useFilters(`shipments-${mode}`, defaults)
  const { q, status, company, driver, organization, time } = filters.values
  const ordered = useMemo(() => shipments && inSmartOrder(shipments, now), [shipments, now])
  const matching = useSearch(ordered, q, one => [
    ...[one.shipmentNumber, one.trackingNumber, one.orderNumber, one.customerName, one.customerPhone],
    ...[
      one.organizationName,
      one.branchName,
      one.destinationLabel,
      one.driverName,
      one.shippingCompanyName,
      one.status,
    ],
  ])
  const found = useMemo(
    () =>
      matching.filter(
        one =>
          passes(status, one.status) &&
          passes(company, one.shippingCompanyName) &&
          passes(driver, one.driverName) &&
          passes(organization, one.organizationName) &&
          matchesShipmentTimeFilter(one, time, now),
      ),
    [matching, status, company, driver, organization, time, now],
  )
  return { filters, found }
}

/** Only a driver's sheet has the time filter. Clearing any other leaves it as it is. */
export const openFiltersSheet = (filters: ShipmentFilters, mode: ShipmentsMode) =>
  askFilters(
    mode === 'driver' ? filters : { ...filters, defaults: { ...defaults, time: filters.values.time } },
    props => <FilterFields {...props} mode={mode} />,
    {
      title: 'فلاتر الشحن والتوصيل',
      subtitle: 'راقب الشحنات حسب الحالة، شركة الشحن، السائق، والمتجر.',
      applyLabel: 'تطبيق الفلاتر',
      resetLabel: 'مسح',
    },
  )

function FilterFields({ filters, mode }: { filters: ShipmentFilters; mode: ShipmentsMode }) {
  const enabled = mode === 'admin'
  const companies = useQuery({ ...shippingCompanyNamesQuery(), enabled }).data
  const drivers = useQuery({ ...driverNamesQuery(), enabled }).data
  const shipments = useQuery({ ...shipmentsQuery(mode), enabled: false }).data

  const byName = (name: 'company' | 'driver' | 'organization', all: string, names: string[] = []) => ({
    ...filters.field(name),
    heldLabel: filters.values[name],
    choices: [{ value: 'ALL', label: all }, ...textChoices([...names].sort())],
  })
  return (
    <div className="grid grid-cols-1 gap-3">
      <AppDropdown label="حالة الشحنة" choices={statusItems} {...filters.field('status')} />
      {mode === 'driver' && <AppDropdown label="الوقت" choices={timeItems} {...filters.field('time')} />}
      {enabled && <AppDropdown label="شركة الشحن" {...byName('company', 'كل الشركات', companies)} />}
      {enabled && <AppDropdown label="السائق" {...byName('driver', 'كل السائقين', drivers)} />}
      <AppDropdown
        label="المتجر / الورشة / المستودع"
        {...byName(
          'organization',
          'كل المزودين',
          shipments?.map(one => one.organizationName),
        )}
      />
    </div>
  )
}
