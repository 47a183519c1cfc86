import { addressTypeLabel, type CustomerAddressModel } from '@/data/profile/customer-address'
import { AppIconButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardStatusList, AppIconContainer } from '@/ui/cards/app-card-details'
import { choose } from '@/ui/dialogs/choose'
import type { Icon } from '@/ui/icon'
import PhoneIcon from '~icons/material-symbols/call-outline-rounded'
import CheckIcon from '~icons/material-symbols/check-circle-outline-rounded'
import DeleteIcon from '~icons/material-symbols/delete-outline-rounded'
import EditIcon from '~icons/material-symbols/edit-outline-rounded'
import FlagIcon from '~icons/material-symbols/flag-outline-rounded'
import TruckIcon from '~icons/material-symbols/local-shipping-outline-rounded'
import PlaceIcon from '~icons/material-symbols/location-on-outline-rounded'
import MapIcon from '~icons/material-symbols/map-outline-rounded'
import MoreIcon from '~icons/material-symbols/more-vert'
import NotesIcon from '~icons/material-symbols/notes-rounded'
import PersonIcon from '~icons/material-symbols/person-outline-rounded'
import WarningIcon from '~icons/material-symbols/warning-outline-rounded'
import { addressTypeIcon } from './address-types'

/** An address that nobody has checked may well be served; only a refusal counts against it. */
export const isReadyForDelivery = ({ deliveryAvailable, cityId, coverage }: CustomerAddressModel) =>
  deliveryAvailable || (cityId !== null && !coverage.refused)

interface AddressCardProps {
  address: CustomerAddressModel
  busy: boolean
  onEdit: () => void
  /** Missing for the address that is the default already. */
  onSetDefault?: () => void
  onRemove: () => void
}

export function AddressCard({ address, busy, onEdit, onSetDefault, onRemove }: AddressCardProps) {
  const { label, addressType, isDefault, phone, alternativePhone, latitude, longitude, landmark } = address
  const openMenu = async () => {
    const chosen = await choose({
      title: label,
      options: [
        { value: 'edit', label: 'تعديل', icon: EditIcon },
        ...(onSetDefault ? [{ value: 'default', label: 'تعيين افتراضي', icon: CheckIcon }] : []),
        { value: 'delete', label: 'حذف', icon: DeleteIcon, danger: true },
      ],
    })
    if (chosen === 'edit') onEdit()
    if (chosen === 'default') onSetDefault?.()
    if (chosen === 'delete') onRemove()
  }

  return (
    <AppCard label={label} edge={isDefault ? 'success' : undefined} busy={busy} className="grid gap-3">
      <div className="flex items-start gap-3">
        <AppIconContainer icon={addressTypeIcon(addressType)} tone={isDefault ? 'success' : 'neutral'} />
        <div className="min-w-0 flex-1">
          <h3 className="font-bold">{label}</h3>
          <p className="text-sm text-muted">{address.locationLabel || 'الموقع الإداري غير مكتمل'}</p>
        </div>
        <AppIconButton icon={MoreIcon} label={`خيارات ${label}`} onPress={openMenu} className="-my-1 -me-2" />
      </div>
      <div className="grid gap-1.5">
        <Line icon={PersonIcon} text={address.recipientName} />
        <Line icon={PhoneIcon} text={[phone, alternativePhone].filter(Boolean).join(' / ')} isNumber />
        <Line icon={PlaceIcon} text={address.fullAddress} />
        <Line icon={NotesIcon} text={address.deliveryNotes} />
      </div>
      <Coverage address={address} />
      <AppCardStatusList
        items={[
          ...(isDefault ? [{ label: 'افتراضي', icon: CheckIcon, tone: 'success' as const }] : []),
          { label: addressTypeLabel(addressType), icon: addressTypeIcon(addressType) },
          ...(latitude !== null && longitude !== null ? [{ label: 'محدد على الخريطة', icon: MapIcon }] : []),
          ...(landmark ? [{ label: 'معلم قريب', icon: FlagIcon }] : []),
        ]}
      />
    </AppCard>
  )
}

function Line({ icon: Icon, text, isNumber }: { icon: Icon; text: string; isNumber?: boolean }) {
  if (!text) return null
  return (
    <div className="flex items-start gap-2 text-sm">
      <Icon aria-hidden className="mt-0.5 size-4.5 shrink-0 text-muted" />
      <bdi dir={isNumber ? 'ltr' : undefined} className="min-w-0 whitespace-pre-line">
        {text}
      </bdi>
    </div>
  )
}

function Coverage({ address }: { address: CustomerAddressModel }) {
  const { feeLabel, reasonLabel, estimateLabel } = address.coverage
  const ready = isReadyForDelivery(address)
  const Icon = ready ? TruckIcon : WarningIcon
  return (
    <div className={`rounded-field px-3 py-2 text-sm ${ready ? 'bg-success-soft' : 'bg-danger-soft'}`}>
      <div className={`flex items-center gap-2 font-bold ${ready ? 'text-success' : 'text-danger'}`}>
        <Icon aria-hidden className="size-5 shrink-0" />
        <span className="flex-1">{ready ? 'العنوان جاهز للتوصيل' : 'خارج نطاق التوصيل'}</span>
        <bdi>{feeLabel}</bdi>
      </div>
      <div>{reasonLabel}</div>
      {ready && estimateLabel && <div>المدة المتوقعة: {estimateLabel}</div>}
    </div>
  )
}
