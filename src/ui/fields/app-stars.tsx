import { cx } from '@/ui/cx'
import StarIcon from '~icons/material-symbols/star-rounded'
import { useControlled } from './use-controlled'

const five = [1, 2, 3, 4, 5]

/** Shows a rating, rounded to half a star. */
export function AppStars({ value, className }: { value: number; className?: string }) {
  const filled = Math.round(Math.min(5, Math.max(0, value)) * 2) * 10
  const row = five.map(star => <StarIcon key={star} className="size-[1.2em]" />)
  return (
    <span
      role="img"
      aria-label={`${value} من 5`}
      className={cx('relative inline-flex shrink-0 text-muted/35', className)}
    >
      {row}
      <span
        className="absolute inset-y-0 start-0 flex overflow-hidden text-star *:shrink-0"
        style={{ width: `${filled}%` }}
      >
        {row}
      </span>
    </span>
  )
}

interface AppStarsFieldProps {
  label: string
  value: number
  onChange: (value: number) => void
}

export function AppStarsField({ label, value, onChange }: AppStarsFieldProps) {
  const controlled = useControlled()
  return (
    <div role="radiogroup" aria-label={label} className="inline-flex">
      {five.map(star => (
        <label key={star} className="relative grid size-12 cursor-pointer place-items-center">
          <input
            type="radio"
            checked={star === value}
            onChange={controlled(() => onChange(star))}
            aria-label={`${star} من 5`}
            className="absolute inset-1 appearance-none rounded-full"
          />
          <StarIcon aria-hidden className={cx('size-9', star <= value ? 'text-star' : 'text-muted/35')} />
        </label>
      ))}
    </div>
  )
}
