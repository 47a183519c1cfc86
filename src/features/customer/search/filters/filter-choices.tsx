import type { ReactNode } from 'react'
import type { MarketplaceFacetOption } from '@/data/marketplace/search/catalog-search'
import { AppChip } from '@/ui/fields/toggles'
import type { Icon } from '@/ui/icon'
import { SearchFilterSection } from '@/ui/search/search-filter-sheet'
import type { ChosenFacet } from './search-filters'

export const Chips = ({ children }: { children: ReactNode }) => <div className="flex flex-wrap gap-2">{children}</div>

interface ChoicesProps<Code extends string> {
  labels: Record<Code, string>
  chosen: Code | null
  onChoose: (code: Code | null) => void
}

export function Choices<Code extends string>({ labels, chosen, onChoose }: ChoicesProps<Code>) {
  return (
    <Chips>
      <AppChip label="الكل" selected={chosen === null} onPress={() => onChoose(null)} />
      {(Object.keys(labels) as Code[]).map(code => (
        <AppChip key={code} label={labels[code]} selected={chosen === code} onPress={() => onChoose(code)} />
      ))}
    </Chips>
  )
}

interface FacetSectionProps {
  title: string
  subtitle?: string
  icon: Icon
  /** The label of the chip that clears the choice. */
  all: string
  options: readonly MarketplaceFacetOption[]
  chosen: ChosenFacet | null
  onChoose: (facet: ChosenFacet | null) => void
}

/** What the found offers have to choose from; without that there is no section. */
export function FacetSection({ title, subtitle, icon, all, options, chosen, onChoose }: FacetSectionProps) {
  if (!options.length) return null
  return (
    <SearchFilterSection title={title} subtitle={subtitle} icon={icon}>
      <Chips>
        <AppChip label={all} selected={!chosen} onPress={() => onChoose(null)} />
        {options.slice(0, 14).map(({ value, displayName, count }) => (
          <AppChip
            key={value}
            label={`${displayName} (${count})`}
            selected={chosen?.value === value}
            onPress={() => onChoose({ value, displayName })}
          />
        ))}
      </Chips>
    </SearchFilterSection>
  )
}
