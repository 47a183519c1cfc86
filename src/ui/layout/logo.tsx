/** The mark: the first letter of the name, its dot a nut. */
export function Logo({ className }: { className?: string }) {
  return (
    <svg viewBox="0 0 48 52" role="img" aria-label="برنتوفا" className={className}>
      <path
        d="M6.5 8v7c0 8 7.5 12.5 17.5 12.5S41.5 23 41.5 15V8"
        fill="none"
        stroke="#2c7b37"
        strokeWidth="7"
        strokeLinecap="round"
      />
      <path
        d="m24 33 6.5 3.75v7.5L24 48l-6.5-3.75v-7.5zm0 4.9a2.6 2.6 0 1 0 0 5.2 2.6 2.6 0 0 0 0-5.2"
        fill="#343499"
        fillRule="evenodd"
      />
    </svg>
  )
}
