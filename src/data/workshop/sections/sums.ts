/** "4000.00" as 4000. Nothing else is changed, so that an amount is never rounded on its way to the screen. */
export const withoutZeros = (amount: string | number) => String(amount).replace(/^(-?\d+)\.0+$/, '$1')

const sums = ['revenue', 'paidRevenue', 'averageOrderValue', 'collected', 'outstanding']

/** A figure as people read it: sums with their currency, counts as they are. */
export const figureText = (key: string, value: string | number) =>
  sums.includes(key) ? `${withoutZeros(value)} YER` : value
