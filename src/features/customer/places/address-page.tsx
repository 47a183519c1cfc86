import { useSearch } from 'wouter/use-browser-location'
import { type Address, checkedAddress } from '@/core/routes/address'
import { go } from '@/core/routes/go'
import { type CustomerAddressModel, isOnMap } from '@/data/profile/customer-address'
import { customerAddressesQuery } from '@/data/profile/profile-queries'
import { profileRepository } from '@/data/profile/profile-repository'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { useAction } from '@/shell/saving/use-action'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppHeroFigures } from '@/ui/commerce/app-hero-figures'
import { ask } from '@/ui/dialogs/ask'
import { confirm } from '@/ui/dialogs/confirm'
import { showSnack } from '@/ui/feedback/snack'
import { AppEmptyState } from '@/ui/feedback/states'
import AddLocationIcon from '~icons/material-symbols/add-location-alt-outline-rounded'
import PlaceIcon from '~icons/material-symbols/location-on-outline-rounded'
import { AddressCard, isReadyForDelivery } from './address-card'
import { CheckoutAddressView } from './checkout/checkout-address-view'
import { editAddress } from './edit-address'
import { ServiceAreasSheet } from './service-areas-sheet'

const checkout = '/marketplace/checkout-preview'

/** The checkout takes the one that was saved for it, and no other. */
const withAddress = (page: Address, id: string) =>
  checkedAddress(`${page}${page.includes('?') ? '&' : '?'}address=${encodeURIComponent(id)}`) ?? page

/** The customer's addresses; on the way through the checkout, the map on which a new one is chosen. */
export function AddressPage() {
  const query = new URLSearchParams(useSearch())
  if (query.get('checkout') !== '1' && query.get('mode') !== 'checkout') return <AddressListPage />
  const wanted = query.get('returnTo')?.trim() ?? ''
  const returnTo = checkedAddress(wanted) ?? checkout
  const goOn = (addressId: string) => go(withAddress(returnTo, addressId), { replace: true })
  const enterByHand = async () => {
    const saved = await editAddress()
    if (saved) goOn(saved.id)
  }
  return <CheckoutAddressView onSaved={goOn} onManualEntry={enterByHand} />
}

function AddressListPage() {
  const addresses = usePageData(customerAddressesQuery())
  const remove = useAction((id: string) => profileRepository.deleteCustomerAddress(id), {
    done: 'تم حذف العنوان',
    onFail: message => showSnack(`تعذر حذف العنوان: ${message}`, { tone: 'danger' }),
  })
  const former = addresses.data?.find(one => one.isDefault)
  const setDefault = useAction((id: string) => profileRepository.setDefaultCustomerAddress(id, former?.id), {
    done: 'تم تعيين العنوان الافتراضي',
    onFail: message => showSnack(`تعذر تعيين العنوان: ${message}`, { tone: 'danger' }),
  })

  const askAndRemove = async ({ id, label }: CustomerAddressModel) => {
    const message = `هل تريد حذف عنوان ${label}؟`
    if (await confirm({ title: 'حذف العنوان', message, confirmLabel: 'حذف', danger: true })) remove.run(id)
  }

  const askAndSetDefault = async (address: CustomerAddressModel) => {
    const sure =
      isReadyForDelivery(address) ||
      (await confirm({
        title: 'العنوان خارج نطاق التوصيل',
        message: 'يمكن تعيينه كعنوان افتراضي، لكن لن تتمكن من اختيار التوصيل إليه حتى تتوفر الخدمة.',
        confirmLabel: 'تعيين على أي حال',
      }))
    if (sure) setDefault.run(address.id)
  }

  return (
    <AppScaffold title="إدارة العناوين" onRefresh={addresses.reload}>
      <div className="grid gap-4">
        <Heading addresses={addresses.data} />
        <PageState of={addresses} errorTitle="تعذر تحميل العناوين">
          {list => (
            <>
              {list.length === 0 && (
                <AppEmptyState
                  icon={AddLocationIcon}
                  title="لا توجد عناوين بعد"
                  message="أضف عنوان المنزل أو العمل، وحدده على الخريطة لتسهيل التوصيل."
                  actionLabel="إضافة عنوان"
                  onAction={() => editAddress()}
                />
              )}
              <div className="grid items-start gap-4 md:grid-cols-2">
                {list.map(address => (
                  <AddressCard
                    key={address.id}
                    address={address}
                    busy={remove.busyWith(address.id) || setDefault.busyWith(address.id)}
                    onEdit={() => editAddress(address)}
                    onSetDefault={address.isDefault ? undefined : () => askAndSetDefault(address)}
                    onRemove={() => askAndRemove(address)}
                  />
                ))}
              </div>
            </>
          )}
        </PageState>
      </div>
    </AppScaffold>
  )
}

function Heading({ addresses }: { addresses: readonly CustomerAddressModel[] | undefined }) {
  return (
    <AppCommerceHero
      icon={PlaceIcon}
      title="عناوين التوصيل"
      subtitle="احفظ عنوانك مرة واحدة، وحدد موقعك تلقائيًا أو من الخريطة، وسيظهر في الدفع مباشرة."
      actionLabel="إضافة عنوان"
      onAction={() => editAddress()}
      secondaryLabel="مناطق التوصيل"
      onSecondary={() => ask(ServiceAreasSheet, {})}
    >
      {addresses && <Figures addresses={addresses} />}
    </AppCommerceHero>
  )
}

function Figures({ addresses }: { addresses: readonly CustomerAddressModel[] }) {
  return (
    <AppHeroFigures
      figures={[
        [addresses.length, 'العناوين'],
        [addresses.filter(isReadyForDelivery).length, 'متاح للتوصيل'],
        [addresses.filter(isOnMap).length, 'محدد بالخريطة'],
      ]}
    />
  )
}
