import { parseTypedNumber } from '@/core/format/number'
import { recordChoices } from '@/core/texts/labels'
import { personalDraft } from '@/data/auth/personal-draft'
import { workshopInventoryRepository as repository } from '@/data/workshop/inventory/inventory-repository'
import type { MovementType, StockItem } from '@/data/workshop/inventory/stock-item'
import { type Named, onlyOne } from '@/data/workshop/operations/readers'
import { askStockChange } from '@/features/shared/stock/stock-dialog'
import { askReason } from '@/shell/saving/ask-reason'
import { FormDialog } from '@/shell/saving/form-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppTextField } from '@/ui/fields/app-text-field'
import { number, optional, required } from '@/ui/fields/checks'
import { useFields } from '@/ui/fields/use-fields'

export const movementTitles: Record<string, string> & Record<MovementType, string> = {
  RECEIPT: 'استلام مخزون',
  ISSUE: 'صرف لأمر صيانة',
  RETURN: 'إرجاع من أمر صيانة',
  ADJUSTMENT: 'تسوية جرد',
  DAMAGED: 'تسجيل تالف',
}

const count = number({ min: 0, whole: true })

const standing = (item: StockItem) => ({
  name: item.name || 'قطعة',
  stock: `${item.branchName} • الرصيد: ${item.balance} • المحجوز: ${item.reserved}`,
})

/** `orders` are those of the item's branch, for the movements that belong to one. */
export const askMovement = (item: StockItem, type: MovementType, orders?: readonly Named[]) =>
  askStockChange({
    title: movementTitles[type],
    item: standing(item),
    choice: orders && {
      label: 'أمر الصيانة',
      choices: recordChoices(orders),
      missing: 'اختر أمر الصيانة',
      empty: 'لا توجد أوامر صيانة في هذا الفرع.',
    },
    quantity: type === 'ADJUSTMENT' ? { label: 'الرصيد الفعلي الجديد', check: count } : undefined,
    unitCostLabel: type === 'ISSUE' ? 'تكلفة الوحدة - اختيارية' : undefined,
    note: { label: 'السبب أو المرجع' },
    submitLabel: 'حفظ الحركة',
    cancelLabel: 'تراجع',
    danger: type === 'DAMAGED',
    lookIn: 'حركات الصنف',
    send: ({ choice, ...typed }) =>
      repository.createInventoryMovement(item.id, { type, serviceOrderId: choice || null, ...typed }),
  })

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
      send={typed => {
        const [quantity, reorderLevel] = [
          parseTypedNumber(typed.quantity) ?? 0,
          parseTypedNumber(typed.reorderLevel) ?? 0,
        ]
        const part = catalog.find(one => one.id === typed.productId)
        return repository.createInventoryItem({ ...typed, quantity, reorderLevel, note: typed.note.trim() }, part?.name)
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
