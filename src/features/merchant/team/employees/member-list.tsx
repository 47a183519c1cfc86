import type { ReactNode } from 'react'
import type { MerchantTeamMemberModel } from '@/data/merchant/team/team-member'
import { AppButton, AppIconButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import { type Asked, ask } from '@/ui/dialogs/ask'
import { AppFacts } from '@/ui/layout/app-facts'
import { AppActions } from '@/ui/lists/app-actions'
import { AppList } from '@/ui/lists/app-list'
import type { Columns } from '@/ui/lists/columns'
import InfoIcon from '~icons/material-symbols/info-outline-rounded'
import TuneIcon from '~icons/material-symbols/tune-rounded'
import EyeIcon from '~icons/material-symbols/visibility-outline-rounded'
import { contactLines, MemberHead, MemberStatus, roleOf } from '../member-parts'
import { EditMemberSheet } from './edit-member-sheet'
import type { Team } from './use-team'

type Member = MerchantTeamMemberModel

const columns: Columns<Member> = [
  {
    title: 'الموظف',
    cell: member => member.displayName,
    note: member => member.contactLabel,
    sortBy: member => member.displayName,
  },
  { title: 'الدور', cell: roleOf, sortBy: roleOf },
  {
    title: 'الفروع',
    cell: member => member.branchAccess.length,
    note: member => member.branchAccess.map(grant => grant.branchName).join('، '),
  },
  { title: 'الصلاحيات', cell: member => member.grantedPermissions.length },
  { title: 'الحالة', cell: member => <MemberStatus member={member} /> },
]

export function MemberList({ team, members, empty }: { team: Team; members: readonly Member[]; empty: ReactNode }) {
  const actions = (member: Member) => [
    member.isRemoved
      ? { label: 'عرض', icon: EyeIcon, onPress: () => ask(Explanation, aboutRemoved) }
      : team.mayChange(member) && {
          label: 'إدارة',
          icon: TuneIcon,
          onPress: () => ask(EditMemberSheet, { team, member }),
        },
  ]
  const card = (member: Member) => (
    <AppCard label={member.displayName} padding="px-4 py-3" className="flex flex-col gap-2">
      <MemberHead member={member} lines={contactLines(member)}>
        <MemberStatus member={member} />
      </MemberHead>
      <AppFacts
        dense
        facts={[
          ['الدور', roleOf(member)],
          ['الفروع', member.branchAccess.length],
          ['الصلاحيات', member.grantedPermissions.length],
        ]}
      />
      <div className="flex items-center gap-3">
        <p className="flex-1 text-xs text-muted">
          {member.grantedPermissions.length
            ? 'الصلاحيات التفصيلية متاحة داخل إدارة الموظف.'
            : 'لا توجد صلاحيات مباشرة لهذا الموظف.'}
        </p>
        <AppActions actions={actions(member)} />
      </div>
    </AppCard>
  )
  return (
    <AppList
      label="الموظفون"
      rows={members}
      keyOf={member => member.id}
      columns={columns}
      actions={actions}
      card={card}
      empty={empty}
    />
  )
}

export function OwnerCard({ owner }: { owner: Member }) {
  return (
    <AppCard padding="ps-4 pe-1 py-2">
      <MemberHead member={owner} lines={['مالك المتجر • كل الفروع والصلاحيات']}>
        <div className="flex items-center">
          <AppCardStatus label="مالك" tone="success" />
          <AppIconButton icon={InfoIcon} label="عرض" onPress={() => ask(Explanation, aboutOwner)} />
        </div>
      </MemberHead>
    </AppCard>
  )
}

const aboutOwner = {
  title: 'مالك المتجر',
  text: 'مالك المتجر يمتلك كل الصلاحيات ولا يمكن تعديل دوره أو إزالته من الفريق.',
}
const aboutRemoved = { title: 'موظف تمت إزالته', text: 'هذا الموظف تمت إزالته من الفريق ولا يمكن تعديل صلاحياته.' }

function Explanation({ title, text, answer }: { title: string; text: string } & Asked<true>) {
  const close = () => answer()
  return (
    <AppDialog title={title} onDismiss={close} actions={<AppButton outlined label="إغلاق" onPress={close} />}>
      {text}
    </AppDialog>
  )
}
