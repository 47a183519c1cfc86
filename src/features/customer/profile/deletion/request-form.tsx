import { counted } from '@/core/format/counted'
import { formatMoney } from '@/core/format/number'
import { formatDate } from '@/core/time/time'
import { visitDraft } from '@/data/auth/personal-draft'
import { profileRepository } from '@/data/profile/profile-repository'
import { rewardsSummaryQuery } from '@/data/rewards/rewards-queries'
import { DependentsNotice } from '@/shell/page/dependents-notice'
import { usePageData } from '@/shell/page/use-page-data'
import { useAction } from '@/shell/saving/use-action'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import { type Asked, ask } from '@/ui/dialogs/ask'
import { confirm } from '@/ui/dialogs/confirm'
import { showSnack } from '@/ui/feedback/snack'
import { AppTextField } from '@/ui/fields/app-text-field'
import { AppCheckRow } from '@/ui/fields/toggles'
import { useFields } from '@/ui/fields/use-fields'
import { isolate } from '@/ui/text/isolate'
import PrivacyIcon from '~icons/material-symbols/privacy-tip-outline-rounded'
import WarningIcon from '~icons/material-symbols/warning-outline-rounded'
import { isDeletionPhrase } from '../account-rules'
import { type DeletionStepProps, ProofField, proofCheck, proofOf } from './proof-field'

const longestReason = 500

const kept = visitDraft<{ reason: string }>('brintova.account-deletion')
/** The reason waits while the policy is read. The proof is never stored. */
const draft = { read: kept.read, keep: ({ reason }: { reason?: string }) => kept.keep({ reason }) }

export function RequestForm({ identity, status: { graceDays }, code }: DeletionStepProps) {
  const form = useFields(
    { reason: '', confirmationText: '', proof: '', acknowledgeRetention: false },
    {
      confirmationText: typed => !isDeletionPhrase(typed) && 'اكتب عبارة حذف الحساب كما هي',
      proof: proofCheck(identity),
    },
    { draft },
  )
  const { proof, ...wish } = form.values
  const request = useAction(() => profileRepository.requestAccountDeletion({ ...wish, ...proofOf(identity, proof) }), {
    lookIn: 'صفحة حذف الحساب',
    onDone: ({ scheduledFor }) => void ask(RequestReceived, { scheduledFor }),
  })

  async function submit() {
    if (!form.check()) return
    if (!wish.acknowledgeRetention) return showSnack('يجب الإقرار بسياسة الاحتفاظ')
    const sure = await confirm({
      title: 'التأكيد النهائي',
      message: `سيتم إنهاء الجلسات الأخرى، ويمكنك إلغاء الطلب خلال ${graceDays} يومًا. هل تريد المتابعة؟`,
      dependents: <MoneyLeft />,
      confirmLabel: 'متابعة الحذف',
      cancelLabel: 'تراجع',
      danger: true,
    })
    if (sure) await request.run()
  }

  return (
    <>
      <AppPanel tone="danger" icon={WarningIcon} title="إجراء حساس وغير قابل للتراجع بعد التنفيذ النهائي">
        <p className="mb-2 text-sm">{`يبدأ طلب الحذف بفترة سماح مدتها ${graceDays} يومًا. تُنهى الجلسات الأخرى، وقد تُحفظ السجلات المالية والتدقيقية والنزاعات حسب سياسة الخصوصية والالتزامات النظامية.`}</p>
        <AppButton
          small
          outlined
          icon={PrivacyIcon}
          label="قراءة سياسة الخصوصية والاحتفاظ"
          href="/customer/privacy-policy"
        />
      </AppPanel>
      <AppCard>
        <fieldset disabled={request.busy} className="grid min-w-0 grid-cols-1 gap-4">
          <AppTextField
            label="سبب الحذف (اختياري)"
            lines={3}
            maxLength={longestReason}
            help={`${wish.reason.length}/${longestReason}`}
            {...form.field('reason')}
          />
          <AppTextField label="اكتب: حذف الحساب" {...form.field('confirmationText')} />
          <ProofField
            identity={identity}
            code={code}
            passwordLabel="كلمة المرور الحالية"
            codeLabel="رمز التحقق"
            {...form.field('proof')}
          />
          <AppCheckRow
            label="أقر بأن بعض السجلات المالية والتدقيقية والنزاعات قد تُحفظ للمدة اللازمة وفق السياسة."
            {...form.toggle('acknowledgeRetention')}
          />
        </fieldset>
      </AppCard>
      <AppButton
        tone="danger"
        label={request.busy ? 'جاري إرسال الطلب...' : 'تأكيد حذف الحساب'}
        busy={request.busy}
        disabled={code.busy}
        onPress={submit}
        className="sm:justify-self-end"
      />
    </>
  )
}

function MoneyLeft() {
  const rewards = usePageData(rewardsSummaryQuery())
  return (
    <DependentsNotice of={rewards} what="محفظتك ونقاطك">
      {({ walletBalance, pointsBalance }) => {
        const left = [
          walletBalance > 0 && `في محفظتك ${formatMoney(walletBalance)}.`,
          pointsBalance > 0 && `لديك ${counted(pointsBalance, 'نقطة', 'نقاط')} يمكنك تحويلها إلى المحفظة.`,
        ].filter(Boolean)
        return left.length > 0 && `${left.join(' ')} استخدم رصيدك قبل انتهاء فترة السماح.`
      }}
    </DependentsNotice>
  )
}

function RequestReceived({ scheduledFor, answer }: { scheduledFor: Date | null } & Asked<true>) {
  const text = scheduledFor
    ? `تم تسجيل طلب حذف الحساب. تنتهي فترة السماح في ${formatDate(scheduledFor, 'yyyy-MM-dd')} ويمكنك إلغاء الطلب قبلها.`
    : 'تم إنهاء الجلسات الأخرى وتسجيل طلب حذف الحساب. يمكنك إلغاء الطلب خلال فترة السماح.'
  return (
    <AppDialog
      title="تم استلام طلب الحذف"
      onDismiss={() => answer()}
      actions={<AppButton autoFocus label="حسنًا" onPress={() => answer()} />}
    >
      {isolate(text)}
    </AppDialog>
  )
}
