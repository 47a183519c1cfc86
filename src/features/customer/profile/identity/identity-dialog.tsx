import { nothingLeft } from '@/core/http/body'
import { type Identity, profileRepository } from '@/data/profile/profile-repository'
import { ToldTransfer } from '@/shell/frame/sign-out'
import { FormDialog } from '@/shell/saving/form-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppTextField } from '@/ui/fields/app-text-field'
import { mobile, required } from '@/ui/fields/checks'
import { useFields } from '@/ui/fields/use-fields'
import { identityOf } from '../account-rules'
import { codeSentText } from '../use-proof-code'
import { changeAndSignOut, endsAllSessions } from './change-and-sign-out'

/** Proves the phone or the e-mail, or a new one in its place: first the code is sent, then it is confirmed. */
export function IdentityDialog({ type, value, answer }: Pick<Identity, 'type' | 'value'> & Asked<true>) {
  const isEmail = type === 'EMAIL'
  // A sent code counts as a change, so that a stray tap beside the dialog does not lose it.
  const form = useFields(
    { value, otpCode: '', codeSent: false },
    // With a foreign number nobody could sign in again.
    {
      value: isEmail ? required() : mobile(),
      otpCode: (code, { codeSent }) => codeSent && !code.trim() && 'أدخل رمز التحقق',
    },
  )
  const { codeSent } = form.values

  async function send({ value, otpCode, codeSent, ...rest }: typeof form.values) {
    const identity = identityOf(type, value)
    if (!codeSent) return codeSentText(await profileRepository.requestIdentityVerification(identity))
    await changeAndSignOut(
      () => profileRepository.confirmIdentityVerification({ ...nothingLeft(rest), ...identity, otpCode }),
      'تم تحديث الهوية. سجل الدخول مرة أخرى لحماية الحساب',
      isEmail
        ? 'على الأرجح حُفظ بريدك الإلكتروني قبل انقطاع الاتصال. سجّل الدخول برقم جوالك كالمعتاد.'
        : `على الأرجح أصبح رقم حسابك ${identity.value} قبل انقطاع الاتصال. سجّل الدخول بهذا الرقم، لا بالرقم السابق.`,
    )
    return ''
  }

  return (
    <FormDialog
      title={isEmail ? 'إدارة البريد الإلكتروني' : 'إدارة رقم الجوال'}
      form={form}
      send={send}
      // A phone may end the app while the code is read in the messages: it belongs to the new number.
      rest={(_, changes) => changes}
      done={codeSent ? undefined : text => text}
      message={endsAllSessions}
      dependents={<ToldTransfer />}
      lookIn="صفحة الهوية والأمان"
      submitLabel={codeSent ? 'تأكيد' : 'إرسال الرمز'}
      onDone={() => form.set({ codeSent: true })}
      answer={answer}
    >
      <AppTextField
        label={isEmail ? 'البريد الإلكتروني' : 'رقم الجوال بصيغة +967'}
        keyboard={isEmail ? 'email' : 'phone'}
        help={!isEmail && 'سيتم إرسال رمز التحقق عبر SMS'}
        disabled={codeSent}
        {...form.field('value')}
      />
      {codeSent && <AppTextField autoFocus label="رمز التحقق" keyboard="code" {...form.field('otpCode')} />}
      {codeSent && !isEmail && identityOf(type, form.values.value).value !== value && (
        <AppNotice tone="warning">
          يتصل الموصل برقمك السابق حتى تغيّره في عناوينك. وإن كنت تنتظر طلبًا فأخبر المتجر بالجديد.
        </AppNotice>
      )}
    </FormDialog>
  )
}
