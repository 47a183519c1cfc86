import type { MerchantTeamMemberModel } from '@/data/merchant/team/team-member'
import { merchantTeamQuery } from '@/data/merchant/team/team-queries'
import { StockFigures } from '@/features/shared/stock/stock-figures'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { useOpens } from '@/shell/rights/use-rights'
import { AppCard } from '@/ui/cards/app-card'
import { AppTile } from '@/ui/cards/app-tile'
import { AppEmptyState } from '@/ui/feedback/states'
import { SectionTitle } from '@/ui/layout/section-title'
import RolesIcon from '~icons/material-symbols/admin-panel-settings-outline-rounded'
import GroupIcon from '~icons/material-symbols/group-outline-rounded'
import HistoryIcon from '~icons/material-symbols/history-rounded'
import { contactLines, MemberHead, MemberStatus, roleOf } from './member-parts'

const doors = [
  {
    title: 'الموظفون',
    text: 'إضافة موظف، تعديل دوره، إيقافه أو إزالته، وتحديد فروعه وصلاحياته.',
    icon: GroupIcon,
    href: '/merchant/employees',
  },
  {
    title: 'الأدوار والصلاحيات',
    text: 'إنشاء أدوار مثل مدير فرع أو مسؤول مخزون وربطها بصلاحيات دقيقة.',
    icon: RolesIcon,
    href: '/merchant/roles-permissions',
  },
  {
    title: 'سجل النشاط',
    text: 'مراجعة العمليات الحساسة التي نفذها فريق المتجر.',
    icon: HistoryIcon,
    href: '/merchant/audit-log',
  },
] as const

const grid = 'grid grid-cols-1 gap-3 lg:grid-cols-3'

export function MerchantTeamPage() {
  const team = usePageData(merchantTeamQuery())
  const opens = useOpens()
  return (
    <DashboardShell
      sections
      title="الفريق والصلاحيات"
      subtitle="مركز إدارة الموظفين والأدوار وصلاحيات الوصول داخل المتجر"
      onRefresh={team.reload}
    >
      <PageState of={team} errorTitle="تعذر تحميل الفريق">
        {members => (
          <>
            <TeamFigures members={members} />
            <div className={grid}>
              {doors
                .filter(door => opens(door.href))
                .map(door => (
                  <AppCard key={door.href} padding="px-3 py-1">
                    <AppTile {...door} />
                  </AppCard>
                ))}
            </div>
            <SectionTitle title="آخر أعضاء الفريق" />
            {!members.length && (
              <AppEmptyState
                title="لا يوجد أعضاء بعد"
                message="ابدأ بإضافة الموظفين وتوزيع صلاحياتهم حسب المسؤوليات."
              />
            )}
            <div className={grid}>
              {members.slice(0, 5).map(member => (
                <AppCard key={member.id} padding="px-4 py-3">
                  <MemberHead member={member} lines={[roleOf(member), ...contactLines(member)]}>
                    <MemberStatus member={member} label={member.status === 'PENDING' ? 'بانتظار' : undefined} />
                  </MemberHead>
                </AppCard>
              ))}
            </div>
          </>
        )}
      </PageState>
    </DashboardShell>
  )
}

function TeamFigures({ members }: { members: MerchantTeamMemberModel[] }) {
  const count = (test: (member: MerchantTeamMemberModel) => boolean) => members.filter(test).length
  return (
    <StockFigures
      figures={[
        ['إجمالي الأعضاء', members.length],
        ['نشطون', count(member => member.isActive)],
        ['موقوفون', count(member => member.isSuspended)],
        ['لديهم صلاحيات', count(member => member.isOwner || member.grantedPermissions.length > 0)],
        ['محددون بفروع', count(member => member.branchAccess.length > 0)],
      ]}
    />
  )
}
