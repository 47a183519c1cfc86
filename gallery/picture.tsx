/** Stands in for a photograph, which the pages get from the server. */
export function Picture({ hue = 140 }: { hue?: number }) {
  return (
    <svg viewBox="0 0 120 90" preserveAspectRatio="xMidYMid slice" aria-hidden="true">
      <rect width="120" height="90" fill={`hsl(${hue} 25% 84%)`} />
      <g fill="none" stroke={`hsl(${hue} 20% 40%)`} strokeWidth="5">
        <circle cx="60" cy="45" r="24" />
        <circle cx="60" cy="45" r="9" />
      </g>
    </svg>
  )
}
