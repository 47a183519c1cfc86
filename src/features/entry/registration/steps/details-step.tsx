import { useStore } from 'zustand'
import { phoneCharacters, phoneHint } from '@/core/phone/phone-field'
import { tr } from '@/core/texts/texts'
import { AppRouteResolver } from '@/shell/navigation/route-resolver'
import { AppButton } from '@/ui/buttons/app-button'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppTextField } from '@/ui/fields/app-text-field'
import { checkDetails } from '../registration-checks'
import type { RegistrationTexts } from '../registration-draft'
import type { RegistrationFlow } from '../registration-flow'
import { BusinessFields } from './business-fields'
import { StepForm } from './step-form'

const typeChoices = [
  { value: 'customer', label: 'role.customer' },
  { value: 'merchant', label: 'role.merchant_owner' },
  { value: 'workshop', label: 'role.workshop_owner' },
] as const

/** `next` is the page that the person wanted when the way led to the sign-in. */
export function DetailsStep({ flow, next }: { flow: RegistrationFlow; next: string | null }) {
  const state = useStore(flow.store)
  const { accountType, texts, busy } = state
  const errors = state.checked ? checkDetails(state) : {}
  const field = (name: keyof RegistrationTexts) => ({
    name,
    value: texts[name],
    onChange: (text: string) => flow.write({ [name]: text }),
    error: errors[name],
  })

  return (
    <StepForm
      flow={flow}
      title={tr('auth.register.title')}
      titleHidden
      text={tr('auth.register.subtitle')}
      onReady={() => flow.sendCode()}
    >
      <AppDropdown
        label={tr('auth.account_type')}
        hint={tr('auth.choose_account_type')}
        value={accountType || null}
        choices={typeChoices.map(({ value, label }) => ({ value, label: tr(label) }))}
        onChange={type => type && flow.chooseType(type)}
      />
      {accountType && (
        <>
          <AppTextField {...field('fullName')} label={tr('auth.full_name')} maxLength={80} />
          <AppTextField
            {...field('phone')}
            label={tr('auth.phone')}
            hint={phoneHint()}
            help={tr('auth.phone.carriers_yemen')}
            keyboard="phone"
            allow={phoneCharacters}
          />
          <AppTextField {...field('email')} label={tr('auth.email')} keyboard="email" />
          {accountType !== 'customer' && <BusinessFields flow={flow} errors={errors} field={field} />}
          <AppButton type="submit" wide label={tr('auth.send_otp')} busy={busy === 'code'} />
        </>
      )}
      <AppButton
        outlined
        wide
        label={tr('auth.back_to_login')}
        href={next ? AppRouteResolver.loginRouteForNext(next) : '/login'}
      />
    </StepForm>
  )
}
