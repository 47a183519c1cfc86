import { fullWeek } from '@/core/time/week-hours'
import { AppButton } from '@/ui/buttons/app-button'
import { AccessFields, type AccessValue, someBranch } from '@/ui/field-groups/access-fields'
import { BankAccountFields, bankAccount } from '@/ui/field-groups/bank-account-fields'
import { ProviderChooser } from '@/ui/field-groups/provider-chooser'
import { anyProvider } from '@/ui/field-groups/provider-filter'
import { WeekHoursField, weekHours } from '@/ui/field-groups/week-hours-field'
import { useFields } from '@/ui/fields/use-fields'
import { Piece, States } from './frame'

const week = fullWeek([], { openTime: '09:00', closeTime: '21:00', closedDay: 5 }).slice(3)
const account = { providerType: 'BANK', bankName: '', accountName: 'متجر النور', accountNumber: '', iban: '' }
const access: AccessValue = { permissions: ['products.view'], allBranches: false, branches: [] }

const rights = [
  { code: 'products.view', label: 'عرض المنتجات', group: 'المنتجات' },
  { code: 'products.manage', label: 'إدارة المنتجات', help: 'إضافة وتعديل وأرشفة المنتجات.', group: 'المنتجات' },
  { code: 'orders.view', label: 'عرض الطلبات', group: 'الطلبات' },
]
const branches = [
  { id: '1', branchName: 'الفرع الرئيسي' },
  { id: '2', branchName: 'فرع حدة' },
]
const places = [
  { governorate: 'أمانة العاصمة', city: 'صنعاء', district: 'السبعين', branch: 'فرع حدة', provider: 'متجر النور' },
  { governorate: 'عدن', city: 'عدن', district: 'المنصورة', branch: 'فرع إنماء', provider: 'بحر العرب' },
]

export function FieldGroups() {
  const form = useFields(
    { week, account, access, ...anyProvider },
    { week: weekHours(), account: bankAccount(), access: someBranch() },
  )
  return (
    <>
      <Piece name="WeekHoursField">
        <WeekHoursField {...form.field('week')} />
      </Piece>
      <Piece name="BankAccountFields">
        <States>
          <BankAccountFields {...form.field('account')} />
        </States>
      </Piece>
      <Piece name="AccessFields">
        <States>
          <div>
            <AccessFields
              {...form.field('access')}
              rights={rights}
              branches={branches}
              allBranchesLabel="جميع الفروع"
            />
          </div>
          <div>
            <AccessFields {...form.field('access')} branches={branches} levels />
          </div>
        </States>
      </Piece>
      <Piece name="ProviderChooser">
        <States>
          <ProviderChooser places={places} value={form.values} onChange={form.set} />
        </States>
      </Piece>
      <AppButton label="تحقق" onPress={form.check} />
    </>
  )
}
