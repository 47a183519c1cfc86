import type { CustomerIdentityModel } from '@/data/profile/account-models'
import { profileRepository } from '@/data/profile/profile-repository'
import { ToldTransfer } from '@/shell/frame/sign-out'
import { FormDialog } from '@/shell/saving/form-dialog'
import { AppButton } from '@/ui/buttons/app-button'
import type { Asked } from '@/ui/dialogs/ask'
import { AppTextField } from '@/ui/fields/app-text-field'
import { useFields } from '@/ui/fields/use-fields'
import SendIcon from '~icons/material-symbols/sms-outline-rounded'
import { isStrongPassword } from '../account-rules'
import { useProofCode } from '../use-proof-code'
import { changeAndSignOut, endsAllSessions } from './change-and-sign-out'

const passwordRule = 'استخدم 8 أحرف على الأقل مع حرف كبير وصغير ورقم'

export function PasswordDialog({ identity, answer }: { identity: CustomerIdentityModel } & Asked<true>) {
  const { passwordEnabled } = identity
  const code = useProofCode(identity, 'رمز التطوير: ')
  const form = useFields(
    { currentPassword: '', newPassword: '', confirmation: '', otpCode: '' },
    {
      newPassword: password => !isStrongPassword(password) && passwordRule,
      confirmation: (again, { newPassword }) => again !== newPassword && 'تأكيد كلمة المرور غير مطابق',
    },
  )

  async function send({ confirmation, ...change }: typeof form.values) {
    await changeAndSignOut(
      () => profileRepository.changePassword(change),
      'تم تغيير كلمة المرور. سجل الدخول مرة أخرى',
      `على الأرجح تغيّرت كلمة المرور قبل انقطاع الاتصال. سجّل الدخول برقم جوالك ${identity.phone}.`,
    )
  }

  return (
    <FormDialog
      title={passwordEnabled ? 'تغيير كلمة المرور' : 'إنشاء كلمة مرور'}
      form={form}
      send={send}
      message={endsAllSessions}
      dependents={<ToldTransfer />}
      lookIn="صفحة الهوية والأمان"
      disabled={code.busy}
      answer={answer}
    >
      {passwordEnabled && (
        <AppTextField label="كلمة المرور الحالية" keyboard="password" {...form.field('currentPassword')} />
      )}
      <AppTextField
        label="كلمة المرور الجديدة"
        keyboard="new-password"
        help={passwordRule}
        {...form.field('newPassword')}
      />
      <AppTextField label="تأكيد كلمة المرور" keyboard="new-password" {...form.field('confirmation')} />
      {!passwordEnabled && (
        <>
          <AppTextField label="رمز التحقق" keyboard="code" {...form.field('otpCode')} />
          <AppButton
            outlined
            icon={SendIcon}
            label={code.sent ? 'تم إرسال الرمز' : 'إرسال رمز التحقق'}
            busy={code.busy}
            onPress={code.sent ? undefined : code.send}
          />
        </>
      )}
    </FormDialog>
  )
}
