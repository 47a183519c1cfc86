import type { MouseEvent } from 'react'
import type { Address } from '@/core/routes/address'
import { AppButton, AppIconButton } from '@/ui/buttons/app-button'
import { openPage } from '@/ui/buttons/app-link'
import { cx } from '@/ui/cx'
import { choose } from '@/ui/dialogs/choose'
import type { Icon } from '@/ui/icon'
import MoreIcon from '~icons/material-symbols/more-vert'

/** Without `onPress` and `href` it is shown switched off. */
export interface RowAction {
  label: string
  icon?: Icon
  onPress?: () => unknown
  href?: Address
  /** For what deletes, refuses or ends something, or stops it for people who count on it. It asks before it does so. */
  danger?: boolean
  busy?: boolean
}

export type RowActions = readonly (RowAction | false | null | undefined)[]

interface AppActionsProps {
  /** The likeliest first; what the person may not do is `false`. */
  actions: RowActions
  /** How many are buttons. The others open from "المزيد". */
  shown?: number
  className?: string
}

/** What the card that holds the button is called, or the first line of its row. */
function recordAround(button: Element) {
  const row = button.closest('tr, [data-rows] > *')
  const name = row?.querySelector<HTMLElement>('th > *, [data-name]')
  // biome-ignore lint/performance/useDomNodeTextContent: the text alone does not tell where a line ends
  return row?.ariaLabel || row?.firstElementChild?.ariaLabel || name?.innerText.split('\n')[0]
}

/** What can be done with one record: `<AppActions actions={[mayManage && { label: 'قبول', onPress: accept }]} />` */
export function AppActions({ actions, shown = 2, className = 'flex-wrap' }: AppActionsProps) {
  const all = actions.filter(action => !!action)
  if (!all.length) return null
  const more = all.slice(shown)
  const chooseMore = async ({ currentTarget: button }: MouseEvent<HTMLButtonElement>) => {
    const options = more.map(({ label, icon, danger, onPress, href }, value) => ({
      value,
      label,
      icon,
      danger,
      disabled: !onPress && !href,
    }))
    const record = recordAround(button)
    const title = record ? `الإجراءات: ${record}` : 'الإجراءات'
    const action = more[(await choose({ title, options, beside: button })) ?? -1]
    if (action?.href) openPage(action.href)
    else action?.onPress?.()
  }
  const buttons = all.slice(0, shown).map(({ danger, onPress, ...action }, index) => (
    <AppButton
      // biome-ignore lint/suspicious/noArrayIndexKey: a place that offers another step must know it, and rest
      key={index}
      {...action}
      small
      outlined={danger}
      tone={danger ? 'danger' : index ? 'outline' : 'soft'}
      // By the second click of a double click the list may have moved another record under the pointer.
      onPress={onPress && (event => event.detail < 2 && onPress())}
      className={more.length ? 'shrink!' : undefined}
    />
  ))
  return (
    <div className={cx('flex items-center gap-2 print:hidden', className)}>
      {more.length ? buttons.slice(0, -1) : buttons}
      {more.length > 0 && (
        // "المزيد" never stands alone in a row: it keeps the last button, whose label may take two lines.
        <div className="flex max-w-max flex-[1_1_8rem] items-center gap-2">
          {buttons.at(-1)}
          <AppIconButton
            small
            icon={MoreIcon}
            label="المزيد"
            busy={more.some(({ busy }) => busy)}
            onPress={chooseMore}
          />
        </div>
      )}
    </div>
  )
}
