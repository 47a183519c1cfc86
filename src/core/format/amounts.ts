import { toNumber, toText } from '@/core/read/read'

/** As `toNumber`, and also "1,250.75" and "1,250 YER". */
export const toAmount = (value: unknown) => toNumber(toText(value).replace(/,|YER|ر\.ي/g, ''))

/** Rounded to two decimals, so that 0.1 + 0.2 is 0.3, and 1.5 × 4333.33 is 6500, as on paper. */
export const toCents = (amount: number) => Math.round(Number((amount * 100).toPrecision(15))) / 100

export const sumOf = <Row>(rows: readonly Row[], amountOf: (row: Row) => number) =>
  rows.reduce((sum, row) => sum + amountOf(row), 0)

/** Never without a decimal: "1500.0", "12.25". */
export const decimal = (amount: number) => (Number.isInteger(amount) ? amount.toFixed(1) : String(amount))
