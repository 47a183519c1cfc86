import { personalDraft } from '@/data/auth/personal-draft'
import { unpaidInto } from '@/data/merchant/orders/open-orders'
import { showEdit } from '@/data/query/show-edit'
import type { PaymentAccountModel } from '@/data/subscriptions/payment-account'
import { merchantPaymentAccountsQuery } from '@/data/subscriptions/subscriptions-queries'
import { subscriptionsRepository } from '@/data/subscriptions/subscriptions-repository'
import { OpenOrders } from '@/features/shared/dependents/open-orders'
import { PageState } from '@/shell/page/page-state'
import type { PageData } from '@/shell/page/use-page-data'
import { FormDialog } from '@/shell/saving/form-dialog'
import { useAction } from '@/shell/saving/use-action'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { type Asked, ask } from '@/ui/dialogs/ask'
import { confirm } from '@/ui/dialogs/confirm'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppEmptyState } from '@/ui/feedback/states'
import { BankAccountFields, bankAccount } from '@/ui/field-groups/bank-account-fields'
import { AppSwitchRow } from '@/ui/fields/toggles'
import { useFields } from '@/ui/fields/use-fields'
import { AppList } from '@/ui/lists/app-list'
import type { Columns } from '@/ui/lists/columns'
import BankIcon from '~icons/material-symbols/account-balance-outline-rounded'
import AddIcon from '~icons/material-symbols/add-rounded'
import LockIcon from '~icons/material-symbols/lock-clock-outline-rounded'

const columns: Columns<PaymentAccountModel> = [
  { title: 'البنك/المحفظة', cell: account => account.bankName, note: account => account.isPrimary && 'حساب أساسي' },
  { title: 'اسم الحساب', cell: account => account.accountName },
  { title: 'رقم الحساب/المحفظة', cell: account => account.accountNumber },
  {
    title: 'الظهور للعميل',
    onCard: 'corner',
    cell: account =>
      account.visibleToCustomer && account.isActive ? (
        <AppCardStatus label="ظاهر" tone="success" />
      ) : (
        <AppCardStatus label="مخفي" />
      ),
  },
]

const isOffered = (account: Pick<PaymentAccountModel, 'visibleToCustomer' | 'isActive'>) =>
  account.visibleToCustomer && account.isActive

interface AccountLeavesProps {
  account: PaymentAccountModel
  accounts: readonly PaymentAccountModel[]
  /** Customers still see it, with another number. */
  stays?: boolean
}

/** Before an account is taken from customers, or its number changed: who may have paid into it, and who cannot pay. */
function AccountLeaves({ account, accounts, stays }: AccountLeavesProps) {
  return (
    <>
      {!stays && isOffered(account) && !accounts.some(other => other !== account && isOffered(other)) && (
        <AppNotice tone="warning" className="col-span-full">
          لا حساب آخر يظهر للعملاء. بدونه لا يستطيع أحد أن يدفع لك بالتحويل.
        </AppNotice>
      )}
      <OpenOrders
        among={unpaidInto(account.accountNumber)}
        title="طلبات قد يكون أصحابها حوّلوا إليه"
        advice="راجع هذا الحساب في البنك حتى يكتمل دفعها."
      />
    </>
  )
}

interface AccountsTabProps {
  accounts: PageData<PaymentAccountModel[]>
  /** Whether the store has a running subscription; without one the accounts cannot be changed. */
  isOpen: boolean
}

