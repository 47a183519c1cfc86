import { percentDoubts } from '@/data/maintenance/orders/estimate-form'
import { repairMoney } from '@/data/maintenance/orders/maintenance-labels'
import { partsHeld, replacementNote } from '@/data/maintenance/orders/maintenance-order'
import { maintenanceOrdersRepository as repository } from '@/data/maintenance/orders/maintenance-repository'
import { isWrittenOn } from '@/data/maintenance/versioned'
import type { OrderProps } from '@/features/shared/maintenance/order-cards'
import { askReason } from '@/shell/saving/ask-reason'
import { useAction } from '@/shell/saving/use-action'
import { AppPanel } from '@/ui/cards/app-panel'
import { choose } from '@/ui/dialogs/choose'
import { confirm } from '@/ui/dialogs/confirm'
import { StepButtons } from '../step-buttons'
import { EstimateEditorDialog } from './dialogs/estimate-editor-dialog'
import { DeliveryDialog, WarrantyDialog } from './dialogs/hand-over-dialogs'
import { askStep, writerOf } from './dialogs/step'
import { TechniciansDialog } from './dialogs/technicians-dialog'
import {
  AfterMediaDialog,
  DiagnosisDialog,
  InspectionDialog,
  ProgressDialog,
  QualityDialog,
} from './dialogs/work-dialogs'

const lookIn = 'أمر الصيانة'
const joined = (...parts: string[]) => parts.filter(Boolean).join(' • ')

