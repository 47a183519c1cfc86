import type { Address } from '@/core/routes/address'
import { go } from '@/core/routes/go'
import { workshopMaintenanceOrderQuery } from '@/data/maintenance/orders/maintenance-queries'
import { type FinanceRecord, financeFacts } from '@/data/workshop/sections/finance-record'
import { buildWorkshopInvoicePdf, invoiceFileName } from '@/data/workshop/sections/workshop-reports-export'
import { useExport } from '@/shell/page/use-export'
import { usePageData } from '@/shell/page/use-page-data'
import { AppButton } from '@/ui/buttons/app-button'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import { type Asked, ask } from '@/ui/dialogs/ask'
import { StaleNotice } from '@/ui/feedback/stale-notice'
import { AppFacts } from '@/ui/layout/app-facts'
import ToolIcon from '~icons/material-symbols/build-outline-rounded'
import PdfIcon from '~icons/material-symbols/picture-as-pdf-outline-rounded'
import { useOrderLink } from '../sections/use-order-link'

function FinanceDetails({ record, answer }: { record: FinanceRecord } & Asked<Address>) {
  const order = useOrderLink()(record.orderId)
  const mayBePartlyPaid = ['ISSUED', 'CANCELLED'].includes(record.status) && order !== undefined
  const repair = usePageData({ ...workshopMaintenanceOrderQuery(record.orderId), enabled: mayBePartlyPaid })
  const collection = { paid: String(repair.data?.paid ?? ''), balance: String(repair.data?.balance ?? '') }
  const exportInvoice = useExport(
    async () => ({
      name: invoiceFileName(record),
      bytes: await buildWorkshopInvoicePdf(record, mayBePartlyPaid ? collection : undefined),
    }),
    {
      done: name => `تم حفظ الفاتورة: ${name}`,
      unsaved: 'تعذر حفظ الفاتورة',
      failed: reason => `تعذر تصدير الفاتورة: ${reason}`,
    },
  )
  return (
    <AppDialog
      kind="sheet"
      title="تفاصيل السجل المالي"
      onDismiss={() => answer()}
      actions={
        (record.isInvoice || order) && (
          <>
            {record.isInvoice && (
              <AppButton
                icon={PdfIcon}
                label="تحميل PDF"
                busy={exportInvoice.busy}
                onPress={() => exportInvoice.run()}
              />
            )}
            {order && <AppButton outlined icon={ToolIcon} label="فتح أمر الصيانة" onPress={() => answer(order)} />}
          </>
        )
      }
    >
      {repair.error && <StaleNotice message="تعذر تحميل الدفعات" onRetry={repair.reload} retrying={repair.reloading} />}
      <AppFacts facts={financeFacts(record, mayBePartlyPaid ? collection : undefined)} blank="—" />
    </AppDialog>
  )
}

export async function showFinanceDetails(record: FinanceRecord) {
  const order = await ask<{ record: FinanceRecord }, Address>(FinanceDetails, { record })
  if (order) go(order)
}
