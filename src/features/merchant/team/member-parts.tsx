import type { ReactNode } from 'react'
import { MerchantPermissionPolicy } from '@/data/merchant/team/permission-policy'
import type { MerchantTeamMemberModel } from '@/data/merchant/team/team-member'
import { employeeStatusLabel } from '@/data/merchant/team/team-rules'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { isolate } from '@/ui/text/isolate'

type Member = MerchantTeamMemberModel

export const roleOf = (member: Member) => MerchantPermissionPolicy.roleLabel(member.roleLabelCode)

export const contactLines = (member: Member) => member.contactLabel.split(' • ')

export function MemberStatus({ member, label = employeeStatusLabel(member) }: { member: Member; label?: string }) {
  return <AppCardStatus label={label} tone={member.isActive ? 'success' : 'warning'} />
}

interface MemberHeadProps {
  member: Member
  /** The quiet lines under the name. */
  lines: string[]
  /** At the end of the row. */
  children: ReactNode
}

export function MemberHead({ member, lines, children }: MemberHeadProps) {
  return (
    <div className="flex items-center gap-3">
      <span
        aria-hidden
        className="grid size-10 shrink-0 place-items-center rounded-full bg-primary-soft font-bold text-primary-ink"
      >
        {[...member.displayName][0] ?? 'م'}
      </span>
      <div className="min-w-0 flex-1">
        <p className="truncate font-bold">{isolate(member.displayName)}</p>
        {lines.map(line => (
          <p key={line} className="text-sm wrap-anywhere text-muted">
            {isolate(line)}
          </p>
        ))}
      </div>
      {children}
    </div>
  )
}
