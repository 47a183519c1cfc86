import { useMemo } from 'react'
import { counted } from '@/core/format/counted'
import { choicesOf } from '@/core/texts/labels'
import { tr } from '@/core/texts/texts'
import { verificationLabels } from '@/data/admin/stores/store-labels'
import { usersCutText, usersLimit } from '@/data/admin/users/admin-user'
import { adminRolesQuery, adminUsersQuery } from '@/data/admin/users/admin-users-queries'
import {
  availableRoleCodes,
  filteredUsers,
  noUserFilters,
  searchIndexOf,
  type UserFilters,
  userCounts,
} from '@/data/admin/users/user-filters'
import { friendlyRoleLabel, subscriptionLabels } from '@/data/admin/users/user-labels'
import { type Segment, segments } from '@/data/admin/users/user-segments'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { FilterBar, FilterChips, NothingFound } from '@/shell/lists/filter-bar'
import { type Filters, useFilters } from '@/shell/lists/use-filters'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppHeroFigures } from '@/ui/commerce/app-hero-figures'
import { ask } from '@/ui/dialogs/ask'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { SectionTitle } from '@/ui/layout/section-title'
import PersonAddIcon from '~icons/material-symbols/person-add-outline-rounded'
import { UserDialog } from './user-dialog'
import { UsersList } from './users-list'

export function AdminUsersPage() {
  const users = usePageData({ ...adminUsersQuery(), refetchOnMount: 'always' })
  const roles = usePageData(adminRolesQuery()).data
  const filters = useFilters('admin-users', noUserFilters)
  // Apart from the others, because clearing those leaves it chosen.
  const segment = useFilters('admin-users-segment', { chosen: 'all' as Segment }).field('chosen')

  const index = useMemo(() => searchIndexOf(users.data ?? [], roles), [users.data, roles])
  const found = filteredUsers(index, filters.values, segment.value)
  const counts = useMemo(() => users.data && userCounts(users.data), [users.data])
  const segmentChoices = (Object.keys(segments) as Segment[]).map(value => ({
    value,
    label: segments[value].label,
    count: counts?.inSegment(value) ?? ('…' as const),
  }))

  return (
    <AppScaffold title="المستخدمون" onRefresh={users.reload}>
      <AppCommerceHero
        low
        subtitle="إدارة المستخدمين مع ربط مباشر بطلبات الاعتماد والاشتراكات والمتاجر/الورش."
        className="mb-3"
      >
        <UserFigures counts={counts} />
      </AppCommerceHero>
      <FilterBar
        filters={filters}
        hint="بحث ذكي: الاسم، الجوال، البريد، المتجر، الورشة أو الصلاحية"
        fields={UserFilterFields}
      >
        <FilterChips label="فلترة نوع المستخدم" choices={segmentChoices} {...segment} />
      </FilterBar>
      <div className="mb-2">
        <SectionTitle
          low
          title="قائمة المستخدمين"
          subtitle={
            users.data
              ? `${counted(found.length, 'نتيجة', 'نتائج')} • البحث والفلترة فوريان`
              : users.loading && 'جارٍ تحميل المستخدمين...'
          }
          trailing={<AppButton small icon={PersonAddIcon} label="إضافة مستخدم" onPress={() => ask(UserDialog, {})} />}
        />
      </div>
      <PageState of={users}>
        {all => (
          <>
            {(filters.active || segment.value !== 'all') && all.length === usersLimit && (
              <AppNotice className="mb-3">{usersCutText}</AppNotice>
            )}
            <UsersList users={found} roles={roles} empty={<NothingFound title={tr('common.empty')} />} />
          </>
        )}
      </PageState>
    </AppScaffold>
  )
}

function UserFigures({ counts }: { counts: ReturnType<typeof userCounts> | undefined }) {
  const known = (count = 0) => (!counts ? '—' : counts.total === usersLimit ? `${count}+` : count)
  return (
    <AppHeroFigures
      figures={[
        [known(counts?.total), 'الإجمالي'],
        [known(counts?.active), 'نشط'],
        [known(counts?.blocked), 'محظور'],
        [known(counts?.linked), 'مرتبط بمتجر/ورشة'],
        [known(counts?.verifying), 'اعتماد قيد الإجراء'],
        [known(counts?.subscribed), 'اشتراك نشط'],
        [known(counts?.withoutProof), 'اشتراك بدون سند'],
      ]}
    />
  )
}

const statusLabels = { ACTIVE: 'نشط', BLOCKED: 'معطل', SUSPENDED: 'موقوف', PENDING: 'قيد الانتظار' }

function UserFilterFields({ filters }: { filters: Filters<UserFilters> }) {
  const users = usePageData(adminUsersQuery()).data ?? []
  const roles = usePageData(adminRolesQuery()).data
  const roleLabels = Object.fromEntries(availableRoleCodes(users).map(code => [code, friendlyRoleLabel(code, roles)]))
  return (
    <>
      <AppDropdown
        label="حالة الحساب"
        choices={choicesOf({ ALL: 'كل حالات الحساب', ...statusLabels })}
        {...filters.field('status')}
      />
      <AppDropdown
        label="الصلاحية"
        choices={choicesOf({ ALL: 'كل الصلاحيات', ...roleLabels })}
        heldLabel={friendlyRoleLabel(filters.values.role, roles)}
        {...filters.field('role')}
      />
      <AppDropdown
        label="طلب الاعتماد"
        choices={choicesOf({ ALL: 'كل حالات الاعتماد', ...verificationLabels })}
        {...filters.field('verification')}
      />
      <AppDropdown
        label="الاشتراك"
        choices={choicesOf({ ALL: 'كل حالات الاشتراك', ...subscriptionLabels })}
        {...filters.field('subscription')}
      />
    </>
  )
}
