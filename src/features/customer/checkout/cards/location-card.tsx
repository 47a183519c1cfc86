import { type CustomerAddressModel, isOnMap } from '@/data/profile/customer-address'
import { editAddress } from '@/features/customer/places'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCardStatusList, type AppCardStatusProps } from '@/ui/cards/app-card-details'
import { AppPanel } from '@/ui/cards/app-panel'
import { cx } from '@/ui/cx'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import AddLocationIcon from '~icons/material-symbols/add-location-alt-outline-rounded'
import PhoneIcon from '~icons/material-symbols/call-outline-rounded'
import HomeIcon from '~icons/material-symbols/home-outline-rounded'
import PlaceIcon from '~icons/material-symbols/location-on-outline-rounded'
import PinIcon from '~icons/material-symbols/my-location-outline-rounded'
import PersonIcon from '~icons/material-symbols/person-outline-rounded'
import { checkout } from '../checkout'
import { openAddressMap } from '../flow/checkout-routes'
import type { CheckoutData } from '../flow/checkout-state'
import { useCheckout, useDelivers } from '../use-checkout'

export const placeLabel = ({ cityName, districtName }: Pick<CheckoutData, 'cityName' | 'districtName'>) =>
  [cityName.trim(), districtName.trim()].filter(Boolean).join(' - ')

export function LocationCard({ data }: { data: CheckoutData }) {
  const { address, addresses } = data
  const delivers = useDelivers()
  const addressId = useCheckout(state => state.addressId)
  const isMissing = delivers && !data.hasAddress
  const withoutAddress = data.addressesFailed ? 'تعذر تحميل عناوينك المحفوظة' : placeLabel(data)
  const place = address ? `${address.label} • ${address.fullAddress}` : withoutAddress
  const Icon = place ? PlaceIcon : AddLocationIcon
  const shown = addresses.some(one => one.id === addressId) ? addressId : address?.id
  return (
    <AppPanel
      stack
      title={delivers ? 'عنوان التوصيل' : 'موقع الطلب'}
      id="checkout-address"
      edge={isMissing ? 'error' : undefined}
    >
      <p className="flex items-start gap-3">
        <Icon
          aria-hidden
          className={cx('mt-0.5 size-5 shrink-0', place && !isMissing ? 'text-primary-ink' : 'text-danger')}
        />
        <span className="min-w-0">{place || 'أضف عنوان توصيل لحساب الرسوم بدقة'}</span>
      </p>
      {addresses.length > 0 && (
        <AppDropdown
          label="اختر عنوانًا لهذا الطلب"
          icon={HomeIcon}
          value={shown}
          choices={addresses.map(one => ({
            value: one.id,
            label: `${one.label} - ${one.locationLabel || one.fullAddress}`,
          }))}
          onChange={id => id !== null && void checkout.chooseAddress(id)}
        />
      )}
      {address && <AppCardStatusList items={factsOf(address)} />}
      {address && !isOnMap(address) && (
        <AppButton
          tone="danger"
          icon={AddLocationIcon}
          label="حدد الدبوس على الخريطة"
          onPress={() => void editAddress(address)}
        />
      )}
      <AppButton
        outlined
        wide
        icon={PlaceIcon}
        label={addresses.length ? 'تغيير عنوان الشحن' : 'تحديد عنوان الشحن'}
        onPress={openAddressMap}
      />
    </AppPanel>
  )
}

function factsOf({ recipientName, phone, latitude, longitude }: CustomerAddressModel): AppCardStatusProps[] {
  const isPinned = latitude !== null && longitude !== null
  return [
    { icon: PersonIcon, label: recipientName || 'مستلم غير محدد' },
    { icon: PhoneIcon, label: phone ? <bdi dir="ltr">{phone}</bdi> : 'بدون رقم' },
    ...(isPinned
      ? ([
          { icon: PinIcon, label: 'دبوس التسليم مثبت', tone: 'success' },
          {
            icon: PlaceIcon,
            label: <bdi dir="ltr">{`${latitude.toFixed(5)}, ${longitude.toFixed(5)}`}</bdi>,
            tone: 'info',
          },
        ] as const)
      : []),
  ]
}
