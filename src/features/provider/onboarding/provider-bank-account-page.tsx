import { nothingLeft } from '@/core/http/body'
import { personalDraft } from '@/data/auth/personal-draft'
import { providerOnboardingController } from '@/data/onboarding/provider-onboarding-controller'
import { BankAccountFields, bankAccount } from '@/ui/field-groups/bank-account-fields'
import { useFields } from '@/ui/fields/use-fields'
import { StepForm, WizardStep } from './wizard-step'

const next = '/provider-onboarding/business-hours'

export function ProviderBankAccountPage() {
  return (
    <WizardStep
      step="bank-account"
      title="الحساب البنكي"
      leaveFor={({ application }) => !!application?.hasBankAccount && next}
    >
      {() => <BankAccountForm />}
    </WizardStep>
  )
}

function BankAccountForm() {
  const form = useFields(
    { account: { bankName: '', accountName: '', accountNumber: '', iban: '' } },
    { account: bankAccount('الحقل مطلوب') },
    { draft: personalDraft('brintova.onboarding.bank-account') },
  )
  const save = ({ account, ...rest }: typeof form.values) =>
    providerOnboardingController.createBankAccount({
      ...nothingLeft(rest),
      bankName: account.bankName.trim(),
      accountName: account.accountName.trim(),
      accountNumber: account.accountNumber.trim(),
      iban: account.iban.trim() || null,
    })
  return (
    <StepForm form={form} save={save} next={next} fallback="تعذر حفظ الحساب البنكي">
      <BankAccountFields {...form.field('account')} labels={{ bankName: 'اسم البنك', accountNumber: 'رقم الحساب' }} />
    </StepForm>
  )
}
