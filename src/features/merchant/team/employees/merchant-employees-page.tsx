import { useMemo } from 'react'
import { counted } from '@/core/format/counted'
import { roleOptions } from '@/data/merchant/team/role-templates'
import { passesFilters } from '@/data/merchant/team/team-rules'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { FilterBar, NothingFound } from '@/shell/lists/filter-bar'
import { type Filters, useFilters } from '@/shell/lists/use-filters'
import { useSearch } from '@/shell/lists/use-search'
import { PageState } from '@/shell/page/page-state'
import { AppButton } from '@/ui/buttons/app-button'
import { ask } from '@/ui/dialogs/ask'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { SectionTitle } from '@/ui/layout/section-title'
import PersonAddIcon from '~icons/material-symbols/person-add-outline-rounded'
import { SummaryLine } from '../../summary-line'
import { roleOf } from '../member-parts'
import { InviteEmployeeSheet } from './invite-employee-sheet'
import { MemberList, OwnerCard } from './member-list'
import { type Team, useTeam } from './use-team'

const statuses = [
  { value: 'ALL', label: 'كل الحالات' },
  { value: 'ACTIVE', label: 'نشط' },
  { value: 'SUSPENDED', label: 'موقوف' },
]
const roles = [{ value: 'ALL', label: 'كل الأدوار' }, ...roleOptions]

const invite = (team: Team) => ask(InviteEmployeeSheet, { team })

export function MerchantEmployeesPage() {
  const page = useTeam()
  return (
    <DashboardShell
      sections
      title="إدارة الموظفين"
      subtitle="فريق المتجر، الأدوار، الفروع والصلاحيات"
      onRefresh={page.reload}
    >
      <PageState of={page} errorTitle="تعذر تحميل الموظفين">
        {team => (
          <>
            <div className="grid grid-cols-1 gap-2">
              <TeamHeader team={team} />
              <OwnerCard owner={team.owner} />
            </div>
            <Employees team={team} />
          </>
        )}
      </PageState>
    </DashboardShell>
  )
}

function TeamHeader({ team }: { team: Team }) {
  const { owner, members, branches } = team
  const allMembers = [owner, ...members]
  return (
    <SummaryLine
      title="فريق المتجر"
      subtitle={`${counted(members.length, 'موظف', 'موظفين')} • ${counted(branches.length, 'فرع', 'فروع')}`}
      figures={[
        [allMembers.length, 'الأعضاء'],
        [allMembers.filter(member => member.isActive).length, 'نشطون'],
        [allMembers.filter(member => member.isSuspended).length, 'موقوفون'],
        [allMembers.filter(member => member.isOwner || member.branchAccess.length).length, 'مرتبطون بفروع'],
        [branches.length, 'فروع'],
      ]}
      action={team.mayAdd && <AppButton small icon={PersonAddIcon} label="إضافة موظف" onPress={() => invite(team)} />}
    />
  )
}

const noFilters = { q: '', status: 'ALL', role: 'ALL', branch: 'ALL' }

function fieldsFor(all: Team['branches']) {
  const branches = [{ value: 'ALL', label: 'كل الفروع' }, ...all.map(one => ({ value: one.id, label: one.branchName }))]
  return ({ filters }: { filters: Filters<typeof noFilters> }) => (
    <>
      <AppDropdown label="الحالة" choices={statuses} {...filters.field('status')} />
      <AppDropdown label="الدور" choices={roles} {...filters.field('role')} />
      <AppDropdown label="الفرع" choices={branches} {...filters.field('branch')} />
    </>
  )
}

function Employees({ team }: { team: Team }) {
  const filters = useFilters('merchant-employees', noFilters)
  const { q, status, role } = filters.values
  const branch = team.branches.find(one => one.id === filters.values.branch)
  const found = useSearch(team.members, q, member => [
    member.displayName,
    member.phone,
    member.email,
    member.role,
    roleOf(member),
    ...member.permissions,
  ]).filter(member => passesFilters(member, status, role, branch))

  const Fields = useMemo(() => fieldsFor(team.branches), [team.branches])

  return (
    <div className="grid grid-cols-1 gap-1">
      <div className="-mt-3 -mb-1">
        <SectionTitle
          title="الموظفون"
          trailing={<span className="text-sm text-muted">{counted(found.length, 'موظف', 'موظفين')}</span>}
        />
      </div>
      <FilterBar filters={filters} hint="بحث بالاسم أو الهاتف أو الدور أو الصلاحية" fields={Fields} />
      <MemberList
        team={team}
        members={found}
        empty={
          team.members.length ? (
            <NothingFound title="لا توجد نتائج" message="غيّر البحث أو الفلاتر لعرض الموظفين." />
          ) : (
            <AppEmptyState
              title="لا توجد نتائج"
              message="أضف أول موظف وحدد دوره والفروع المسموحة له."
              actionLabel={team.mayAdd ? 'إضافة موظف' : undefined}
              onAction={() => invite(team)}
            />
          )
        }
      />
    </div>
  )
}
