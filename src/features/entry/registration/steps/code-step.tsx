import { useStore } from 'zustand'
import { YemenPhoneValidator } from '@/core/phone/yemen-phone'
import { tr } from '@/core/texts/texts'
import { AppButton } from '@/ui/buttons/app-button'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppTextField } from '@/ui/fields/app-text-field'
import { checkCode } from '../registration-checks'
import { hasUnanswered } from '../registration-draft'
import type { RegistrationFlow } from '../registration-flow'
import { StepForm } from './step-form'

export function CodeStep({ flow }: { flow: RegistrationFlow }) {
  const { accountType, texts, busy } = useStore(flow.store)
  const isCustomer = accountType === 'customer'
  const phone = YemenPhoneValidator.tryParse(texts.phone)?.e164 ?? texts.phone

  return (
    <StepForm
      flow={flow}
      title={tr('auth.otp')}
      // The marks keep the plus in front of the number inside the Arabic sentence.
      text={tr('auth.otp.sent_to', { phone: `\u2066${phone}\u2069` })}
      onReady={() => (isCustomer ? flow.register() : flow.continueToDocuments())}
    >
      <CodeField flow={flow} hint={tr('auth.otp_hint')} autoFocus />
      <AppButton
        type="submit"
        wide
        label={tr(isCustomer ? 'auth.create_customer_account' : 'auth.continue_to_documents')}
        busy={busy !== null}
      />
      <BackButton />
    </StepForm>
  )
}

export function CodeField({ flow, hint, autoFocus }: { flow: RegistrationFlow; hint: string; autoFocus?: boolean }) {
  const state = useStore(flow.store)
  const { code, checked, developmentCode, busy } = state
  return (
    <>
      {!busy && hasUnanswered(state) && (
        <AppNotice tone="warning">أُرسل طلبك من قبل ولم يصل الرد. أرسله مرة أخرى لتعرف نتيجته.</AppNotice>
      )}
      {developmentCode && (
        <AppNotice tone="warning">
          {tr('auth.dev_otp')}: {developmentCode}
        </AppNotice>
      )}
      <AppTextField
        name="code"
        label={tr('auth.otp')}
        hint={hint}
        value={code}
        onChange={typed => flow.typeCode(typed)}
        error={checked ? checkCode(code).code : undefined}
        keyboard="code"
        autoFocus={autoFocus}
      />
    </>
  )
}

export const BackButton = () => (
  <AppButton outlined wide label={tr('auth.back_to_previous_step')} onPress={() => history.back()} />
)
