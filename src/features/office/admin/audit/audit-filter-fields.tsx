import { choicesOf } from '@/core/texts/labels'
import { formatDate } from '@/core/time/time'
import { auditLimit, auditLogsQuery } from '@/data/admin/audit/admin-audit-queries'
import type { AuditEntry } from '@/data/admin/audit/audit-entry'
import { type AuditFilters, optionsFromValues, placesWithin } from '@/data/admin/audit/audit-filters'
import { entityLabel } from '@/data/admin/audit/audit-rules'
import { adminPlacesQuery } from '@/data/admin/locations/admin-locations-queries'
import { adminStoresQuery } from '@/data/admin/stores/admin-stores-queries'
import type { Filters } from '@/shell/lists/use-filters'
import { usePageData } from '@/shell/page/use-page-data'
import { AppDateField } from '@/ui/fields/app-date-field'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { severityChoices } from './severity'

const dateRanges = choicesOf({
  ALL: 'كل التواريخ',
  TODAY: 'اليوم',
  YESTERDAY: 'أمس',
  '7D': 'آخر 7 أيام',
  '30D': 'آخر 30 يوم',
  CUSTOM: 'تاريخ مخصص',
})

const actorTypes = choicesOf({
  ALL: 'كل المستخدمين',
  ADMIN: 'الإدارة',
  CUSTOMER: 'العملاء',
  MERCHANT: 'التجار',
  WORKSHOP: 'الورش',
  EMPLOYEE: 'موظفو المتاجر/الورش',
  SYSTEM: 'النظام',
})

/** The lookups only add choices: while one loads or when it fails, the names in the records are offered. */
function useFilterOptions({ governorate, city }: AuditFilters) {
  const entries = usePageData(auditLogsQuery({ take: auditLimit })).data ?? []
  const stores = usePageData(adminStoresQuery()).data ?? []
  const states = usePageData(adminPlacesQuery('states')).data ?? []
  const cities = usePageData(adminPlacesQuery('cities')).data ?? []
  const districts = usePageData(adminPlacesQuery('districts')).data ?? []
  const named = (nameOf: (entry: AuditEntry) => string, lookup: readonly { name: string }[] = []) =>
    optionsFromValues([...entries.map(nameOf), ...lookup.map(one => one.name)])
  return {
    entity: named(entry => entry.entityType && entityLabel(entry.entityType)),
    governorate: named(entry => entry.governorate, states),
    city: placesWithin(
      governorate,
      states,
      cities,
      named(entry => entry.city),
    ),
    district: placesWithin(
      city,
      cities,
      districts,
      named(entry => entry.district),
    ),
    provider: named(entry => entry.providerName, stores),
    branch: named(
      entry => entry.branchName,
      stores.flatMap(store => store.branches),
    ),
  }
}

export function AuditFilterFields({ filters }: { filters: Filters<AuditFilters> }) {
  const { values } = filters
  const options = useFilterOptions(values)
  const oneOf = (name: keyof typeof options, below: Partial<AuditFilters> = {}) => ({
    value: values[name],
    heldLabel: values[name],
    choices: [{ value: 'ALL', label: 'الكل' }, ...options[name].map(value => ({ value, label: value }))],
    onChange: (value: string | null) => filters.set({ [name]: value ?? 'ALL', ...below }),
  })
  const days = {
    min: '2020-01-01',
    max: formatDate(new Date(Date.now() + 365 * 86_400_000), 'yyyy-MM-dd'),
    hint: 'غير محدد',
    clearable: true,
  }
  return (
    <>
      <AppDropdown
        label="التاريخ"
        choices={dateRanges}
        value={values.dateRange}
        onChange={range => filters.set({ dateRange: range ?? 'ALL', from: '', to: '' })}
      />
      {values.dateRange === 'CUSTOM' && (
        <div className="grid grid-cols-2 gap-3">
          <AppDateField label="من تاريخ" {...days} {...filters.field('from')} />
          <AppDateField label="إلى تاريخ" {...days} {...filters.field('to')} />
        </div>
      )}
      <AppDropdown
        label="الأولوية / الخطورة"
        choices={[{ value: 'ALL', label: 'كل الأولويات' }, ...severityChoices]}
        {...filters.field('severity')}
      />
      <AppDropdown label="نوع المستخدم" choices={actorTypes} {...filters.field('actorType')} />
      <AppDropdown label="نوع العملية / الكيان" {...oneOf('entity')} />
      <AppDropdown label="المحافظة" {...oneOf('governorate', { city: 'ALL', district: 'ALL' })} />
      <AppDropdown label="المدينة" {...oneOf('city', { district: 'ALL' })} />
      <AppDropdown label="المديرية" {...oneOf('district')} />
      <AppDropdown label="المتجر / الورشة" {...oneOf('provider')} />
      <AppDropdown label="الفرع" {...oneOf('branch')} />
    </>
  )
}
