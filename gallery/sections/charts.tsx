import type { PdfDocument } from '@/core/exports/pdf-document'
import { toCsv } from '@/core/exports/sheets'
import { toPdf } from '@/core/exports/to-pdf'
import { useExport } from '@/shell/page/use-export'
import { AppButton } from '@/ui/buttons/app-button'
import { AppBarChart } from '@/ui/charts/app-bar-chart'
import { AppDonut } from '@/ui/charts/app-donut'
import { AppLineChart } from '@/ui/charts/app-line-chart'
import { sampleInvoice, sampleLongTable, sampleReport } from '../sample-documents'
import { Piece, Row, States } from './frame'

const month = Array.from({ length: 30 }, (_, index) => ({
  label: `${String(index + 1).padStart(2, '0')}-03`,
  value: index % 7 === 4 ? 0 : 9000 + ((index * 7919) % 41) * 1000,
}))
const week = month.slice(0, 7)
const shares = Object.entries({ نشط: 42, 'قيد المراجعة': 11, 'قرب الانتهاء': 7, منتهي: 9, مرفوض: 3, ملغي: 2 }).map(
  ([label, value]) => ({ label, value }),
)

const documents: [string, PdfDocument][] = [
  ['فاتورة', sampleInvoice],
  ['تقرير', sampleReport],
  ['2000 حركة', sampleLongTable(2000)],
]
const texts = { done: (name: string) => `تم التصدير: ${name}`, failed: (reason: string) => `تعذر التصدير: ${reason}` }

export function Charts() {
  const pdf = useExport(async (document: PdfDocument) => ({ name: 'sample.pdf', bytes: await toPdf(document) }), texts)
  const rows = [['اليوم', 'المبيعات'], ...week.map(day => [day.label, day.value])]
  const csv = useExport(() => ({ name: 'sample.csv', bytes: toCsv(rows) }), texts)
  return (
    <>
      <Piece name="AppBarChart">
        <AppBarChart label="مبيعات الشهر" points={month} />
        <AppBarChart label="مبيعات الأسبوع" points={week} />
      </Piece>
      <Piece name="AppLineChart">
        <States>
          <AppLineChart label="اتجاه الأسبوع" points={week} height={150} />
          <AppLineChart label="اتجاه الشهر" points={month} height={150} />
          <AppLineChart label="يوم واحد" points={week.slice(0, 1)} height={150} />
        </States>
      </Piece>
      <Piece name="AppDonut">
        <States>
          <AppDonut label="حالة الاشتراكات" points={shares} />
          <AppDonut label="بلا اشتراكات" points={[{ label: 'نشط', value: 0 }]} />
        </States>
      </Piece>
      <Piece name="useExport, toPdf, toCsv">
        <Row>
          {documents.map(([label, document]) => (
            <AppButton
              key={label}
              outlined
              label={label}
              busy={pdf.busyWith(document)}
              onPress={() => pdf.run(document)}
            />
          ))}
          <AppButton outlined label="CSV" busy={csv.busy} onPress={() => csv.run()} />
        </Row>
      </Piece>
    </>
  )
}
