import { useQuery } from '@tanstack/react-query'
import type { Address } from '@/core/routes/address'
import { go } from '@/core/routes/go'
import { workshopMaintenanceOrderQuery } from '@/data/maintenance/orders/maintenance-queries'
import { queryClient } from '@/data/query/query-client'
import { type FinanceRecord, financeFacts, mayBePartlyPaid } from '@/data/workshop/sections/finance-record'
import type { workshopFinanceQuery } from '@/data/workshop/sections/sections-queries'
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
import { useWorkshopName } from '../own-workshop'
import { useOrderLink } from '../sections/use-order-link'

type FinanceList = ReturnType<typeof workshopFinanceQuery>

interface FinanceDetailsProps extends Asked<Address> {
  record: FinanceRecord
  list: FinanceList
}

function FinanceDetails({ record: opened, list, answer }: FinanceDetailsProps) {
  const { data: latest } = useQuery({ ...list, enabled: false })
  const record = latest?.items.find(one => one.id === opened.id) ?? opened
  const order = useOrderLink()(record.orderId)
  const asksOrder = mayBePartlyPaid(record) && order !== undefined
  const repairQuery = workshopMaintenanceOrderQuery(record.orderId)
  const repair = usePageData({ ...repairQuery, enabled: asksOrder })
  const workshopName = useWorkshopName()
  const exportInvoice = useExport(
    async () => {
      // What is paid may still be on its way, and no invoice goes out without it.
      const payments = asksOrder ? await queryClient.fetchQuery(repairQuery) : undefined
      return { name: invoiceFileName(record), bytes: await buildWorkshopInvoicePdf(record, workshopName, payments) }
    },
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
      <AppFacts facts={financeFacts(record, repair.data)} blank="—" />
    </AppDialog>
  )
}

/** `list` is where the record stands, so that it goes on as the list does. */
export async function showFinanceDetails(record: FinanceRecord, list: FinanceList) {
  const order = await ask<{ record: FinanceRecord; list: FinanceList }, Address>(FinanceDetails, { record, list })
  if (order) go(order)
}
