import { nothingLeft } from '@/core/http/body'
import { normalizeDigits } from '@/core/phone/yemen-phone'
import { personalDraft } from '@/data/auth/personal-draft'
import {
  type MerchantBankAccountModel as Account,
  merchantBankAccountsRepository as repository,
} from '@/data/merchant/finance/merchant-bank-accounts-repository'
import type { PageData } from '@/shell/page/use-page-data'
import { FormDialog } from '@/shell/saving/form-dialog'
import { useAction } from '@/shell/saving/use-action'
import { AppButton, AppIconButton } from '@/ui/buttons/app-button'
import { AppIconContainer } from '@/ui/cards/app-card-details'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppTile } from '@/ui/cards/app-tile'
import { type Asked, ask } from '@/ui/dialogs/ask'
import { confirm } from '@/ui/dialogs/confirm'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppCardSkeletonList } from '@/ui/feedback/skeletons'
import { StaleNotice } from '@/ui/feedback/stale-notice'
import { BankAccountFields, bankAccount } from '@/ui/field-groups/bank-account-fields'
import { AppSwitchRow } from '@/ui/fields/toggles'
import { useFields } from '@/ui/fields/use-fields'
import BankIcon from '~icons/material-symbols/account-balance-outline-rounded'
import AddIcon from '~icons/material-symbols/add-rounded'
import DeleteIcon from '~icons/material-symbols/delete-outline-rounded'
import StarIcon from '~icons/material-symbols/star-rounded'

const nameOf = (account: Account) => `${account.bankName} - ${account.accountName}`

/** Where the platform pays a store what it owes, once this account is gone. */
function paidLater(account: Account, all: readonly Account[]) {
  if (all.length < 2) return '\nلن يبقى حساب تُحوَّل إليه مستحقاتك من المنصة. أضف حسابًا آخر أولًا.'
  return account.isPrimary ? '\nهو حسابك الرئيسي. تُحوَّل مستحقاتك من المنصة بعده إلى حساب آخر من القائمة.' : ''
}

export function BankAccountsPanel({ accounts }: { accounts: PageData<Account[]> }) {
  const remove = useAction((id: string) => repository.deleteBankAccount(id), { done: 'تم حذف الحساب البنكي' })

  async function deleteBank(account: Account) {
    const message = `هل تريد حذف الحساب "${nameOf(account)}"؟${paidLater(account, accounts.data ?? [])}`
    if (await confirm({ title: 'حذف الحساب البنكي', message, confirmLabel: 'حذف', danger: true }))
      await remove.run(account.id)
  }

  return (
    <AppPanel title="الحسابات البنكية" stack>
      {/* Two lists at the server: whoever changes banks only here would go on being paid into the old account. */}
      <AppNotice actionLabel="حساباتي للعملاء" actionHref="/merchant/payments?tab=accounts">
        لا يحوّل العملاء إلى هذه الحسابات.
      </AppNotice>
      {accounts.loading && <AppCardSkeletonList count={1} />}
      {accounts.error && (
        <StaleNotice
          message="تعذر تحميل الحسابات البنكية حاليًا، ويمكنك المحاولة لاحقًا."
          onRetry={accounts.reload}
          retrying={accounts.reloading}
        />
      )}
      {accounts.data?.length === 0 && <p className="text-muted">لا يوجد حساب بعد. أضف حسابًا بنكيًا أو محفظة.</p>}
      <div className="divide-y divide-line empty:hidden">
        {accounts.data?.map(account => (
          <AppTile
            key={account.id}
            title={nameOf(account)}
            leading={
              <AppIconContainer
                icon={account.isPrimary ? StarIcon : BankIcon}
                tone={account.isPrimary ? 'warning' : 'primary'}
              />
            }
            text={
              <>
                <div>
                  رقم الحساب: <bdi dir="ltr">{account.accountNumber}</bdi>
                </div>
                {account.iban && <bdi dir="ltr" className="break-all">{`IBAN: ${account.iban}`}</bdi>}
              </>
            }
            trailing={
              <AppIconButton
                icon={DeleteIcon}
                label={`حذف ${nameOf(account)}`}
                className="text-danger"
                busy={remove.busyWith(account.id)}
                onPress={() => deleteBank(account)}
              />
            }
          />
        ))}
      </div>
      <AppButton
        outlined
        icon={AddIcon}
        label="إضافة الحساب البنكي"
        onPress={() => ask(AddBankAccountDialog, {})}
        className="sm:self-start sm:justify-self-start"
      />
    </AppPanel>
  )
}

function AddBankAccountDialog({ answer }: Asked<true>) {
  const form = useFields(
    { account: { bankName: '', accountName: '', accountNumber: '', iban: '' }, isPrimary: false },
    { account: bankAccount('أدخل اسم البنك واسم الحساب ورقم الحساب') },
    { draft: personalDraft('brintova.new-bank-account') },
  )
  return (
    <FormDialog
      title="حساب بنكي جديد"
      form={form}
      send={({ account, isPrimary, ...rest }) =>
        repository.createBankAccount({ ...nothingLeft(rest), ...account, isPrimary })
      }
      submitLabel="إضافة الحساب البنكي"
      done="تمت إضافة الحساب البنكي"
      lookIn="قائمة الحسابات البنكية"
      answer={answer}
    >
      <BankAccountFields
        labels={{ bankName: 'اسم البنك', accountNumber: 'رقم الحساب', iban: 'IBAN اختياري' }}
        {...form.field('account')}
        onChange={account =>
          form.set({
            account: { ...account, accountNumber: normalizeDigits(account.accountNumber).replace(/\D/g, '') },
          })
        }
      />
      <AppSwitchRow label="تعيينه كحساب رئيسي" {...form.toggle('isPrimary')} />
    </FormDialog>
  )
}
