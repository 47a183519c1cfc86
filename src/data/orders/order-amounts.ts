import { toNumber } from '@/core/read/read'

/** The first value above zero, for amounts that the server keeps in several places and fills in only some. */
export const firstPositive = (...values: unknown[]) => values.map(value => toNumber(value) ?? 0).find(one => one > 0)
