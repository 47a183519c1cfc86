import { useState } from 'react'
import { UserFacingError } from '@/core/http/api-exception'
import { firstText } from '@/core/read/read'
import type { AdminBranch, AdminStore } from '@/data/admin/stores/admin-store'
import { adminStoresQuery } from '@/data/admin/stores/admin-stores-queries'
import type { UserForm } from '@/data/admin/users/user-form'
import { useSearch } from '@/shell/lists/use-search'
import { usePageData } from '@/shell/page/use-page-data'
import { AppPanel } from '@/ui/cards/app-panel'
import { StaleNotice } from '@/ui/feedback/stale-notice'
import { ProviderChooser } from '@/ui/field-groups/provider-chooser'
import { isWithin, type ProviderFilter } from '@/ui/field-groups/provider-filter'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { FormSearchField, firstChoices } from '@/ui/fields/form-search-field'
import type { Fields } from '@/ui/fields/use-fields'
import { AppExpander } from '@/ui/layout/app-expander'

const typeChoices = [
  { value: 'ALL', label: 'كل الجهات' },
  { value: 'MERCHANT', label: 'متاجر' },
  { value: 'WORKSHOP', label: 'ورش' },
]

const statusChoices = [
  { value: 'ALL', label: 'كل الحالات' },
  { value: 'APPROVED', label: 'معتمد' },
  { value: 'PENDING_REVIEW', label: 'قيد المراجعة' },
  { value: 'SUSPENDED', label: 'موقوف' },
  { value: 'REJECTED', label: 'مرفوض' },
]

const typeNames: Record<string, string> = { WORKSHOP: 'ورشة', WAREHOUSE: 'مستودع' }
const levels = ['governorate', 'city', 'district', 'branch'] as const

const idOf = (record: AdminStore | AdminBranch) => firstText(record.raw, 'id', 'publicId')
const placesOf = (store: AdminStore) => store.branches.map(branch => ({ ...branch, branch: branch.name }))
const placeText = (branch?: AdminBranch) =>
  [branch?.governorate, branch?.city, branch?.district].filter(Boolean).join(' - ')

const storeText = (store: AdminStore) =>
  [store.name || 'متجر', typeNames[store.type] ?? 'متجر', placeText(store.branches[0])].filter(Boolean).join(' • ')

/** The store or workshop that a new account belongs to: an employee needs one, an owner may get a new one. */
export function ProviderPicker({ form }: { form: Fields<UserForm> }) {
  const { kind, organizationId } = form.values
  const stores = usePageData(adminStoresQuery())
  const [query, setQuery] = useState('')
  const [type, setType] = useState<string | null>(kind === 'EMPLOYEE' ? 'ALL' : kind)
  const [status, setStatus] = useState<string | null>('ALL')
  const [place, setPlace] = useState<ProviderFilter>({})

  const offered = useSearch(stores.data, query, store => [
    store.name,
    firstText(store.raw, 'legalName'),
    store.phone,
    ...store.branches.flatMap(branch => [branch.name, branch.phone, placeText(branch)]),
  ]).filter(
    store =>
      (type === 'ALL' || store.type === type) &&
      (status === 'ALL' || (store.status || 'APPROVED') === status) &&
      (isWithin({}, place) || placesOf(store).some(one => isWithin(one, place))),
  )
  const storeOf = (id: string | null) => stores.data?.find(store => idOf(store) === id)
  const chosen = storeOf(organizationId)

  /** An owner's form asks for the name too: nobody should type another over the store's own. */
  function choose(id: string | null) {
    const store = storeOf(id)
    const staff = store?.type === 'WORKSHOP' ? 'workshop_staff' : 'merchant_staff'
    form.set({
      organizationId: id ?? '',
      branchId: '',
      organizationName: store?.name ?? '',
      roles: form.values.roles.map(role => (role.endsWith('_staff') ? staff : role)),
    })
  }

  return (
    <AppPanel title="اختيار المتجر / الورشة بفلترة ذكية" className="col-span-full">
      {stores.error && (
        <StaleNotice
          message={UserFacingError.message(stores.error)}
          onRetry={stores.reload}
          retrying={stores.reloading}
        />
      )}
      <div className="grid grid-cols-1 gap-3">
        <FormSearchField label="بحث باسم المتجر، الفرع، المنطقة أو الهاتف" value={query} onChange={setQuery} />
        <AppExpander title="الفلاتر">
          <div className="grid grid-cols-2 gap-3 sm:grid-cols-3">
            <AppDropdown label="نوع الجهة" value={type} choices={typeChoices} onChange={setType} />
            <AppDropdown label="حالة الجهة" value={status} choices={statusChoices} onChange={setStatus} />
            <ProviderChooser
              places={stores.data?.flatMap(placesOf) ?? []}
              levels={levels}
              value={place}
              onChange={changes => setPlace({ ...place, ...changes })}
            />
          </div>
        </AppExpander>
        <AppDropdown
          label="المتجر / الورشة"
          hint={kind === 'EMPLOYEE' ? undefined : 'جهة جديدة'}
          clearable={kind !== 'EMPLOYEE'}
          {...firstChoices(offered.map(store => ({ value: idOf(store), label: storeText(store) })))}
          {...(kind === 'EMPLOYEE' &&
            stores.data?.length === 0 && { help: 'لا توجد متاجر ولا ورش بعد. تُضاف من «إدارة المتاجر والورش».' })}
          heldLabel={chosen && storeText(chosen)}
          {...form.choice('organizationId')}
          onChange={choose}
        />
        {chosen && chosen.branches.length > 0 && (
          <AppDropdown
            label="الفرع اختياري"
            clearable
            choices={chosen.branches.map(branch => ({
              value: idOf(branch),
              label: [branch.name || 'فرع', placeText(branch)].filter(Boolean).join(' • '),
            }))}
            {...form.choice('branchId')}
          />
        )}
      </div>
    </AppPanel>
  )
}
