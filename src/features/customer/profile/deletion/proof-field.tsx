import type { AccountDeletionStatusModel, CustomerIdentityModel } from '@/data/profile/account-models'
import { AppButton } from '@/ui/buttons/app-button'
import { AppTextField, type AppTextFieldProps } from '@/ui/fields/app-text-field'
import type { Check } from '@/ui/fields/use-fields'
import type { ProofCode } from '../use-proof-code'

export interface DeletionStepProps {
  identity: CustomerIdentityModel
  status: AccountDeletionStatusModel
  code: ProofCode
}

export const proofCheck = ({ passwordEnabled }: CustomerIdentityModel): Check =>
  passwordEnabled
    ? password => !password && 'اكتب كلمة المرور الحالية'
    : code => code.trim().length < 4 && 'أدخل رمز التحقق'

export const proofOf = ({ passwordEnabled }: CustomerIdentityModel, typed: string) =>
  passwordEnabled ? { currentPassword: typed } : { otpCode: typed }

interface ProofFieldProps extends Omit<DeletionStepProps, 'status'>, AppTextFieldProps {
  passwordLabel: string
  codeLabel: string
}

/** The password where the account has one, else a code with the button that sends it. */
export function ProofField({ identity, code, passwordLabel, codeLabel, ...field }: ProofFieldProps) {
  if (identity.passwordEnabled) return <AppTextField label={passwordLabel} keyboard="password" {...field} />
  return (
    <div className="grid grid-cols-1 gap-2">
      <AppTextField label={codeLabel} keyboard="code" {...field} />
      <div className="flex flex-wrap items-center justify-between gap-2">
        <p className="text-sm text-muted">
          سيُرسل الرمز إلى <bdi dir="ltr">{identity.isEmailVerified ? identity.emailMasked : identity.phoneMasked}</bdi>
        </p>
        <AppButton
          small
          tone="soft"
          label={code.sent ? 'إعادة الإرسال' : 'إرسال الرمز'}
          busy={code.busy}
          disabled={field.readOnly}
          onPress={code.send}
        />
      </div>
    </div>
  )
}
