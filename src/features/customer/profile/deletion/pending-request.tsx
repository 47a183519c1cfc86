import { serverNow } from '@/core/time/server-now'
import { formatDate } from '@/core/time/time'
import { profileRepository } from '@/data/profile/profile-repository'
import { ToldTransfer } from '@/shell/frame/sign-out'
import { useAction } from '@/shell/saving/use-action'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppPanel } from '@/ui/cards/app-panel'
import { confirm } from '@/ui/dialogs/confirm'
import { useFields } from '@/ui/fields/use-fields'
import { isolate } from '@/ui/text/isolate'
import LogoutIcon from '~icons/material-symbols/logout-rounded'
import PrivacyIcon from '~icons/material-symbols/privacy-tip-outline-rounded'
import ClockIcon from '~icons/material-symbols/schedule-outline-rounded'
import { signOut } from '../sign-out'
import { type DeletionStepProps, ProofField, proofCheck, proofOf } from './proof-field'

const holdReasons = new Map([
  ['active_orders', 'يوجد طلب شراء لم يصل إلى حالة نهائية بعد.'],
  ['active_workshop_bookings', 'يوجد حجز ورشة نشط.'],
  ['active_service_orders', 'يوجد أمر صيانة أو إصلاح نشط.'],
  ['open_refunds', 'يوجد طلب استرداد مالي مفتوح.'],
  ['open_support_or_disputes', 'يوجد طلب دعم أو شكوى/نزاع ما زال مفتوحًا.'],
  ['pending_payments', 'توجد عملية دفع لم تصل إلى حالة نهائية.'],
  ['active_shipments', 'توجد شحنة نشطة مرتبطة بالحساب.'],
  ['active_organization_membership', 'الحساب مرتبط بعضوية نشطة لدى متجر أو ورشة.'],
  ['driver_profile', 'الحساب مرتبط بملف سائق نشط.'],
  ['protected_account_role', 'هذا الحساب مرتبط بدور إداري أو دور مزود خدمة، ولا يمكن تنفيذ حذف عميل عليه.'],
])

const aWeek = 7 * 86_400_000

export function PendingRequest({ identity, status, code }: DeletionStepProps) {
  const form = useFields({ proof: '' }, { proof: proofCheck(identity) })
  const cancel = useAction(() => profileRepository.cancelAccountDeletion(proofOf(identity, form.values.proof)), {
    done: 'تم إلغاء طلب حذف الحساب بنجاح',
    lookIn: 'صفحة حذف الحساب',
    onDone: form.reset,
  })

  async function withdraw() {
    if (!form.check()) return
    const sure = await confirm({
      title: 'إلغاء حذف الحساب',
      message: 'سيعود الحساب إلى الحالة النشطة. هل تريد إلغاء طلب الحذف؟',
      confirmLabel: 'إلغاء الطلب',
      cancelLabel: 'رجوع',
    })
    if (sure) await cancel.run()
  }

  return (
    <>
      <DeletionSchedule status={status} />
      {status.retentionHoldActive && <Obstacles status={status} />}
      <AppCard>
        <ProofField
          identity={identity}
          code={code}
          passwordLabel="كلمة المرور الحالية لإلغاء الطلب"
          codeLabel="رمز التحقق لإلغاء الطلب"
          readOnly={cancel.busy}
          {...form.field('proof')}
        />
      </AppCard>
      <ToldTransfer />
      <div className="flex flex-wrap gap-2 max-sm:*:grow">
        <AppButton
          label={cancel.busy ? 'جاري إلغاء الطلب...' : 'إلغاء طلب حذف الحساب'}
          busy={cancel.busy}
          disabled={code.busy}
          onPress={withdraw}
        />
        <AppButton
          outlined
          icon={LogoutIcon}
          label="تسجيل الخروج مع إبقاء طلب الحذف"
          disabled={cancel.busy || code.busy}
          onPress={() => signOut()}
        />
      </div>
    </>
  )
}

function DeletionSchedule({ status: { retentionHoldActive: held, scheduledFor } }: Pick<DeletionStepProps, 'status'>) {
  const end = scheduledFor ? formatDate(scheduledFor, 'yyyy-MM-dd') : 'بعد انتهاء فترة السماح'
  // What holds the deletion back is known from the first day on.
  const isNear = !scheduledFor || scheduledFor.getTime() - serverNow().getTime() < aWeek
  return (
    <AppPanel tone="warning" title={held ? 'طلب الحذف بانتظار إغلاق الالتزامات النشطة' : 'طلب حذف الحساب قيد الانتظار'}>
      <p className="font-bold">{isolate(`موعد انتهاء فترة السماح: ${end}`)}</p>
      <p className="my-2 text-sm">
        {held && isNear
          ? 'انتهت أو قاربت فترة السماح، لكن التنفيذ النهائي مؤجل بأمان حتى تُغلق المعاملات النشطة المرتبطة بالحساب. لا يتم حذف الطلبات أو المدفوعات الجارية.'
          : 'تم إنهاء الجلسات الأخرى. يمكنك الاستمرار في استخدام هذه الجلسة وإلغاء طلب الحذف خلال فترة السماح قبل التنفيذ النهائي.'}
      </p>
      <AppButton small outlined icon={PrivacyIcon} label="مراجعة سياسة الخصوصية" href="/customer/privacy-policy" />
    </AppPanel>
  )
}

function Obstacles({ status }: Pick<DeletionStepProps, 'status'>) {
  const checkedAt = status.retentionHoldLastCheckedAt
  return (
    <AppPanel
      stack
      edge="warning"
      title="الأسباب التي تؤجل التنفيذ"
      subtitle={checkedAt && `آخر فحص: ${formatDate(checkedAt, 'yyyy-MM-dd HH:mm')}`}
    >
      <ul className="grid gap-2">
        {status.retentionHoldReasons.map(reason => (
          <li key={reason} className="flex gap-2">
            <ClockIcon aria-hidden className="mt-0.5 size-5 shrink-0 text-warning" />
            {holdReasons.get(reason) ?? 'يوجد التزام نشط يجب إغلاقه قبل التنفيذ النهائي.'}
          </li>
        ))}
      </ul>
    </AppPanel>
  )
}
