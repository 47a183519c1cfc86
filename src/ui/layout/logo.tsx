import { logoPaths } from '@/core/theme/logo-paths'

/** The mark: the first letter of the name, its dot a nut. */
export function Logo({ className }: { className?: string }) {
  return (
    <svg viewBox="0 0 48 52" role="img" aria-label="برنتوفا" className={className}>
      <path d={logoPaths.letter} fill="none" stroke="#2c7b37" strokeWidth="7" strokeLinecap="round" />
      <path d={logoPaths.nut} fill="#343499" fillRule="evenodd" />
    </svg>
  )
}
