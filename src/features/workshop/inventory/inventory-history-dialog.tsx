import { useState } from 'react'
import { lookUp } from '@/core/texts/labels'
import { formatDate } from '@/core/time/time'
import { stockItemQuery } from '@/data/workshop/inventory/inventory-queries'
import { movementTitles, type StockItem, type StockMovement } from '@/data/workshop/inventory/stock-item'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppButton } from '@/ui/buttons/app-button'
import { AppIconContainer } from '@/ui/cards/app-card-details'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { isolate } from '@/ui/text/isolate'
import { Joined } from '@/ui/text/joined'
import OutIcon from '~icons/material-symbols/north-east-rounded'
import InIcon from '~icons/material-symbols/south-west-rounded'

/** The latest movements come with the item; the whole history is asked of the server. */
export function InventoryHistoryDialog({
  item,
  whole = false,
  answer,
}: { item: StockItem; whole?: boolean } & Asked<void>) {
  const [showsAll, setShowsAll] = useState(whole)
  const detail = usePageData({ ...stockItemQuery(item.id), enabled: showsAll })
  return (
    <AppDialog
      kind="sheet"
      title={`سجل حركات ${item.name || 'الصنف'}`}
      onDismiss={() => answer()}
      actions={!showsAll && <AppButton outlined label="كل الحركات" onPress={() => setShowsAll(true)} />}
    >
      {showsAll ? (
        <PageState of={detail}>{({ movements }) => <Movements movements={movements} />}</PageState>
      ) : (
        <>
          <h3 className="font-bold">آخر الحركات</h3>
          <Movements movements={item.movements} />
        </>
      )}
    </AppDialog>
  )
}

function Movements({ movements }: { movements: StockMovement[] }) {
  if (!movements.length) return <p className="py-8 text-center text-muted">لا توجد حركات مسجلة لهذا الصنف.</p>
  return (
    <ul className="divide-y divide-line">
      {movements.map(({ type, quantity, reason, before, after, createdAt, reference }, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: movements have no identifier and no state
        <li key={index} className="flex items-center gap-3 py-2">
          <AppIconContainer
            size="size-9"
            icon={quantity < 0 ? OutIcon : InIcon}
            tone={quantity < 0 ? 'warning' : 'success'}
          />
          <div className="min-w-0 flex-1 text-sm">
            <p className="font-bold">{isolate(lookUp(movementTitles, type) ?? (type || 'حركة'))}</p>
            <p>{isolate(reason || 'بدون ملاحظة')}</p>
            <p className="text-muted">
              <Joined
                parts={[
                  `الرصيد: ${before} ← ${after}`,
                  createdAt ? formatDate(createdAt, 'yyyy-MM-dd HH:mm') : '—',
                  reference && `مرجع ${reference}`,
                ]}
              />
            </p>
          </div>
          <bdi dir="ltr" className="font-bold">
            {quantity > 0 ? `+${quantity}` : quantity}
          </bdi>
        </li>
      ))}
    </ul>
  )
}
