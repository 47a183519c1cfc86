import { useState } from 'react'
import { planTiers } from '@/data/admin/subscriptions/plans/built-in-features'
import { defaultFeatureCodesFor, optionAllowedForTarget } from '@/data/admin/subscriptions/plans/plan-draft'
import type { SubscriptionFeatureOptionModel } from '@/data/subscriptions/subscription-plan'
import { useSearch } from '@/shell/lists/use-search'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppSearchField } from '@/ui/fields/app-search-field'
import { AppCheckRow, AppChip, AppRemovableChip } from '@/ui/fields/toggles'

type Option = SubscriptionFeatureOptionModel

interface FeatureChooserProps {
  options: readonly Option[]
  targetType: string
  /** The plan's features that have no option here; they stay in the plan. */
  hiddenCodes: readonly string[]
  value: string[]
  onChange: (codes: string[]) => void
}

const tierLabels = { BASIC: 'أساسية', ADVANCED: 'متقدمة', PRO: 'احترافية' }
const modulesShown = 12

export function FeatureChooser({ options, targetType, hiddenCodes, value, onChange }: FeatureChooserProps) {
  const [query, setQuery] = useState('')
  const offered = useSearch(options, query, one => [
    one.code,
    one.titleAr,
    one.titleEn,
    one.group,
    ...one.moduleIds,
  ]).filter(option => optionAllowedForTarget(option, targetType))
  const groups = [...new Set(offered.map(({ group }) => group))]

  const chosen = options.filter(({ code }) => value.includes(code))
  const modules = [...new Set(chosen.flatMap(({ moduleIds }) => moduleIds))].sort()
  const toggle = (code: string, on: boolean) => onChange(on ? [...value, code] : value.filter(one => one !== code))

  return (
    <div className="col-span-full grid grid-cols-1 gap-3">
      <div className="flex flex-wrap gap-2">
        {planTiers.map(tier => (
          <AppChip
            key={tier}
            label={tierLabels[tier]}
            onPress={() => onChange(defaultFeatureCodesFor(options, targetType, tier))}
          />
        ))}
        <AppChip label="مسح الميزات" onPress={() => onChange([])} />
      </div>
      <AppPanel title={`الميزات المختارة: ${chosen.length + hiddenCodes.length}`}>
        <div className="flex flex-wrap items-center gap-2">
          {chosen.map(({ code, label }) => (
            <AppRemovableChip key={code} label={label} onRemove={() => toggle(code, false)} />
          ))}
          {hiddenCodes.map(code => (
            <AppCardStatus key={code} label={code} />
          ))}
          {!chosen.length && <AppCardStatus label="لم يتم اختيار ميزات" tone="warning" />}
        </div>
        {modules.length > 0 && (
          <p className="mt-2 text-xs text-muted">
            الصلاحيات الفعلية:{' '}
            <bdi>{modules.slice(0, modulesShown).join(' • ') + (modules.length > modulesShown ? ' ...' : '')}</bdi>
          </p>
        )}
      </AppPanel>
      <AppSearchField compact hint="بحث داخل الميزات والصلاحيات" value={query} onChange={setQuery} />
      <div className="grid grid-cols-1 gap-3 sm:grid-cols-2">
        {groups.map(group => (
          <AppPanel key={group} title={group}>
            {offered
              .filter(option => option.group === group)
              .map(option => (
                <AppCheckRow
                  key={option.code}
                  label={option.label}
                  help={<FeatureHelp option={option} />}
                  checked={value.includes(option.code)}
                  onChange={on => toggle(option.code, on)}
                />
              ))}
          </AppPanel>
        ))}
      </div>
    </div>
  )
}

const FeatureHelp = ({ option: { description, moduleIds } }: { option: Option }) => (
  <>
    {description}
    {moduleIds.length > 0 && <bdi className="block text-right text-xs">الوحدات: {moduleIds.join(', ')}</bdi>}
  </>
)
