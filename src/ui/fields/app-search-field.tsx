import { type SyntheticEvent, useEffect, useRef } from 'react'
import { AppIconButton } from '@/ui/buttons/app-button'
import { cx } from '@/ui/cx'
import { AppCountBadge } from '@/ui/feedback/app-count-badge'
import { Spinner } from '@/ui/feedback/spinner'
import CloseIcon from '~icons/material-symbols/close-rounded'
import SearchIcon from '~icons/material-symbols/search-rounded'
import TuneIcon from '~icons/material-symbols/tune-rounded'
import { useUnfinishedWord } from './use-controlled'
import { useLetterFirst } from './use-letter-first'

interface AppSearchFieldProps {
  value: string
  onChange: (text: string) => void
  onSubmit?: (text: string) => void
  /** After the text was emptied, which `onChange` has already told. */
  onClear?: () => void
  hint?: string
  /** Shows the filter button, with the number of filters in use. */
  onFilter?: () => void
  filterCount?: number
  /** A search is under way. */
  loading?: boolean
  compact?: boolean
  autoFocus?: boolean
  className?: string
  'aria-label'?: string
}

export function AppSearchField(props: AppSearchFieldProps) {
  const { value, onChange, onSubmit, onClear, hint = 'بحث', onFilter, filterCount = 0, loading, compact } = props
  const input = useRef<HTMLInputElement>(null)
  const { text, type, tell, flush } = useLetterFirst(value, onChange)
  const word = useUnfinishedWord(text)
  const { autoFocus } = props

  function change(event: SyntheticEvent<HTMLInputElement>) {
    word.follow(event)
    // Copied text brings invisible marks along. A page that acts on Enter must know the whole text by then.
    const typed = event.currentTarget.value.replace(/\p{Cf}/gu, '')
    if (onSubmit) tell(typed)
    else type(typed)
  }

  useEffect(() => {
    if (autoFocus) input.current?.focus()
  }, [autoFocus])

  return (
    <form
      role="search"
      onSubmit={event => {
        event.preventDefault()
        input.current?.blur()
        onSubmit?.(value)
      }}
      className={cx(
        'flex items-center rounded-field border border-field bg-surface ps-3.5 pe-0.5 transition-colors focus-within:border-primary focus-within:outline-2 focus-within:-outline-offset-1 focus-within:outline-primary',
        compact ? 'min-h-12' : 'min-h-13',
        props.className,
      )}
    >
      {loading ? (
        <Spinner className="size-6 shrink-0 text-muted" />
      ) : (
        <SearchIcon aria-hidden className="size-6 shrink-0 text-muted" />
      )}
      <input
        ref={input}
        type="search"
        enterKeyHint="search"
        autoComplete="off"
        value={word.shown}
        placeholder={hint}
        aria-label={props['aria-label'] ?? hint}
        onChange={change}
        onCompositionEnd={change}
        onBlur={flush}
        // It narrows a moment after it was left, or the filter button would leave from under the finger that presses it.
        className="min-h-12 w-0 min-w-0 flex-1 bg-transparent px-3 transition-[min-width] delay-300 duration-0 not-placeholder-shown:min-w-26 focus:min-w-26 focus:delay-0 text-ellipsis outline-none placeholder:text-muted [&::-webkit-search-cancel-button]:hidden"
      />
      {text.trim() && (
        <AppIconButton
          icon={CloseIcon}
          label="مسح البحث"
          className="text-muted"
          onPress={() => {
            tell('')
            onClear?.()
            input.current?.focus()
          }}
        />
      )}
      {onFilter && (
        <AppCountBadge count={filterCount} label="">
          <AppIconButton
            icon={TuneIcon}
            label="تصفية النتائج"
            onPress={onFilter}
            className={cx(filterCount > 0 && 'bg-primary-soft text-primary-ink')}
          />
        </AppCountBadge>
      )}
    </form>
  )
}
