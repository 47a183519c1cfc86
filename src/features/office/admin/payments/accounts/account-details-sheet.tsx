import { tr } from '@/core/texts/texts'
import type { BankAccount } from '@/data/admin/payments/accounts/bank-account'
import { accountTypeLabels } from '@/data/admin/payments/accounts/payment-providers'
import { dateTimeLabel } from '@/data/admin/payments/payment-labels'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCopyButton } from '@/ui/buttons/app-copy-button'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppFacts, type Fact } from '@/ui/layout/app-facts'

const text = (key: string) => tr(`admin.bankAccount.${key}`)

const copyable = (label: string, value: string): Fact => [
  label,
  value && (
    <span className="flex items-center justify-between gap-2">
      <bdi className="min-w-0 break-words">{value}</bdi>
      <AppCopyButton small text={value} label={`نسخ ${label}`} done={text('copied')} />
    </span>
  ),
]

/** Answers true when the person wants to edit the account. */
export function AccountDetailsSheet({
  account,
  mayEdit,
  answer,
}: { account: BankAccount; mayEdit: boolean } & Asked<true>) {
  const { isPlatform, isActive, isVisible, owner, iban, createdAt, updatedAt } = account
  const ownerName = isPlatform ? text('platform_owner') : owner.name
  return (
    <AppDialog
      wide
      kind="sheet"
      title={text('details.title')}
      onDismiss={() => answer()}
      actions={
        <>
          {mayEdit && <AppButton label={text('edit')} onPress={() => answer(true)} />}
          <AppButton outlined label={tr('common.close')} onPress={() => answer()} />
        </>
      }
    >
      <div className="grid grid-cols-1 gap-3">
        <p className="text-sm text-muted">
          {text(isPlatform ? 'details.platform_subtitle' : 'details.merchant_subtitle')}
        </p>
        <div className="flex flex-wrap gap-2">
          <AppCardStatus
            tone={isPlatform ? 'success' : 'primary'}
            label={text(isPlatform ? 'scope.platform' : 'scope.settlement')}
          />
          <AppCardStatus
            tone={isActive ? 'success' : 'error'}
            label={text(isActive ? 'status.active' : 'status.inactive')}
          />
          {isPlatform && (
            <AppCardStatus
              tone={isVisible ? 'success' : 'warning'}
              label={text(isVisible ? 'visibility.visible' : 'visibility.hidden')}
            />
          )}
          {account.isPrimary && <AppCardStatus tone="warning" label={text('primary')} />}
        </div>
        <AppPanel title={text('section.account')}>
          <AppFacts
            blank="—"
            facts={[
              [text('provider'), account.providerName || text('unknown_provider')],
              [text('type'), accountTypeLabels[account.type]],
              copyable(text('account_name'), account.holder || ownerName),
              copyable(text('account_number'), account.number),
              iban !== '' && copyable(text('iban'), iban),
            ]}
          />
        </AppPanel>
        <AppPanel title={text('section.owner')}>
          <AppFacts
            blank="—"
            facts={[
              [text('owner'), ownerName],
              [text('governorate'), account.governorate],
              !isPlatform && [text('city'), owner.city],
              !isPlatform && [text('branch'), owner.branch],
            ]}
          />
        </AppPanel>
        {(createdAt || updatedAt) && (
          <AppPanel title={text('section.system')}>
            <AppFacts
              facts={[
                createdAt && [text('created_at'), dateTimeLabel(createdAt)],
                updatedAt && [text('updated_at'), dateTimeLabel(updatedAt)],
              ]}
            />
          </AppPanel>
        )}
      </div>
    </AppDialog>
  )
}
