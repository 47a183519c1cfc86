import { sumOf } from '@/core/format/amounts'
import { returnTermFacts } from '@/data/after-sales/case-labels'
import { merchantAfterSalesRepository as repository } from '@/data/merchant/after-sales/merchant-after-sales-repository'
import { isSaidSound, type MerchantReturnRequest } from '@/data/merchant/after-sales/merchant-cases'
import { FormDialog } from '@/shell/saving/form-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppTextField } from '@/ui/fields/app-text-field'
import { AppSwitchRow } from '@/ui/fields/toggles'
import { useFields } from '@/ui/fields/use-fields'
import { AppFacts } from '@/ui/layout/app-facts'

const staysOut = 'لا تُضاف إلى المخزون.'
const someAreSound = ' إن كان بعضها سليمًا فأضفه من صفحة المخزون بزر «إضافة كمية».'

/** Whoever holds the parts says whether they can be sold again. */
export function ReceiveReturn({ request, answer }: { request: MerchantReturnRequest } & Asked<true>) {
  const form = useFields({ restock: isSaidSound(request), note: '' })
  const hasSeveral = sumOf(request.items, item => item.quantity) > 1
  return (
    <FormDialog
      kind="dialog"
      title="استلام المنتج المرتجع"
      about={request.id}
      form={form}
      send={typed => repository.receiveMerchantReturn(request, typed)}
      done={isBack => {
        if (isBack === undefined) return 'تم تسجيل استلام المرتجع. تأكد من كميته في المخزون.'
        return isBack ? 'تم تسجيل استلام المرتجع وإرجاعه للمخزون' : 'تم تسجيل استلام المرتجع، ولم يُضف إلى المخزون'
      }}
      submitLabel="تأكيد"
      answer={answer}
    >
      <AppFacts
        dense
        facts={[
          ['العميل', request.customerName],
          ['القطع', request.items.map(item => `${item.productName} ×${item.quantity}`).join('، ')],
          ['السبب', request.reason],
          ...returnTermFacts(request).filter(([label]) => label === 'حالة القطعة'),
        ]}
      />
      <AppSwitchRow
        label="سليمة وتعود إلى البيع"
        help={form.values.restock ? 'تُضاف إلى المخزون الآن.' : hasSeveral ? staysOut + someAreSound : staysOut}
        {...form.toggle('restock')}
      />
      <AppTextField label="ملاحظة" hint="حالة المنتج عند الاستلام، ويقرؤها العميل" lines={2} {...form.field('note')} />
    </FormDialog>
  )
}
