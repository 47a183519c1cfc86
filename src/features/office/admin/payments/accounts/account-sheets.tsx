import { useQuery } from '@tanstack/react-query'
import { sumOf } from '@/core/format/amounts'
import { type AccountForm, formOf, storedProvider } from '@/data/admin/payments/accounts/account-form'
import type { AccountOwner, BankAccount } from '@/data/admin/payments/accounts/bank-account'
import { bankAccountsRepository } from '@/data/admin/payments/accounts/bank-accounts-repository'
import {
  type AccountType,
  accountTypeLabels,
  defaultGovernorate,
  governorates,
  numberFieldOf,
  providersOf,
} from '@/data/admin/payments/accounts/payment-providers'
import { placeNamesQuery, showSavedAccount } from '@/data/admin/payments/admin-payments-queries'
import type { PaymentFilters } from '@/data/admin/payments/payment-filters'
import { personalDraft } from '@/data/auth/personal-draft'
import { financeMoney } from '@/data/finance/finance-labels'
import { financeListQuery } from '@/data/finance/finance-queries'
import { NotLoaded } from '@/features/office/finance/parts/figures'
import { isFinished } from '@/features/office/finance/record-columns'
import { DependentsNotice } from '@/shell/page/dependents-notice'
import { usePageData } from '@/shell/page/use-page-data'
import { FormDialog } from '@/shell/saving/form-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppTextField } from '@/ui/fields/app-text-field'
import { AppSwitchRow } from '@/ui/fields/toggles'
import { type Fields, useFields } from '@/ui/fields/use-fields'
import { keptWith } from '../../kept-with'

const scopes = [
  { value: 'platform', label: 'حساب باسم المنصة' },
  { value: 'merchant', label: 'حساب تاجر/ورشة للتسويات فقط' },
]
const types = Object.entries(accountTypeLabels).map(([value, label]) => ({ value: value as AccountType, label }))
const providerCaptions = { bank: 'البنك اليمني', wallet: 'المحفظة اليمنية', cashPoint: 'نقطة حاسب / صرافة' }
const visibleLabel = 'إظهار هذا الحساب لمن يدفع للمنصة'
const platformNote =
  'لا يحوّل العملاء إلى هذا الحساب، بل إلى حساب المتجر. وحسابات دفع الاشتراك تضاف من «إدارة الاشتراكات».'
const primaryLabel = 'الحساب الافتراضي للتسويات'

const startOf = (type: AccountType) => ({ type, providerKey: providersOf(type)[0]?.code ?? '', iban: '' })

function AccountFields({ form, edited }: { form: Fields<AccountForm>; edited?: BankAccount }) {
  const { type, providerKey, governorate } = form.values
  const known = useQuery(placeNamesQuery()).data?.governorate ?? []
  const places = [...new Set([...governorates, ...known, governorate])].filter(Boolean)
  const providers = providersOf(type).map(({ code, label }) => ({ value: code, label }))
  if (edited && !edited.provider && edited.type === type)
    providers.unshift({ value: storedProvider, label: edited.storedName || 'بنك غير محدد' })
  const { numberLabel, numberHint } = numberFieldOf(providerKey, type)

  // Going back to the stored type brings back the stored provider, so that a look at the list moves no account.
  function chooseType(chosen: AccountType) {
    if (edited?.type !== chosen) return form.set(startOf(chosen))
    form.set({ type: chosen, providerKey: formOf(edited).providerKey, iban: edited.iban })
  }
  return (
    <>
      <AppDropdown label="نوع الحساب" choices={types} value={type} onChange={chosen => chooseType(chosen ?? 'bank')} />
      <AppDropdown label={providerCaptions[type]} choices={providers} {...form.choice('providerKey')} />
      <AppDropdown
        label="المحافظة"
        choices={places.map(value => ({ value, label: value }))}
        {...form.choice('governorate')}
      />
      <AppTextField
        label="اسم صاحب الحساب / المحفظة"
        hint={edited ? undefined : 'اكتب اسم صاحب الحساب كما يظهر لدى المزود'}
        {...form.field('holder')}
      />
      <AppTextField
        label={numberLabel}
        hint={numberHint}
        help={!edited && 'لا تكتب اسم البنك هنا، أدخل الرقم فقط.'}
        keyboard="number"
        {...form.field('number')}
      />
      {type === 'bank' && (
        <AppTextField
          label="IBAN / رقم إضافي اختياري"
          keyboard="reference"
          hint={edited ? undefined : 'اختياري إذا كان متوفر'}
          {...form.field('iban')}
        />
      )}
    </>
  )
}

const ownerIds = (owner?: AccountOwner) => ({
  organizationId: owner?.organizationId ?? '',
  publicId: owner?.publicId ?? '',
})

interface AddAccountProps {
  stores: AccountOwner[] | undefined
  chosenStore: AccountOwner | undefined
  filters: PaymentFilters
}

