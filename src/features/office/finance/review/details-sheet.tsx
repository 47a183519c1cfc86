import { previewKindOf } from '@/core/files/secure-files'
import { codeLabel, dateTimeText, money } from '@/data/finance/finance-labels'
import type { FinanceRecord, ProofFile } from '@/data/finance/finance-record'
import { FileCard } from '@/shell/files/file-card'
import { BrintovaSmartImage } from '@/shell/images/brintova-smart-image'
import { AppButton } from '@/ui/buttons/app-button'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppFacts, ifAny } from '@/ui/layout/app-facts'
import EyeIcon from '~icons/material-symbols/visibility-outline-rounded'
import { RecordStatus } from '../record-columns'
import { detailFields, noteFields } from './detail-fields'

interface DetailsProps {
  record: FinanceRecord
  openFile: (file: ProofFile) => void
}

export function DetailsSheet({ title, answer, ...props }: DetailsProps & { title: string } & Asked<void>) {
  const isProof = props.record.type === 'payment'
  return (
    <AppDialog wide kind="sheet" title={isProof ? 'تفاصيل إثبات الدفع' : title} onDismiss={() => answer()}>
      <div className="grid grid-cols-1 gap-3">
        {isProof ? <ProofDetails {...props} /> : <RecordDetails record={props.record} />}
      </div>
    </AppDialog>
  )
}

function RecordDetails({ record }: Pick<DetailsProps, 'record'>) {
  const fields = detailFields(record.raw)
  return (
    <>
      <p className="text-sm text-muted">عرض مختصر ومنظم للبيانات المهمة فقط.</p>
      {fields.length ? <AppFacts facts={fields} /> : <AppEmptyState title="لا توجد تفاصيل قابلة للعرض." />}
    </>
  )
}

function ProofDetails({ record, openFile }: DetailsProps) {
  const { split, file } = record
  const notes = noteFields(record.raw)
  return (
    <>
      <p className="text-sm text-muted">ملخص واضح للسند، المبلغ، عمولة المنصة، ومستحق التاجر أو الورشة.</p>
      <AppPanel title={record.providerName} trailing={<RecordStatus status={record.status} />}>
        <AppFacts
          facts={[
            ['إجمالي الدفع', money(split.gross)],
            ['عمولة المنصة', money(split.commission)],
            [record.providerType === 'workshop' ? 'صافي الورشة' : 'صافي التاجر', money(split.providerNet)],
            ['الخصومات', money(split.discount)],
          ]}
        />
      </AppPanel>
      {file ? (
        <ProofFilePanel file={file} open={() => openFile(file)} />
      ) : (
        <AppPanel tone="warning" title="لا يوجد سند مرفق">
          لا يمكن اعتماد الدفع بدون سند واضح من العميل.
        </AppPanel>
      )}
      <AppPanel title="بيانات العملية">
        <AppFacts
          facts={[
            ifAny('رقم السند', record.id),
            ifAny('رقم الطلب', record.orderNumber),
            ifAny('رقم الدفع', record.paymentId),
            ['المتجر / الورشة', record.providerName],
            ['طريقة الدفع', codeLabel(record.method) || 'تحويل بنكي / محفظة'],
            ifAny('المحافظة', record.governorate),
            ifAny('المدينة', record.city),
            ifAny('الفرع', record.branch),
            ifAny('رافع السند', record.uploader),
            ifAny('تاريخ الرفع', dateTimeText(record.date)),
          ]}
        />
      </AppPanel>
      {notes.length > 0 && (
        <AppPanel title="ملاحظات وبيانات إضافية">
          <AppFacts facts={notes} />
        </AppPanel>
      )}
    </>
  )
}

function ProofFilePanel({ file, open }: { file: ProofFile; open: () => void }) {
  const hasThumbnail = file.dataUrl && (file.dataUrl.startsWith('data:image/') || previewKindOf(file) === 'image')
  return (
    <AppPanel stack tone="success" title="سند الدفع مرفق" subtitle="افتح السند لمراجعة الصورة أو ملف PDF قبل الاعتماد.">
      <FileCard file={file} onOpen={open} />
      {hasThumbnail && (
        <button type="button" onClick={open} className="relative block h-37 w-full overflow-hidden rounded-field">
          <BrintovaSmartImage source={file.dataUrl} />
          <span className="absolute end-2 bottom-2 rounded-full bg-black/65 px-2.5 py-1 text-xs font-bold text-white">
            تكبير السند
          </span>
        </button>
      )}
      <AppButton icon={EyeIcon} label="فتح سند الدفع" onPress={open} />
    </AppPanel>
  )
}
