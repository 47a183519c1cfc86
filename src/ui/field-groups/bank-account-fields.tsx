import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppTextField } from '@/ui/fields/app-text-field'
import type { Check } from '@/ui/fields/use-fields'
import { useLatestValue } from '@/ui/fields/use-latest-value'

/** A form has the fields whose keys its value has. */
export interface BankAccountValue {
  bankName?: string
  accountName: string
  accountNumber: string
  iban?: string
  /** "BANK", "WALLET" or "CASH_POINT". */
  providerType?: string
}

const usualLabels = {
  bankName: 'اسم البنك/المحفظة',
  accountName: 'اسم صاحب الحساب',
  accountNumber: 'رقم الحساب/المحفظة',
  iban: 'IBAN (اختياري)',
  providerType: 'نوع الحساب',
  BANK: 'بنك',
  WALLET: 'محفظة',
  CASH_POINT: 'نقطة حاسب/صرافة',
}

const needed = ['bankName', 'accountName', 'accountNumber'] as const
const types = ['BANK', 'WALLET', 'CASH_POINT'] as const

interface BankAccountFieldsProps<Value extends BankAccountValue> {
  value: Value
  onChange: (account: Value) => void
  /** Said under each needed field that is blank. */
  error?: string
  labels?: Partial<typeof usualLabels>
}

/**
 * The fields of a bank account or a wallet, for the grid of the form around them.
 *
 *     const form = useFields({ account: { bankName: '', accountName: '', accountNumber: '', iban: '' } }, { account: bankAccount() })
 *     <BankAccountFields {...form.field('account')} />
 */
export function BankAccountFields<Value extends BankAccountValue>(props: BankAccountFieldsProps<Value>) {
  const { value, onChange, error } = props
  const labels = { ...usualLabels, ...props.labels }
  const change = useLatestValue(value, onChange)
  const field = (name: keyof BankAccountValue) => ({
    name,
    label: labels[name],
    value: value[name] ?? '',
    onChange: (text: string | null) => change(now => ({ ...now, [name]: text ?? '' })),
  })
  return (
    <>
      {value.providerType !== undefined && (
        <AppDropdown<string>
          {...field('providerType')}
          choices={types.map(type => ({ value: type, label: labels[type] }))}
          heldLabel={value.providerType}
        />
      )}
      {needed
        .filter(name => value[name] !== undefined)
        .map(name => (
          <AppTextField
            key={name}
            {...field(name)}
            keyboard={name === 'accountNumber' ? 'reference' : 'text'}
            error={value[name]?.trim() ? undefined : error}
          />
        ))}
      {value.iban !== undefined && <AppTextField {...field('iban')} keyboard="reference" />}
    </>
  )
}

export const bankAccount =
  (message = 'هذا الحقل مطلوب'): Check<BankAccountValue> =>
  account =>
    needed.some(name => account[name]?.trim() === '') && message
