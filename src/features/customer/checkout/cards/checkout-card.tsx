import { cx } from '@/ui/cx'
import { useControlled } from '@/ui/fields/use-controlled'
import type { Icon } from '@/ui/icon'
import { isolate } from '@/ui/text/isolate'

export function PolicyRow({ icon: Icon, text }: { icon: Icon; text: string }) {
  return (
    <p className="flex items-start gap-3">
      <Icon aria-hidden className="mt-0.5 size-5 shrink-0 text-primary-ink" />
      <span className="min-w-0">{isolate(text)}</span>
    </p>
  )
}

interface ChoiceTileProps {
  icon: Icon
  title: string
  text?: string
  selected: boolean
  /** Left out when the choice is unavailable; the tile is then dimmed. */
  onChoose?: () => void
}

/** One choice among few, which stand side by side. */
export function ChoiceTile({ icon: Icon, title, text, selected, onChoose }: ChoiceTileProps) {
  const controlled = useControlled()
  return (
    <label
      className={cx(
        'relative flex items-start gap-2 rounded-field border p-3 outline-primary transition has-focus-visible:outline-2',
        selected ? 'border-primary bg-primary-soft/60' : 'border-line',
        onChoose ? 'cursor-pointer' : 'opacity-60',
      )}
    >
      <span className="min-w-0 flex-1">
        <span className="flex items-center gap-2 font-bold">
          <Icon aria-hidden className={cx('size-5 shrink-0', selected ? 'text-primary-ink' : 'text-muted')} />
          {title}
        </span>
        {text && <span className="mt-1 block text-sm text-muted">{text}</span>}
      </span>
      <input
        type="radio"
        checked={selected}
        disabled={!onChoose}
        onChange={controlled(() => onChoose?.())}
        className="mt-0.5 size-5 shrink-0 cursor-[inherit] appearance-none rounded-full border-2 border-field outline-none transition-all checked:border-6 checked:border-primary"
      />
    </label>
  )
}
