import { useState } from 'react'
import { UserFacingError } from '@/core/http/api-exception'
import { watchPage } from '@/core/routes/watch-page'
import type { MaintenanceOrder } from '@/data/maintenance/orders/maintenance-order'
import { workshopInventoryRepository as repository } from '@/data/workshop/inventory/inventory-repository'
import { ordersAt, ordersFor } from '@/data/workshop/inventory/part-orders'
import { isEmptied, type StockItem } from '@/data/workshop/inventory/stock-item'
import type { WorkshopBranch } from '@/data/workshop/operations/workshop-branch'
import { useBranchScope } from '@/shell/rights/use-rights'
import { useAction } from '@/shell/saving/use-action'
import { ask } from '@/ui/dialogs/ask'
import { confirm } from '@/ui/dialogs/confirm'
import { showSnack } from '@/ui/feedback/snack'
import type { RowActions } from '@/ui/lists/app-actions'
import { InventoryHistoryDialog } from './inventory-history-dialog'
import { AddInventoryDialog, askMovement, askReorderLevel, askTransfer } from './stock-dialogs'

const orderChoice = ({ id, code, vehicle, statusLabel }: MaintenanceOrder) => ({
  id,
  code,
  name: [vehicle.shortLabel, statusLabel, code || 'أمر صيانة'].filter(Boolean).join(' • '),
})

export function useStockActions(branches: readonly WorkshopBranch[] = []) {
  const scope = useBranchScope(branches)
  const managed = branches.filter(branch => scope.manages(branch.id))
  const [opening, setOpening] = useState('')
  const remove = useAction((id: string) => repository.deleteInventoryItem(id))

  /** Opens a form once its choices have come; the button named by `key` is busy meanwhile, and the others are off. */
  const opener = <Choices>(key: string, load: () => Promise<Choices>, open: (choices: Choices) => unknown) => ({
    busy: opening === key,
    onPress: opening && opening !== key ? undefined : () => openWith(key, load, open),
  })

  async function openWith<Choices>(key: string, load: () => Promise<Choices>, open: (choices: Choices) => unknown) {
    const isHere = watchPage()
    setOpening(key)
    try {
      const choices = await load()
      if (isHere()) open(choices)
    } catch (error) {
      if (isHere()) showSnack(UserFacingError.message(error), { tone: 'danger' })
    } finally {
      setOpening('')
    }
  }

  const forOrder = (label: string, item: StockItem, type: 'ISSUE' | 'RETURN') => ({
    label,
    ...opener(
      `${type} ${item.id}`,
      () => ordersAt(type, item),
      orders => askMovement(item, type, ordersFor(type, item, orders).map(orderChoice)),
    ),
  })

  async function deleteItem(item: StockItem) {
    if (!isEmptied(item)) return showSnack('لا يمكن حذف الصنف قبل تصفير الرصيد والمحجوز. استخدم التسوية أولًا.')
    const message = `سيتم إزالة ${item.name || 'الصنف'} من مخزون هذا الفرع فقط. السجل التاريخي للحركات سيبقى محفوظًا عند وجوده.`
    if (await confirm({ title: 'حذف صنف المخزون', message, confirmLabel: 'حذف', danger: true }))
      await remove.run(item.id)
  }

  function actionsOf(item: StockItem): RowActions {
    const history = { label: 'كل الحركات', onPress: () => ask(InventoryHistoryDialog, { item, whole: true }) }
    if (!scope.manages(item.branchId)) return [history]
    return [
      { label: 'استلام', onPress: () => askMovement(item, 'RECEIPT') },
      forOrder('صرف لأمر', item, 'ISSUE'),
      forOrder('إرجاع', item, 'RETURN'),
      { label: 'تسوية', onPress: () => askMovement(item, 'ADJUSTMENT') },
      { label: 'تالف', onPress: () => askMovement(item, 'DAMAGED') },
      { label: 'تحويل فرع', onPress: () => askTransfer(item, branches) },
      { label: 'حد التنبيه', onPress: () => askReorderLevel(item) },
      history,
      { label: 'حذف الصنف', danger: true, onPress: () => deleteItem(item), busy: remove.busyWith(item.id) },
    ]
  }

  const add =
    managed.length > 0 &&
    opener(
      'add',
      () => repository.inventoryCatalog(),
      catalog => ask(AddInventoryDialog, { catalog, branches: managed }),
    )

  return { actionsOf, add }
}
