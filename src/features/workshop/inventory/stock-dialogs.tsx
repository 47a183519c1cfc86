import { parseTypedNumber } from '@/core/format/number'
import { nothingLeft } from '@/core/http/body'
import { recordChoices } from '@/core/texts/labels'
import { personalDraft } from '@/data/auth/personal-draft'
import { BalanceMoved, workshopInventoryRepository as repository } from '@/data/workshop/inventory/inventory-repository'
import { type MovementType, movementTitles, type StockItem } from '@/data/workshop/inventory/stock-item'
import { type Named, onlyOne } from '@/data/workshop/operations/readers'
import { askStockChange } from '@/features/shared/stock/stock-dialog'
import { askReason } from '@/shell/saving/ask-reason'
import { FormDialog } from '@/shell/saving/form-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppTextField } from '@/ui/fields/app-text-field'
import { number, optional, required } from '@/ui/fields/checks'
import { useFields } from '@/ui/fields/use-fields'

const count = number({ min: 0, whole: true })

const standing = (item: StockItem) => ({
  name: item.name || 'قطعة',
  stock: `${item.branchName} • الرصيد: ${item.balance} • المحجوز: ${item.reserved}`,
})

export type OrderChoice = Named & { code: string }

/** `orders` are those of the item's branch, for the movements that belong to one. */
export function askMovement(item: StockItem, type: MovementType, orders?: readonly OrderChoice[]) {
  const isCount = type === 'ADJUSTMENT'
  let seen = item.balance
  return askStockChange({
    title: movementTitles[type],
    item: standing(item),
    choice: orders && {
      label: 'أمر الصيانة',
      choices: recordChoices(orders),
      missing: 'اختر أمر الصيانة',
      empty:
        type === 'RETURN' ? 'لا توجد قطع مصروفة من هذا الصنف لإرجاعها.' : 'لا توجد أوامر صيانة مفتوحة في هذا الفرع.',
    },
    quantity: isCount ? { label: 'الرصيد الفعلي الجديد', check: count } : undefined,
    unitCostLabel: type === 'ISSUE' ? 'تكلفة الوحدة - اختيارية' : undefined,
    note: { label: 'السبب أو المرجع' },
    submitLabel: 'حفظ الحركة',
    cancelLabel: 'تراجع',
    danger: type === 'DAMAGED',
    lookIn: 'حركات الصنف',
    send({ choice, ...typed }) {
      const movement = { type, order: orders?.find(one => one.id === choice), ...typed }
      return repository.createInventoryMovement(item.id, movement, isCount ? seen : undefined).catch(error => {
        // They have read the new balance now, so the next press counts against that.
        if (error instanceof BalanceMoved) seen = error.balance
        throw error
      })
    },
  })
}

export const askTransfer = (item: StockItem, branches: readonly Named[]) =>
  askStockChange({
    title: 'تحويل مخزون بين الفروع',
    item: standing(item),
    choice: {
      label: 'الفرع المستلم',
      choices: recordChoices(branches.filter(branch => branch.id !== item.branchId)),
      missing: 'اختر الفرع المستلم',
      empty: 'لا يوجد فرع آخر للتحويل إليه.',
    },
    note: { label: 'ملاحظة' },
    submitLabel: 'تحويل',
    cancelLabel: 'تراجع',
    lookIn: 'حركات الصنف',
    send: ({ choice, quantity, note }) =>
      repository.transferInventory(item.id, { targetBranchId: choice, quantity, note }),
  })

export const askReorderLevel = (item: StockItem) =>
  askReason({
    title: 'حد التنبيه بالنقص',
    message: [item.name, item.branchName].filter(Boolean).join(' • '),
    label: 'حد إعادة الطلب',
    text: String(item.reorderLevel),
    keyboard: 'number',
    check: count,
    submitLabel: 'حفظ',
    cancelLabel: 'تراجع',
    lookIn: 'المخزون',
    send: typed => repository.updateInventoryReorderLevel(item.id, parseTypedNumber(typed) ?? 0, item.reorderLevel),
  })

interface AddInventoryProps extends Asked<true> {
  catalog: readonly Named[]
  branches: readonly Named[]
}

export function AddInventoryDialog({ catalog, branches, answer }: AddInventoryProps) {
  const form = useFields(
    { productId: onlyOne(catalog), branchId: onlyOne(branches), quantity: '0', reorderLevel: '2', note: '' },
    {
      productId: required('اختر القطعة'),
      branchId: required('اختر الفرع'),
      quantity: optional(count),
      reorderLevel: optional(count),
    },
    { draft: personalDraft('brintova.new-workshop-part') },
  )
  return (
    <FormDialog
      title="إضافة صنف للمخزون الداخلي"
      form={form}
      send={({ productId, branchId, quantity, reorderLevel, note, ...rest }) => {
        const item = {
          ...nothingLeft(rest),
          productId,
          branchId,
          quantity: parseTypedNumber(quantity) ?? 0,
          reorderLevel: parseTypedNumber(reorderLevel) ?? 0,
          note: note.trim(),
        }
        return repository.createInventoryItem(item, catalog.find(one => one.id === productId)?.name)
      }}
      submitLabel="إضافة"
      done="تمت إضافة الصنف"
      lookIn="المخزون"
      cancelLabel="تراجع"
      answer={answer}
    >
      <AppDropdown label="القطعة" choices={recordChoices(catalog)} {...form.choice('productId')} />
      <AppDropdown label="الفرع" choices={recordChoices(branches)} {...form.choice('branchId')} />
      <div className="grid grid-cols-2 gap-3">
        <AppTextField label="الرصيد الافتتاحي" keyboard="number" {...form.field('quantity')} />
        <AppTextField label="حد التنبيه" keyboard="number" {...form.field('reorderLevel')} />
      </div>
      <AppTextField label="مرجع أو ملاحظة" {...form.field('note')} />
    </FormDialog>
  )
}
