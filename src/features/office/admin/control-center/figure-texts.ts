import { formatMoney, formatNumber } from '@/core/format/number'
import type { ControlFigures } from '@/data/admin/control-center/control-figures'
import { usersCountText } from '@/data/admin/users/admin-user'

const unknown = '...'

export type FigureName = keyof ControlFigures

export function figureText(figures: ControlFigures, name: FigureName) {
  const figure = figures[name]
  if (figure === undefined) return unknown
  if (name === 'usersTotal') return usersCountText(figure)
  const format = { grouped: true }
  return name.endsWith('Revenue') ? formatMoney(figure, 'ريال يمني', format) : formatNumber(figure, format)
}
