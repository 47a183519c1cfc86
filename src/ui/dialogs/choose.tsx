import { cx } from '@/ui/cx'
import type { Icon } from '@/ui/icon'
import { isolate } from '@/ui/text/isolate'
import CheckIcon from '~icons/material-symbols/check-rounded'
import { AppDialog } from './app-dialog'
import { type Asked, ask } from './ask'

export interface ChoiceOption<Value> {
  value: Value
  label: string
  description?: string
  icon?: Icon
  /** Marks what cannot be taken back. */
  danger?: boolean
  disabled?: boolean
}

interface ChooseProps<Value> {
  title: string
  options: readonly ChoiceOption<Value>[]
  /** The present choice. Left out where the options are actions. */
  selected?: Value | null
  /** The button that was pressed: on a wide screen the choice opens beside it. */
  beside?: Element
}

function ChoiceSheet<Value>({ title, options, selected, beside, answer }: ChooseProps<Value> & Asked<Value>) {
  return (
    <AppDialog kind="sheet" beside={beside} title={title} onDismiss={() => answer()}>
      <div className="-mx-3 -mt-3 grid gap-1">
        {options.map(({ value, label, description, icon: Icon, danger, disabled }) => {
          const chosen = selected !== undefined && value === selected
          return (
            <button
              key={String(value)}
              type="button"
              disabled={disabled}
              aria-pressed={selected === undefined ? undefined : chosen}
              onClick={() => answer(value)}
              className={cx(
                'flex min-h-14 items-center gap-3 rounded-field px-3 py-2 text-start transition-colors hover:bg-veil disabled:opacity-50',
                danger && 'text-danger',
                chosen && 'bg-primary-soft text-primary-ink',
              )}
            >
              {Icon && <Icon aria-hidden className="size-6 shrink-0 opacity-80" />}
              <span className="min-w-0 flex-1">
                <span className="block font-bold">{isolate(label)}</span>
                {description && (
                  <span className={cx('block text-sm', !chosen && 'text-muted')}>{isolate(description)}</span>
                )}
              </span>
              {chosen && <CheckIcon aria-hidden className="size-6 shrink-0" />}
            </button>
          )
        })}
      </div>
    </AppDialog>
  )
}

/** One of a few: how to sort, what to do with a row, where a picture comes from. Nothing when the person backs out. */
export const choose = <Value extends string | number>(question: ChooseProps<Value>) =>
  ask<ChooseProps<Value>, Value>(ChoiceSheet, question)
