import { UserFacingError } from '@/core/http/api-exception'
import {
  adminPlatformAccountsQuery,
  adminSubscriptionsQuery,
} from '@/data/admin/subscriptions/admin-subscriptions-queries'
import { adminSubscriptionsRepository } from '@/data/admin/subscriptions/admin-subscriptions-repository'
import { useAuth } from '@/data/auth/auth-controller'
import { personalDraft } from '@/data/auth/personal-draft'
import { mayPayOut } from '@/data/finance/finance-rights'
import { showEdit } from '@/data/query/show-edit'
import type { PaymentAccountModel } from '@/data/subscriptions/payment-account'
import { DependentsNotice } from '@/shell/page/dependents-notice'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { FormDialog } from '@/shell/saving/form-dialog'
import { AppButton, AppIconButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { type Asked, ask } from '@/ui/dialogs/ask'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppTextField } from '@/ui/fields/app-text-field'
import { required } from '@/ui/fields/checks'
import { useFields } from '@/ui/fields/use-fields'
import { AppList } from '@/ui/lists/app-list'
import type { Columns } from '@/ui/lists/columns'
import BankIcon from '~icons/material-symbols/account-balance-outline-rounded'
import AddIcon from '~icons/material-symbols/add-rounded'
import EditIcon from '~icons/material-symbols/edit-outline-rounded'
import RefreshIcon from '~icons/material-symbols/refresh-rounded'
import WalletIcon from '~icons/material-symbols/smartphone-outline'
import { someOf } from '../../some-of'
import { accountTypes, labelAmong } from './plan-choices'
import { Preparing } from './preparing'

const columns: Columns<PaymentAccountModel> = [
  { title: 'البنك/المحفظة', cell: account => account.bankName },
  { title: 'الاسم', cell: account => account.accountName },
  { title: 'الرقم', cell: account => account.accountNumber },
  { title: 'المحافظة', cell: account => account.governorate },
  {
    title: 'النوع',
    onCard: 'corner',
    cell: ({ providerType, isActive }) => (
      <AppCardStatus
        icon={providerType.includes('WALLET') ? WalletIcon : BankIcon}
        label={labelAmong(accountTypes, providerType) + (isActive ? '' : ' (موقوف)')}
        tone={isActive ? 'primary' : 'neutral'}
      />
    ),
  },
]

const fallback = 'تعذر تحميل حسابات المنصة'

export function AccountsTab() {
  const accounts = usePageData({ ...adminPlatformAccountsQuery(), refetchOnMount: 'always' })
  const mayEdit = useAuth(mayPayOut)
  const edit = (account?: PaymentAccountModel) => void ask(AccountSheet, { account })

  const whyNone = accounts.error
    ? `فشل تحميل حسابات المنصة: ${UserFacingError.message(accounts.error, { fallback })}`
    : accounts.data
      ? `لا توجد حسابات للمنصة بعد.${mayEdit ? ' أضف حسابًا ليحوّل إليه المشتركون.' : ''}`
      : 'لم يتم تحميل حسابات المنصة بعد.'

  if (accounts.loading) return <Preparing />
  return (
    <div className="grid grid-cols-1 gap-2">
      {mayEdit && (
        <div>
          <AppButton small icon={AddIcon} label="إضافة حساب منصة" onPress={() => edit()} />
        </div>
      )}
      {accounts.data?.length ? (
        <PageState of={accounts} fallback={fallback}>
          {rows => (
            <AppList
              label="حسابات المنصة"
              rows={rows}
              keyOf={account => account.id}
              columns={columns}
              actions={account => [mayEdit && { label: 'تعديل', icon: EditIcon, onPress: () => edit(account) }]}
            />
          )}
        </PageState>
      ) : (
        <AppCard tone={accounts.error ? 'danger' : 'standard'} className="flex items-center justify-between gap-3">
          <p role="status">{whyNone}</p>
          <AppIconButton
            icon={RefreshIcon}
            label="تحديث حسابات المنصة"
            busy={accounts.reloading}
            onPress={accounts.reload}
          />
        </AppCard>
      )}
    </div>
  )
}

function AccountSheet({ account, answer }: { account?: PaymentAccountModel } & Asked<true>) {
  const form = useFields(
    {
      bankName: account?.bankName ?? 'بنك الكريمي',
      accountName: account?.accountName ?? 'منصة برنتوفا',
      accountNumber: account?.accountNumber ?? '',
      providerType: account?.providerType ?? 'BANK',
    },
    { bankName: required(), accountName: required(), accountNumber: required() },
    { draft: account ? undefined : personalDraft('brintova.new-platform-account') },
  )

  async function send(values: typeof form.values, changes: Partial<typeof values>) {
    if (!account) return adminSubscriptionsRepository.savePlatformAccount(values)
    const changed = Object.keys(changes) as (keyof typeof changes)[]
    await adminSubscriptionsRepository.savePlatformAccount({ ...account, ...changes }, changed)
    showEdit(adminPlatformAccountsQuery(), account.id, changes)
  }

  return (
    <FormDialog
      title="حساب استقبال اشتراكات المنصة"
      form={form}
      send={send}
      submitLabel="حفظ الحساب"
      done="تم حفظ الحساب"
      lookIn="حسابات المنصة"
      dependents={
        account && ('accountNumber' in form.changes || 'bankName' in form.changes) && <Payers account={account} />
      }
      answer={answer}
    >
      <AppTextField label="اسم البنك/المحفظة" {...form.field('bankName')} />
      <AppTextField label="اسم الحساب" {...form.field('accountName')} />
      <AppTextField label="رقم الحساب/المحفظة" keyboard="reference" {...form.field('accountNumber')} />
      <AppDropdown
        label="النوع"
        choices={accountTypes}
        heldLabel={account?.providerType}
        {...form.choice('providerType')}
      />
    </FormDialog>
  )
}

/** Whoever has paid to the account as it was: their money does not move with its number. */
function Payers({ account }: { account: PaymentAccountModel }) {
  const subscriptions = usePageData(adminSubscriptionsQuery())
  return (
    <>
      <AppNotice live tone="warning">
        {`من حوّل قبل الحفظ فمبلغه في الحساب القديم (${account.bankName}، ${account.accountNumber}). لا تغلقه حتى تراجع ما يصل إليه.`}
      </AppNotice>
      <DependentsNotice of={subscriptions} what="الاشتراكات التي دُفعت ولم تُعتمد">
        {all => {
          const paying = all.filter(one => one.isPending).map(one => one.organizationName)
          return paying.length > 0 && `دفعوا وينتظرون قرارك (${paying.length}): ${someOf(paying)}.`
        }}
      </DependentsNotice>
    </>
  )
}
