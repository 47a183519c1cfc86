import { perWorld } from '../../server/world'

/** ORDERS receives what customers transfer, PAYOUT an organisation's settlements, SUBSCRIPTIONS the price of plans. */
export type AccountPurpose = 'ORDERS' | 'PAYOUT' | 'SUBSCRIPTIONS'

export interface PaymentAccount {
  id: number
  /** Nothing: the platform's own account. */
  organizationId: number | null
  purpose: AccountPurpose
  bankName: string
  accountName: string
  accountNumber: string
  iban: string
  providerType: 'BANK' | 'WALLET' | 'CASH_POINT'
  providerKey: string
  governorate: string
  visibleToCustomer: boolean
  isActive: boolean
  isPrimary: boolean
  createdAt?: string
  updatedAt?: string
}

type Seed = [
  id: number,
  organizationId: number | null,
  purpose: AccountPurpose,
  bank: string,
  holder: string,
  number: string,
]

const seeds: Seed[] = [
  [801, null, 'SUBSCRIPTIONS', 'بنك الوادي التجاري', 'منصة برنتوفا', '1004478201'],
  [802, null, 'SUBSCRIPTIONS', 'محفظة رصيدي', 'منصة برنتوفا', '771200100'],
  [803, null, 'ORDERS', 'بنك المدينة', 'منصة برنتوفا', '30010044'],
  [811, 11, 'ORDERS', 'بنك الوادي التجاري', 'متجر النور لقطع الغيار', '1002200417'],
  [812, 11, 'ORDERS', 'محفظة رصيدي', 'عبدالله محمد النهاري', '733000003'],
  [813, 12, 'ORDERS', 'بنك المدينة', 'مؤسسة سبأ للزيوت والفلاتر', '30077150'],
  [814, 13, 'ORDERS', 'محفظة رصيدي', 'سامي عوض باحشوان', '733000007'],
  [815, 14, 'ORDERS', 'بنك المدينة', 'السعيدة للإطارات والبطاريات', '30081922'],
  [821, 11, 'PAYOUT', 'بنك المدينة', 'متجر النور لقطع الغيار', '30064410'],
  [822, 12, 'PAYOUT', 'بنك الوادي التجاري', 'خالد يحيى الريمي', '1002295031'],
  [824, 14, 'PAYOUT', 'بنك المدينة', 'السعيدة للإطارات والبطاريات', '30081930'],
  [823, 21, 'PAYOUT', 'محفظة رصيدي', 'فؤاد حسن الصبري', '771000008'],
]

export const paymentAccounts = perWorld(() =>
  seeds.map(
    ([id, organizationId, purpose, bankName, accountName, accountNumber]): PaymentAccount => ({
      id,
      organizationId,
      purpose,
      bankName,
      accountName,
      accountNumber,
      iban: '',
      providerType: bankName.startsWith('محفظة') ? 'WALLET' : 'BANK',
      providerKey: '',
      governorate: '',
      visibleToCustomer: purpose !== 'PAYOUT',
      isActive: true,
      isPrimary: seeds.find(first => first[1] === organizationId && first[2] === purpose)?.[0] === id,
    }),
  ),
)