export function AccountsTab({ accounts, isOpen }: AccountsTabProps) {
  const remove = useAction((id: number) => subscriptionsRepository.deleteMerchantPaymentAccount(id), {
    done: 'تم حذف الحساب',
    lookIn: 'قائمة الحسابات',
  })

  async function askToRemove(account: PaymentAccountModel) {
    const { id, bankName, accountNumber } = account
    const message = `لن يظهر حساب ${bankName} (${accountNumber}) للعملاء عند الدفع.`
    const dependents = <AccountLeaves account={account} accounts={accounts.data ?? []} />
    if (await confirm({ title: 'حذف حساب الدفع؟', message, dependents, confirmLabel: 'حذف', danger: true }))
      await remove.run(id)
  }

  return (
    <>
      {!isOpen && (
        <AppNotice tone="warning" icon={LockIcon}>
          <b className="block">الحسابات مقفلة حتى اعتماد الاشتراك</b>
          لا تظهر حساباتك للعملاء ولا يمكنك إضافة حسابات دفع جديدة إلا بعد اعتماد اشتراكك من الإدارة.
        </AppNotice>
      )}
      <AppButton
        className="justify-self-start"
        icon={AddIcon}
        label="إضافة حساب يظهر للعملاء"
        disabled={!isOpen}
        onPress={() => ask(AccountSheet, {})}
      />
      <PageState of={accounts} errorTitle="تعذر تحميل حسابات الدفع">
        {accounts => (
          <AppList
            label="حسابات الدفع"
            rows={accounts}
            keyOf={account => account.id}
            columns={columns}
            actions={account => [
              isOpen && { label: 'تعديل', onPress: () => ask(AccountSheet, { account, accounts }) },
              isOpen && {
                label: 'حذف',
                danger: true,
                onPress: () => askToRemove(account),
                busy: remove.busyWith(account.id),
              },
            ]}
            empty={
              <AppEmptyState
                icon={BankIcon}
                title="لا توجد حسابات دفع"
                message="أضف حساباتك البنكية أو المحافظ مثل الكريمي/ون كاش/جوالي لتظهر للعميل عند الدفع بالتحويل."
              />
            }
          />
        )}
      </PageState>
    </>
  )
}

const newAccount = {
  bankName: 'بنك الكريمي',
  accountName: '',
  accountNumber: '',
  providerType: 'BANK',
  visibleToCustomer: true,
  isActive: true,
  isPrimary: false,
}

type AccountSheetProps = Partial<Pick<AccountLeavesProps, 'account' | 'accounts'>> & Asked<true>

function AccountSheet({ account, accounts = [], answer }: AccountSheetProps) {
  const { bankName, accountName, accountNumber, providerType, visibleToCustomer, isActive, isPrimary } =
    account ?? newAccount
  const form = useFields(
    { bankName, accountName, accountNumber, providerType, visibleToCustomer, isActive, isPrimary },
    { bankName: (_name, all) => bankAccount()(all, all) },
    { draft: account ? undefined : personalDraft('brintova.new-payment-account') },
  )
  const leaves = account && isOffered(account) && (!isOffered(form.values) || form.changes.accountNumber !== undefined)

  async function send(values: typeof form.values, changes: Partial<typeof values>) {
    if (!account) return subscriptionsRepository.saveMerchantPaymentAccount(values)
    const changed = Object.keys(changes) as (keyof typeof values)[]
    if (!changed.length) return
    await subscriptionsRepository.saveMerchantPaymentAccount({ id: account.id, ...values }, changed)
    showEdit(merchantPaymentAccountsQuery(), account.id, changes)
  }

  return (
    <FormDialog
      title={account ? 'تعديل حساب دفع' : 'إضافة حساب دفع للعملاء'}
      form={form}
      send={send}
      submitLabel="حفظ الحساب"
      done="تم حفظ الحساب"
      lookIn="قائمة الحسابات"
      dependents={leaves && <AccountLeaves account={account} accounts={accounts} stays={isOffered(form.values)} />}
      answer={answer}
    >
      <BankAccountFields value={form.values} onChange={form.set} error={form.field('bankName').error} />
      <div>
        <AppSwitchRow label="يظهر للعملاء عند الدفع" {...form.toggle('visibleToCustomer')} />
        <AppSwitchRow label="الحساب فعال" {...form.toggle('isActive')} />
        <AppSwitchRow label="حساب أساسي" {...form.toggle('isPrimary')} />
      </div>
    </FormDialog>
  )
}