export function AddAccountSheet({ stores, chosenStore, filters, answer }: AddAccountProps & Asked<true>) {
  const owners = stores?.filter(store => store.organizationId) ?? []
  const form = useFields<AccountForm>(
    {
      isPlatform: !chosenStore,
      ...ownerIds(chosenStore ?? owners[0]),
      ...startOf('bank'),
      governorate: filters.governorate === 'all' ? defaultGovernorate : filters.governorate,
      holder: '',
      number: '',
      isPrimary: false,
      isVisible: true,
    },
    {},
    // A number that was typed for one store must not come back as another's.
    {
      draft: keptWith<AccountForm>(
        ownerIds(chosenStore ?? owners[0]),
        personalDraft(`brintova.new-payment-account.${chosenStore?.organizationId ?? ''}`),
      ),
    },
  )
  const { isPlatform, organizationId, holder, number } = form.values
  const owner = owners.find(store => store.organizationId === organizationId)
  const missing =
    (!isPlatform && !owner && 'اختر متجر/ورشة صالحة من القائمة أو غيّر النطاق إلى حساب منصة.') ||
    (!holder.trim() && 'اكتب اسم صاحب الحساب أو المحفظة.') ||
    (!number.trim() && 'اكتب رقم الحساب أو المحفظة.')
  const chooseScope = (scope: string | null) =>
    form.set(scope === 'merchant' ? { isPlatform: false } : { isPlatform: true, isPrimary: true, isVisible: true })

  return (
    <FormDialog
      wide
      title="إضافة حساب دفع"
      message="اختر النوع والمزود اليمني من القوائم، ثم أدخل الرقم فقط."
      form={form}
      send={values => bankAccountsRepository.add(values)}
      disabled={Boolean(missing)}
      submitLabel="حفظ الحساب"
      done="تم إضافة حساب الدفع"
      failed="تعذر إضافة حساب الدفع: "
      lookIn="قائمة الحسابات"
      answer={answer}
    >
      <AppDropdown
        label="نطاق الحساب"
        choices={scopes}
        value={isPlatform ? 'platform' : 'merchant'}
        onChange={chooseScope}
      />
      {!isPlatform && !stores && <NotLoaded name="المتاجر والورش" />}
      {!isPlatform && stores && (
        <AppDropdown
          label="المتجر / الورشة / المستودع"
          hint="لا توجد متاجر أو ورش صالحة"
          choices={owners.map(store => ({ value: store.organizationId, label: store.name }))}
          {...form.choice('organizationId')}
          onChange={id => form.set(ownerIds(owners.find(store => store.organizationId === id)))}
        />
      )}
      <AccountFields form={form} />
      <div className="col-span-full grid gap-2">
        {isPlatform ? (
          <AppSwitchRow label={visibleLabel} {...form.toggle('isVisible')} />
        ) : (
          <AppSwitchRow
            label={primaryLabel}
            help="يتم استخدامه كحساب رئيسي عند تحويل مستحقات المزود."
            {...form.toggle('isPrimary')}
          />
        )}
        <AppNotice>
          {isPlatform
            ? platformNote
            : 'هذا الحساب خاص بالتاجر/الورشة ويستخدم للتسويات فقط، ولا يظهر للعميل في صفحة الدفع.'}
        </AppNotice>
        {missing && <AppNotice tone="warning">{missing}</AppNotice>}
      </div>
    </FormDialog>
  )
}

export function EditAccountSheet({ account, answer }: { account: BankAccount } & Asked<true>) {
  const { isPlatform, owner } = account
  const form = useFields(formOf(account))
  const isReady = account.id && (isPlatform || owner.publicId) && form.values.holder.trim() && form.values.number.trim()
  return (
    <FormDialog
      wide
      title="تعديل حساب الدفع"
      message={isPlatform ? platformNote : owner.name}
      form={form}
      send={async (_, changes) => showSavedAccount(account.id, await bankAccountsRepository.edit(account, changes))}
      disabled={!isReady}
      submitLabel="حفظ التعديل"
      done="تم تعديل حساب الدفع"
      failed="تعذر تعديل حساب الدفع: "
      dependents={
        !isPlatform && (account.isPrimary || form.values.isPrimary) && form.changed && <AwaitedPayouts owner={owner} />
      }
      answer={answer}
    >
      <AccountFields form={form} edited={account} />
      <div className="col-span-full grid gap-2">
        {isPlatform ? (
          <AppSwitchRow label={visibleLabel} {...form.toggle('isVisible')} />
        ) : (
          <AppSwitchRow label={primaryLabel} {...form.toggle('isPrimary')} />
        )}
        {!isReady && (
          <AppNotice tone="danger">
            اكتب الاسم والرقم. إن كانا مكتوبين فأغلق النافذة وحدّث القائمة ثم حاول مرة أخرى.
          </AppNotice>
        )}
      </div>
    </FormDialog>
  )
}

/** The store's money that is on its way, and would go where the account now says. */
function AwaitedPayouts({ owner }: { owner: AccountOwner }) {
  const settlements = usePageData(financeListQuery('settlements'))
  return (
    <DependentsNotice of={settlements} what="التسويات التي لم تُحوّل بعد">
      {all => {
        const open = all.filter(one => !isFinished(one) && one.organizationId === owner.organizationId)
        const sum = financeMoney(sumOf(open, one => one.amount))
        return open.length > 0 && `ينتظر «${owner.name}» تحويل ${sum}، وستُحوّل بحسب ما تحفظه هنا. تأكد منه قبل الحفظ.`
      }}
    </DependentsNotice>
  )
}
