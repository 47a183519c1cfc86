import type { Icon } from '@/ui/icon'
import { isolate } from '@/ui/text/isolate'
import { Joined } from '@/ui/text/joined'

interface FinanceRow {
  title: string
  /** Blank ones are left out. */
  notes: string[]
  amount: string
  icon?: Icon
}

/** A few lines, each with its amount at the end. */
export function FinanceRows({ rows }: { rows: readonly FinanceRow[] }) {
  return (
    <ul className="divide-y divide-line">
      {rows.map(({ title, notes, amount, icon: Icon }, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the lines hold no state, and two may read the same
        <li key={index} className="flex items-center gap-3 py-2">
          {Icon && <Icon aria-hidden className="size-5 shrink-0 text-primary-ink" />}
          <div className="min-w-0 flex-1">
            <div className="font-bold">{isolate(title)}</div>
            <div className="text-sm text-muted">
              <Joined parts={notes.filter(note => note.trim())} />
            </div>
          </div>
          <b className="shrink-0">{isolate(amount)}</b>
        </li>
      ))}
    </ul>
  )
}
