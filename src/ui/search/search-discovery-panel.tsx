import { AppButton, AppIconButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppChip } from '@/ui/fields/toggles'
import CloseIcon from '~icons/material-symbols/close-rounded'
import HistoryIcon from '~icons/material-symbols/history-rounded'
import TrendingIcon from '~icons/material-symbols/trending-up-rounded'

interface SearchDiscoveryPanelProps {
  recent: readonly string[]
  popular: readonly string[]
  onSelect: (text: string) => void
  onRemove: (text: string) => void
  onClear: () => void
}

/** Before anything is typed: what the person searched for lately, and what others do. */
export function SearchDiscoveryPanel({ recent, popular, onSelect, onRemove, onClear }: SearchDiscoveryPanelProps) {
  if (!recent.length && !popular.length) return null
  return (
    <AppCard className="grid animate-enter gap-3">
      {recent.length > 0 && (
        <section aria-label="عمليات البحث الأخيرة">
          <div className="flex items-center justify-between">
            <h3 className="font-bold">عمليات البحث الأخيرة</h3>
            <AppButton small tone="ghost" label="مسح الكل" onPress={onClear} />
          </div>
          <ul>
            {recent.map(text => (
              <li key={text} className="flex items-center">
                <button
                  type="button"
                  onClick={() => onSelect(text)}
                  className="flex min-h-12 min-w-0 flex-1 items-center gap-3 text-start"
                >
                  <HistoryIcon aria-hidden className="size-5 shrink-0 text-muted" />
                  <span className="truncate">{text}</span>
                </button>
                <AppIconButton
                  icon={CloseIcon}
                  label={`إزالة ${text}`}
                  onPress={() => onRemove(text)}
                  className="-me-3 text-muted"
                />
              </li>
            ))}
          </ul>
        </section>
      )}
      {popular.length > 0 && (
        <section aria-label="الأكثر بحثًا">
          <h3 className="mb-2 font-bold">الأكثر بحثًا</h3>
          <div className="flex flex-wrap gap-2">
            {popular.map(text => (
              <AppChip key={text} icon={TrendingIcon} label={text} onPress={() => onSelect(text)} />
            ))}
          </div>
        </section>
      )}
    </AppCard>
  )
}
