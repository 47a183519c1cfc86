import { useState } from 'react'
import { UserFacingError } from '@/core/http/api-exception'
import type { StoreRow } from '@/data/admin/stores/store-row'
import { usersCutText, usersLimit } from '@/data/admin/users/admin-user'
import { adminUsersQuery } from '@/data/admin/users/admin-users-queries'
import { useSearch } from '@/shell/lists/use-search'
import { usePageData } from '@/shell/page/use-page-data'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppNotice } from '@/ui/feedback/app-notice'
import { StaleNotice } from '@/ui/feedback/stale-notice'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { FormSearchField, firstChoices } from '@/ui/fields/form-search-field'
import type { Fields } from '@/ui/fields/use-fields'
import type { StoreForm } from './store-form'

/** An option holds no markup, so marks of direction keep the phone's "+" in front. */
function labelOf({ name, phone, email }: { name: string; phone: string; email: string }) {
  const contact = phone || email
  return (name || 'مستخدم') + (contact && ` • \u2066${contact}\u2069`)
}

export function OwnerPicker({ form, present }: { form: Fields<StoreForm>; present: StoreRow['owner'] }) {
  const users = usePageData(adminUsersQuery())
  const [query, setQuery] = useState('')
  const found = useSearch(users.data, query, user => [user.name, user.phone, user.email, ...user.roles])
  const chosen = users.data?.find(user => user.id === form.values.ownerId) ?? present
  const { choices, help } = firstChoices(found.map(user => ({ value: user.id, label: labelOf(user) })))

  return (
    <AppPanel title="مالك المتجر / الورشة من قائمة المستخدمين" className="col-span-full">
      {users.error && (
        <StaleNotice message={UserFacingError.message(users.error)} onRetry={users.reload} retrying={users.reloading} />
      )}
      <div className="grid grid-cols-1 gap-3 sm:grid-cols-2">
        <FormSearchField label="بحث باسم التاجر أو الهاتف أو البريد" value={query} onChange={setQuery} />
        <AppDropdown
          label="اختر مالك الحساب"
          help={help ?? 'ليس في القائمة؟ أضفه أولًا من «إدارة المستخدمين».'}
          hint={users.loading ? 'جاري التحميل...' : users.data && !found.length ? 'لا توجد نتائج مطابقة' : undefined}
          choices={choices}
          heldLabel={chosen && labelOf(chosen)}
          {...form.choice('ownerId')}
        />
      </div>
      {query.trim() && users.data?.length === usersLimit && <AppNotice className="mt-2">{usersCutText}</AppNotice>}
      <p className="mt-2 text-sm text-muted">
        الربط هنا يجعل المتجر يظهر مباشرة مع حساب التاجر في صفحة المستخدمين والاشتراكات والاعتمادات.
      </p>
    </AppPanel>
  )
}
