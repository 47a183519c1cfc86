import { tr } from '@/core/texts/texts'
import type { BankAccount } from '@/data/admin/payments/accounts/bank-account'
import { providerTypeLabel } from '@/data/admin/payments/payment-labels'
import { useAuth } from '@/data/auth/auth-controller'
import { mayPayOut } from '@/data/finance/finance-rights'
import { dotted, NotLoaded } from '@/features/office/finance/parts/figures'
import { useFollowing } from '@/shell/lists/use-following'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { ask } from '@/ui/dialogs/ask'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppExpander } from '@/ui/layout/app-expander'
import { SectionTitle } from '@/ui/layout/section-title'
import { AppList } from '@/ui/lists/app-list'
import type { Columns } from '@/ui/lists/columns'
import AddIcon from '~icons/material-symbols/add-rounded'
import ShieldIcon from '~icons/material-symbols/verified-user-outline-rounded'
import type { PaymentsView } from '../use-payments-page'
import { AccountDetailsSheet } from './account-details-sheet'
import { AddAccountSheet, EditAccountSheet } from './account-sheets'

const columns: Columns<BankAccount> = [
  {
    title: 'الحساب',
    cell: account => account.storedName || 'بنك غير محدد',
    note: ({ owner }) => dotted(owner.name, providerTypeLabel(owner.providerType)),
    sortBy: account => account.storedName,
  },
  { title: 'اسم الحساب', cell: account => account.holder || account.owner.name },
  { title: 'رقم الحساب', cell: account => account.number || '—', note: account => account.iban },
  {
    title: 'نطاق',
    cell: account => (account.isPlatform ? 'حساب منصة' : 'حساب تاجر/ورشة'),
    note: ({ isPlatform, isVisible, governorate, owner }) =>
      dotted(governorate, isPlatform ? (isVisible ? 'ظاهر' : 'مخفي') : owner.city),
  },
  {
    title: 'الحالة',
    cell: ({ isPlatform, isPrimary }) =>
      (isPlatform || isPrimary) && <AppCardStatus tone="success" label={isPlatform ? 'منصة' : 'افتراضي'} />,
    onCard: 'corner',
  },
]

export function AccountsTab({ view: { accounts, stores, chosenStore, filters } }: { view: PaymentsView }) {
  const mayEdit = useAuth(mayPayOut)
  const AddSheet = useFollowing(AddAccountSheet, { stores, chosenStore })
  if (!accounts) return <NotLoaded name="الحسابات البنكية" />

  const platformCount = accounts.filter(account => account.isPlatform).length
  // Before the chosen store is known, its account would begin as one of the platform's.
  const add = stores || filters.organizationId === 'all' ? () => ask(AddSheet, { filters }) : undefined
  const edit = (account: BankAccount) => ask(EditAccountSheet, { account })
  async function showDetails(account: BankAccount) {
    if (await ask(AccountDetailsSheet, { account, mayEdit })) await edit(account)
  }
  return (
    <>
      <SectionTitle
        low
        title={tr('admin.bankAccount.section.platform_merchants')}
        subtitle={tr('admin.bankAccount.section.platform_merchants_subtitle')}
        trailing={mayEdit && <AppButton small icon={AddIcon} label={tr('admin.bankAccount.add')} onPress={add} />}
      />
      <AppList
        label={tr('admin.bankAccount.section.platform_merchants')}
        rows={accounts}
        keyOf={account => account.key}
        columns={columns}
        actions={account => [
          { label: tr('admin.bankAccount.details_button'), onPress: () => showDetails(account) },
          mayEdit && { label: tr('admin.bankAccount.edit_short'), onPress: () => edit(account) },
        ]}
        empty={<AppEmptyState title={tr('admin.bankAccount.empty')} />}
      />
      <AppExpander
        icon={ShieldIcon}
        title="فصل حسابات الدفع عن حسابات التسوية"
        subtitle={dotted(`حسابات منصة: ${platformCount}`, `حسابات تجار/ورش: ${accounts.length - platformCount}`)}
      >
        <p className="text-sm text-muted">
          {
            'يحوّل العميل ثمن طلبه إلى حساب المتجر، والمتجر يضيف حسابه بنفسه. لا يُدفع للمنصة إلا الاشتراك. وحسابات التسوية هنا هي التي تصل إليها مستحقات المتاجر والورش.'
          }
        </p>
      </AppExpander>
    </>
  )
}
