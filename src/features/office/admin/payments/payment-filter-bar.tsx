import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { formatDay } from '@/core/time/dates'
import { serverNow } from '@/core/time/server-now'
import { type PlaceNames, placeNamesQuery } from '@/data/admin/payments/admin-payments-queries'
import { daysUpTo, type PaymentFilters } from '@/data/admin/payments/payment-filters'
import { dateLabel, methodLabel, providerTypeLabel, recordStatusLabel } from '@/data/admin/payments/payment-labels'
import { AdminStore } from '@/data/admin/stores/admin-store'
import * as exactWords from '@/data/finance/finance-labels'
import { FilterFields } from '@/features/office/finance/parts/filter-fields'
import { FilterBar } from '@/shell/lists/filter-bar'
import type { Filters } from '@/shell/lists/use-filters'
import { useFollowing } from '@/shell/lists/use-following'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCardStatusList } from '@/ui/cards/app-card-details'
import { AppChip, AppChipRow } from '@/ui/fields/toggles'
import CheckIcon from '~icons/material-symbols/check-circle-outline-rounded'
import type { PaymentsView } from './use-payments-page'

interface Props {
  filters: Filters<PaymentFilters>
  view: PaymentsView
}

const heldStore = 'المحدد حالياً'

const distinct = (values: readonly string[]) =>
  [...new Map([...new Set(values)].filter(Boolean).map(one => [one.toLowerCase(), one])).values()].sort()

const nameChoices = (...names: (readonly string[] | undefined)[]) =>
  distinct(names.flatMap(list => list ?? [])).map(value => ({ value, label: value }))

/** Codes that share a label (two kinds of cash, two of waiting) take the finance centre's finer words. */
function codeChoices(codes: string[], labelOf: (code: string) => string, finerLabelOf = labelOf) {
  const values = distinct(codes)
  const isShared = (code: string) => values.some(other => other !== code && labelOf(other) === labelOf(code))
  const finer = (code: string) => (finerLabelOf(code) === code ? labelOf(code) : finerLabelOf(code))
  return values.map(value => ({ value, label: isShared(value) ? finer(value) : labelOf(value) }))
}

function dropdownsOf(records: PaymentsView['records'], stores: PaymentsView['stores'] = [], places?: PlaceNames) {
  const all = [...records, ...stores]
  const placeChoices = (level: 'governorate' | 'city' | 'district') =>
    nameChoices(
      places?.[level],
      all.map(one => one[level]),
    )
  const branches = stores.flatMap(store => AdminStore.fromMap(store.raw).branches.map(branch => branch.name))
  const storeChoices = stores
    .filter(one => one.organizationId)
    .map(one => ({ value: one.organizationId, label: one.name }))
  const found = (name: 'status' | 'method' | 'branch') => records.map(one => one[name])
  const providerTypes = all.map(one => one.providerType)
  return [
    ['status', 'الحالة', 'الكل', codeChoices(found('status'), recordStatusLabel, exactWords.financeStatusLabel)],
    ['method', 'نوع التحويل', 'الكل', codeChoices(found('method'), methodLabel, exactWords.codeLabel)],
    ['providerType', 'نوع المزود', 'الكل', codeChoices(providerTypes, providerTypeLabel)],
    ['organizationId', 'المتجر / الورشة / المستودع', 'كل المتاجر والورش', storeChoices],
    ['governorate', 'المحافظة', 'كل المحافظات', placeChoices('governorate')],
    ['city', 'المدينة', 'كل المدن', placeChoices('city')],
    ['district', 'المديرية', 'كل المديريات', placeChoices('district')],
    ['branch', 'الفرع', 'كل الفروع', nameChoices(branches, found('branch'))],
  ] as const
}

function PaymentFilterFields({ filters, view: { records, stores } }: Props) {
  const places = useQuery(placeNamesQuery()).data
  const { status, method, providerType, daysBack } = filters.values
  const dropdowns = useMemo(() => dropdownsOf(records, stores, places), [records, stores, places])
  const heldLabels = {
    ...filters.values,
    status: recordStatusLabel(status),
    method: methodLabel(method),
    providerType: providerTypeLabel(providerType),
    organizationId: heldStore,
  }

  const quickRange = (label: string, days: string) => (
    <AppChip
      label={label}
      selected={daysBack === days}
      onPress={() => filters.set({ ...daysUpTo(formatDay(serverNow()), days), daysBack: days })}
    />
  )
  const byHand = (changes: Partial<PaymentFilters>) =>
    filters.set('from' in changes ? { ...changes, daysBack: '' } : changes)
  return (
    <>
      <FilterFields
        filters={{ ...filters, set: byHand }}
        dropdowns={dropdowns}
        heldLabelOf={name => heldLabels[name]}
      />
      <AppChipRow label="فترة سريعة">
        {quickRange('اليوم', '0')}
        {quickRange('آخر 7 أيام', '7')}
      </AppChipRow>
    </>
  )
}

function activeLabels({ filters, chosenStore }: PaymentsView) {
  const { status, method, providerType, organizationId, governorate, city, district, branch, from, to } = filters
  const store = organizationId === 'all' ? 'all' : (chosenStore?.name ?? heldStore)
  const labels = [recordStatusLabel(status), methodLabel(method), providerTypeLabel(providerType), store]
  const dates = [from && `من ${dateLabel(from)}`, to && `إلى ${dateLabel(to)}`]
  return [...labels, governorate, city, district, branch, ...dates].filter(label => label && label !== 'all')
}

export function PaymentFilterBar({ filters, view, onApply }: Props & { onApply: () => void }) {
  return (
    <FilterBar
      filters={filters}
      hint="ابحث برقم العملية، العميل، المتجر، الورشة، الفرع، المدينة، المرجع..."
      fields={useFollowing(PaymentFilterFields, { view })}
      sheet={{ title: 'الفلاتر المتقدمة', applyLabel: 'تطبيق', resetLabel: 'مسح', resetApplies: true }}
      action={filters.values.q.trim() && <AppButton small tone="soft" label="تطبيق" onPress={() => onApply()} />}
    >
      <AppCardStatusList items={activeLabels(view).map(label => ({ label, icon: CheckIcon, tone: 'primary' }))} />
    </FilterBar>
  )
}