export function OrderActions({ order, reloading }: OrderProps & { reloading: boolean }) {
  const send = useAction((estimateId: string) => writerOf(order)(at => repository.sendEstimate(at, estimateId)), {
    done: 'تم إرسال التقدير للعميل',
    lookIn,
  })
  const start = useAction(() => writerOf(order)(at => repository.start(at)), { done: 'بدأ التنفيذ', lookIn })
  const sendCode = useAction(() => writerOf(order)(at => repository.issueDeliveryOtp(at)), {
    done: 'تم إرسال رمز التسليم للعميل',
    lookIn,
  })
  const drafts = order.estimates.filter(one => one.status === 'DRAFT')
  const unanswered = order.estimates.find(one => one.status === 'SENT')

  async function sendEstimate() {
    const options = drafts.map((draft, position) => ({
      value: draft.id,
      label: `التقدير رقم ${draft.revisionNumber || position + 1}`,
      description: joined(`الإجمالي: ${repairMoney(draft.grandTotal, draft.currency)}`, replacementNote(order, draft)),
    }))
    const id = drafts.length === 1 ? drafts[0]?.id : await choose({ title: 'اختر نسخة التقدير', options })
    if (!id) return
    const doubts = drafts.filter(one => one.id === id).flatMap(percentDoubts)
    const total = options.find(one => one.value === id)?.description ?? ''
    const howToChange = doubts.length ? ['لتغيير المبلغ تراجع وافتح «نسخة تقدير جديدة».'] : []
    const isSimple = is('DIAGNOSIS') && !doubts.length && !unanswered
    if (isSimple || (await confirmSending([total, ...doubts, ...howToChange]))) await send.run(id)
  }

  function confirmSending(amounts: string[]) {
    const halts = !is('DIAGNOSIS')
    return confirm({
      title: halts ? 'إيقاف العمل حتى يرد العميل؟' : 'إرسال التقدير بهذه المبالغ؟',
      message: [
        halts && 'إرسال تقدير الآن يعيد الأمر إلى انتظار موافقة العميل.',
        unanswered &&
          `عند العميل تقدير لم يرد عليه بعد: ${repairMoney(unanswered.grandTotal, unanswered.currency)}. هذا يحل محله، فلن يستطيع اعتماده.`,
        ...amounts,
      ]
        .filter(Boolean)
        .join('\n'),
      confirmLabel: 'إرسال التقدير',
      cancelLabel: 'تراجع',
      danger: true,
    })
  }

  function cancel() {
    const write = writerOf(order)
    const parts = [...partsHeld(order)].filter(([, count]) => count > 0).map(([name, count]) => `${name} × ${count}`)
    return askReason({
      title: 'إلغاء أمر الصيانة',
      message: [
        order.paid > 0 &&
          `دفع العميل ${repairMoney(order.paid, order.currency)} على هذا الأمر. الإلغاء لا يعيد إليه المبلغ، فاتفق معه على رده.`,
        parts.length > 0 && `صُرف له من المخزون: ${parts.join('، ')}. الإلغاء لا يعيدها، فسجّل إرجاع ما لم يُركّب منها.`,
      ]
        .filter(Boolean)
        .join('\n'),
      label: 'سبب الإلغاء',
      required: true,
      danger: true,
      cancelLabel: 'تراجع',
      send: reason => write(at => repository.cancel(at, reason)),
      done: 'تم إلغاء أمر الصيانة',
      lookIn: 'أمر الصيانة',
    })
  }

  const is = (...statuses: string[]) => statuses.includes(order.status)
  if (is('DELIVERED', 'CANCELLED')) return null
  const opening = (dialog: Parameters<typeof askStep>[0]) => ({ onPress: () => askStep(dialog, order) })
  const canPrice = is('DIAGNOSIS', 'APPROVED', 'IN_PROGRESS')
  const awaitsCustomer = unanswered !== undefined
  const newest = order.estimates.at(-1)
  const hasNewDraft = newest?.status === 'DRAFT'
  const needsEstimate = is('DIAGNOSIS') && !hasNewDraft && !awaitsCustomer
  const [isWorking, isReady] = [is('IN_PROGRESS'), is('READY_FOR_DELIVERY')]
  // What is sent can no longer be changed, so its total stands beside the button that sends it.
  const draftNote = hasNewDraft
    ? joined(`إجمالي المسودة: ${repairMoney(newest.grandTotal, newest.currency)}`, replacementNote(order, newest))
    : undefined
  return (
    <AppPanel
      stack
      title="الإجراءات المتاحة"
      subtitle={draftNote ?? (awaitsCustomer ? 'التقدير بانتظار رد العميل.' : undefined)}
    >
      <StepButtons
        // A form that began with the order as it was before the last step would take back what that has saved.
        disabled={reloading && isWrittenOn(order)}
        steps={[
          is('DRAFT', 'INSPECTION') && {
            label: 'الفحص الأولي والصور قبل',
            next: is('DRAFT'),
            ...opening(InspectionDialog),
          },
          (is('INSPECTION') || canPrice) && { label: 'التشخيص', next: is('INSPECTION'), ...opening(DiagnosisDialog) },
          canPrice && { label: 'نسخة تقدير جديدة', next: needsEstimate, ...opening(EstimateEditorDialog) },
          drafts.length > 0 && {
            label: 'إرسال التقدير للعميل',
            next: is('DIAGNOSIS') && hasNewDraft,
            onPress: sendEstimate,
            busy: send.busy,
          },
          is('APPROVED', 'IN_PROGRESS') && { label: 'إسناد الفنيين', ...opening(TechniciansDialog) },
          is('APPROVED') && { label: 'بدء التنفيذ', next: true, onPress: start.run, busy: start.busy },
          isWorking && { label: 'تحديث تقدم العمل', ...opening(ProgressDialog) },
          isWorking && { label: 'صور بعد الصيانة', ...opening(AfterMediaDialog) },
          isWorking && { label: 'الاختبار وفحص الجودة', next: true, ...opening(QualityDialog) },
          is('QUALITY_CHECK') && { label: 'الضمان والفاتورة والجاهزية', next: true, ...opening(WarrantyDialog) },
          isReady && { label: 'إرسال رمز التسليم', next: !order.delivery, onPress: sendCode.run, busy: sendCode.busy },
          isReady && { label: 'تأكيد التسليم', next: true, ...opening(DeliveryDialog) },
          { label: 'إلغاء الأمر', danger: true, onPress: cancel },
        ]}
      />
    </AppPanel>
  )
}
