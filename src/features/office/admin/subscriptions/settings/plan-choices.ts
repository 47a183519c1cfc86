export const targetTypes = [
  { value: 'MERCHANT', label: 'متجر' },
  { value: 'WORKSHOP', label: 'ورشة' },
  { value: 'BOTH', label: 'الكل' },
]

export const billingPeriods = [
  { value: 'MONTHLY', label: 'شهري' },
  { value: 'YEARLY', label: 'سنوي' },
]

export const planStatuses = [
  { value: 'ACTIVE', label: 'نشط' },
  { value: 'PAUSED', label: 'موقوف' },
  { value: 'ARCHIVED', label: 'مؤرشف' },
]

export const accountTypes = [
  { value: 'BANK', label: 'بنك' },
  { value: 'WALLET', label: 'محفظة' },
  { value: 'CASH_POINT', label: 'نقطة حاسب/صرافة' },
]

export const labelAmong = (choices: readonly { value: string; label: string }[], value: string) =>
  choices.find(choice => choice.value === value)?.label ?? value
