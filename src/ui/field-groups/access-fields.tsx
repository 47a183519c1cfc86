import type { ReactNode } from 'react'
import { AppCheckRow, AppSwitchRow } from '@/ui/fields/toggles'
import type { Check } from '@/ui/fields/use-fields'

export interface AccessValue {
  permissions: readonly string[]
  allBranches: boolean
  /** The branches that the employee sees. They stay chosen while `allBranches` is on. */
  branches: readonly { branchId: string; canManage: boolean }[]
}

export interface OfferedRight {
  code: string
  label: string
  help?: string
  /** Rights of one group stand together under its name. */
  group?: string
}

interface AccessFieldsProps {
  value: AccessValue
  onChange: (access: AccessValue) => void
  /** Said under the branches. */
  error?: string
  /** Left out where a role decides the rights. */
  rights?: readonly OfferedRight[]
  branches: readonly { id: string; branchName: string }[]
  /** Viewing and managing a branch are ticked apart. */
  levels?: boolean
  /** Offers the switch for all branches. */
  allBranchesLabel?: string
  rightsTitle?: string
  branchesTitle?: string
}

/**
 * What an employee may do, and in which branches.
 *
 *     const form = useFields({ access }, { access: someBranch() })
 *     <AccessFields {...form.field('access')} rights={rights} branches={store.branches} allBranchesLabel="جميع الفروع" />
 */
export function AccessFields(props: AccessFieldsProps) {
  const {
    value,
    onChange,
    error,
    rights = [],
    allBranchesLabel,
    rightsTitle = 'الصلاحيات',
    branchesTitle = 'الفروع',
  } = props
  const groups = [...new Set(rights.map(right => right.group))]
  const grant = (code: string, granted: boolean) =>
    onChange({ ...value, permissions: [...value.permissions.filter(one => one !== code), ...(granted ? [code] : [])] })

  return (
    <div className="@container col-span-full space-y-4">
      <Section title={branchesTitle}>
        {allBranchesLabel && (
          <AppSwitchRow
            label={allBranchesLabel}
            checked={value.allBranches}
            onChange={allBranches => onChange({ ...value, allBranches })}
          />
        )}
        {!(allBranchesLabel && value.allBranches) && <BranchRows {...props} />}
        {error && (
          <p aria-invalid tabIndex={-1} className="text-sm font-medium text-danger outline-none">
            {error}
          </p>
        )}
      </Section>
      {rights.length > 0 && (
        <Section title={rightsTitle}>
          {groups.map(group => (
            <div key={group ?? ''} className={columns}>
              {group && <p className="col-span-full pt-2 text-sm font-bold text-primary-ink">{group}</p>}
              {rights
                .filter(right => right.group === group)
                .map(({ code, label, help }) => (
                  <AppCheckRow
                    key={code}
                    label={label}
                    help={help}
                    checked={value.permissions.includes(code)}
                    onChange={on => grant(code, on)}
                  />
                ))}
            </div>
          ))}
        </Section>
      )}
    </div>
  )
}

const columns = 'grid gap-x-6 @md:grid-cols-2 @2xl:grid-cols-3'

function Section({ title, children }: { title: string; children: ReactNode }) {
  return (
    <fieldset className="min-w-0">
      <legend className="w-full border-b border-line pb-2 font-bold">{title}</legend>
      {children}
    </fieldset>
  )
}

function BranchRows({ value, onChange, branches, levels }: AccessFieldsProps) {
  function choose(branchId: string, sees: boolean, canManage = false) {
    const others = value.branches.filter(one => one.branchId !== branchId)
    onChange({ ...value, branches: sees ? [...others, { branchId, canManage }] : others })
  }
  return (
    <div className={levels ? 'divide-y divide-line' : columns}>
      {branches.map(({ id, branchName }) => {
        const chosen = value.branches.find(one => one.branchId === id)
        if (!levels)
          return <AppCheckRow key={id} label={branchName} checked={!!chosen} onChange={on => choose(id, on)} />
        return (
          <fieldset
            key={id}
            aria-label={branchName}
            className="grid min-w-0 grid-cols-[1fr_auto_auto] items-center gap-x-5"
          >
            <span className="font-medium">{branchName}</span>
            <AppCheckRow label="مشاهدة" checked={!!chosen} onChange={on => choose(id, on)} />
            <AppCheckRow label="إدارة" checked={!!chosen?.canManage} onChange={on => choose(id, true, on)} />
          </fieldset>
        )
      })}
    </div>
  )
}

export const someBranch =
  (message = 'اختر فرعًا واحدًا على الأقل'): Check<AccessValue> =>
  access =>
    !access.allBranches && !access.branches.length && message
