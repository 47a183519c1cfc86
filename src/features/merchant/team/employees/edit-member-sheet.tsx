import { useState } from 'react'
import { MerchantPermissionPolicy } from '@/data/merchant/team/permission-policy'
import { permissionsOfRole, roleOptions, templateOf } from '@/data/merchant/team/role-templates'
import type { MerchantTeamMemberModel } from '@/data/merchant/team/team-member'
import { merchantTeamQuery } from '@/data/merchant/team/team-queries'
import { merchantTeamRepository } from '@/data/merchant/team/team-repository'
import {
  changedAspects,
  employeeStatusLabel,
  type MemberValues,
  valuesOfMember,
  withChanges,
} from '@/data/merchant/team/team-rules'
import { showEdit } from '@/data/query/show-edit'
import { ParcelsWith } from '@/features/shared/dependents/parcels-with'
import { FormDialog } from '@/shell/saving/form-dialog'
import { useAction } from '@/shell/saving/use-action'
import { AppButton } from '@/ui/buttons/app-button'
import type { Asked } from '@/ui/dialogs/ask'
import { confirm } from '@/ui/dialogs/confirm'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AccessFields } from '@/ui/field-groups/access-fields'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppChip } from '@/ui/fields/toggles'
import { useFields } from '@/ui/fields/use-fields'
import PersonRemoveIcon from '~icons/material-symbols/person-remove-outline-rounded'
import { changeRefusal, lookIn } from './refusals'
import type { Team } from './use-team'

const statuses = [
  { value: 'ACTIVE', label: 'نشط' },
  { value: 'SUSPENDED', label: 'موقوف' },
]

interface EditMemberSheetProps extends Asked<true> {
  team: Team
  member: MerchantTeamMemberModel
}

export function EditMemberSheet({ team, member, answer }: EditMemberSheetProps) {
  const { permissionOptions, managedBranches: branches } = team
  const before = valuesOfMember(member, permissionOptions, team.branches)
  const form = useFields(before)
  const { role } = form.values

  const mayTick = (code: string) => team.mayGrant(code) || before.permissions.includes(code)
  const rights = permissionOptions
    .filter(option => mayTick(option.code))
    .map(({ code, label, module }) => ({
      code,
      label,
      group: module,
      help: MerchantPermissionPolicy.definitionOf(code)?.description ?? code,
    }))
  const applyTemplate = (role: string | null) =>
    role && form.set({ role, permissions: permissionsOfRole(role, permissionOptions).filter(mayTick) })

  // A save that failed half-way may have changed an aspect, so it is sent again even when it was put back since.
  const [earlier] = useState(() => [before])
  async function send(values: MemberValues) {
    const aspects = new Set(earlier.flatMap(one => changedAspects(one, values)))
    const known = [...earlier]
    earlier.push(values)
    const saved = await merchantTeamRepository.saveMember(member.id, aspects, async () => {
      const stored = (await merchantTeamRepository.getMerchantTeam()).find(one => one.id === member.id) ?? member
      const held = valuesOfMember(stored, permissionOptions, team.branches)
      return { member: stored, wanted: withChanges(held, known, values) }
    })
    showEdit(merchantTeamQuery(), member.id, saved)
  }

  const remove = useAction(() => merchantTeamRepository.removeMember(member.id), {
    lookIn,
    onDone: () => answer(true),
  })
  async function confirmRemoval() {
    const sure = await confirm({
      title: 'إزالة الموظف من الفريق',
      message: `هل تريد إزالة ${member.displayName} من فريق المتجر؟ يفضّل إيقافه أولًا إذا لديه عمليات سابقة.`,
      dependents: <ParcelsWith driverName={member.displayName} />,
      confirmLabel: 'إزالة',
      danger: true,
    })
    if (sure) await remove.run()
  }

  // Whoever is no driver any more cannot record what they carry, either.
  const stopsDriving =
    form.changes.status === 'SUSPENDED' || (member.role === 'driver' && form.changes.role !== undefined)
  const roleLabel = MerchantPermissionPolicy.roleLabel(role)
  return (
    <FormDialog
      wide
      title={`إدارة ${member.displayName}`}
      form={form}
      send={send}
      submitLabel="حفظ التعديلات"
      failed={changeRefusal}
      lookIn={lookIn}
      disabled={remove.busy}
      answer={answer}
    >
      <div className="col-span-full grid grid-cols-2 items-start gap-3">
        <AppDropdown
          label="الحالة"
          choices={statuses}
          heldLabel={employeeStatusLabel(member)}
          {...form.choice('status')}
        />
        <AppDropdown
          label="الدور"
          value={role}
          choices={roleOptions}
          heldLabel={roleLabel}
          help={!templateOf(role) && roleLabel === role ? 'دور غير معروف' : undefined}
          onChange={applyTemplate}
        />
      </div>
      {stopsDriving && <ParcelsWith driverName={member.displayName} />}
      <div className="col-span-full flex flex-wrap items-center gap-2">
        <h3 className="me-2 font-bold">قوالب جاهزة</h3>
        {roleOptions.map(({ value, label }) => (
          <AppChip key={value} label={label} onPress={() => applyTemplate(value)} />
        ))}
      </div>
      {role === 'branch_manager' && (
        <p className="col-span-full text-sm text-muted">
          تظهر لمدير الفرع أزرار الإدارة في كل فرع يديره. ليكتفي بالمشاهدة ألغِ «إدارة» عند ذلك الفرع.
        </p>
      )}
      {!branches.length && (
        <AppNotice className="col-span-full">لا توجد فروع. أضف الفروع أولًا قبل تقييد الموظفين حسب الفرع.</AppNotice>
      )}
      <AccessFields
        levels
        value={{ ...form.values, allBranches: false }}
        onChange={({ permissions, branches }) => form.set({ permissions, branches })}
        rights={rights}
        branches={branches}
        rightsTitle="الصلاحيات المباشرة"
        branchesTitle="صلاحيات الفروع"
      />
      <div className="col-span-full">
        <AppButton
          outlined
          tone="danger"
          icon={PersonRemoveIcon}
          label="إزالة من الفريق"
          busy={remove.busy}
          onPress={confirmRemoval}
        />
      </div>
    </FormDialog>
  )
}
