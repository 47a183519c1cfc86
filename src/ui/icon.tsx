import type { ComponentType, SVGProps } from 'react'

/** An icon as `~icons/material-symbols/…-rounded` gives it; it takes its size from the text around it. */
export type Icon = ComponentType<SVGProps<SVGSVGElement>>

/** Draws the one path of an icon. The build puts a call of this in place of each icon's import. */
export const drawPath =
  (path: string): Icon =>
  props => {
    const named = props['aria-label'] ? { 'aria-hidden': undefined } : {}
    return (
      <svg viewBox="0 0 24 24" width="1em" height="1em" aria-hidden="true" {...props} {...named}>
        <path fill="currentColor" d={path} />
      </svg>
    )
  }
