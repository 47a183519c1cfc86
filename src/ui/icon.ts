import type { ComponentType, SVGProps } from 'react'

/** An icon as `~icons/material-symbols/…-rounded` gives it; it takes its size from the text around it. */
export type Icon = ComponentType<SVGProps<SVGSVGElement>>
