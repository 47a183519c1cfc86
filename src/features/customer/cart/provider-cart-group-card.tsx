import type { MouseEvent } from 'react'
import { useStore } from 'zustand'
import { formatMoney, formatNumber } from '@/core/format/number'
import {
  type CartItemModel,
  type CartProviderGroup,
  isOrderable,
  isWorkshop,
  providerTypeLabel,
} from '@/data/cart/cart-models'
import { BrintovaSmartImage } from '@/shell/images/brintova-smart-image'
import { AppIconButton } from '@/ui/buttons/app-button'
import { isStrayPress, restSteps } from '@/ui/buttons/step-rest'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardStatusList, type AppCardStatusProps, AppIconContainer } from '@/ui/cards/app-card-details'
import { AppCommercePrice } from '@/ui/commerce/app-commerce-price'
import { AppStepper } from '@/ui/fields/app-stepper'
import { isolate } from '@/ui/text/isolate'
import WorkshopIcon from '~icons/material-symbols/car-repair-outline-rounded'
import DeleteIcon from '~icons/material-symbols/delete-outline-rounded'
import InstallIcon from '~icons/material-symbols/home-repair-service-outline-rounded'
import PartIcon from '~icons/material-symbols/inventory-2-outline-rounded'
import TruckIcon from '~icons/material-symbols/local-shipping-outline-rounded'
import PickupIcon from '~icons/material-symbols/store-outline-rounded'
import StoreIcon from '~icons/material-symbols/storefront-outline-rounded'
import { cartFlow, oneLess, oneMore } from './cart-flow'
import { undeliveredNote } from './undelivered'

export function ProviderCartGroupCard({ group }: { group: CartProviderGroup }) {
  const { first, cityName } = group
  const undelivered = group.hasDelivery && undeliveredNote(group.items)
  const services: (AppCardStatusProps | false)[] = [
    group.hasPickup && { icon: PickupIcon, label: 'استلام', tone: 'primary' },
    group.hasDelivery && !undelivered && { icon: TruckIcon, label: 'توصيل', tone: 'primary' },
    group.hasInstallation && { icon: InstallIcon, label: 'تركيب', tone: 'primary' },
  ]
  return (
    <AppCard label={first.organizationName} edge={group.hasInvalidItems ? 'error' : undefined}>
      <div className="flex items-center gap-3">
        <AppIconContainer icon={group.hasInstallation ? WorkshopIcon : StoreIcon} tone="primary" />
        <div className="min-w-0 flex-1">
          <h2 className="truncate font-bold">{first.organizationName}</h2>
          <p className="truncate text-sm text-muted">
            {[providerTypeLabel(first), cityName].filter(Boolean).join(' • ')}
          </p>
        </div>
        <bdi className="shrink-0 font-bold">{formatMoney(group.subtotal, group.currency)}</bdi>
      </div>
      <ul className="mt-3 divide-y divide-line border-y border-line">
        {group.items.map(item => (
          <CartItemTile key={item.id} item={item} />
        ))}
      </ul>
      <div className="mt-3 empty:hidden">
        <AppCardStatusList items={services.filter(one => one !== false)} />
      </div>
      {undelivered && <p className="mt-3 text-sm">{isolate(undelivered)}</p>}
    </AppCard>
  )
}

function CartItemTile({ item }: { item: CartItemModel }) {
  const { id, title, quantity, regularUnitPrice, unitPrice, currency } = item
  const remove = (event: MouseEvent) => {
    if (isStrayPress(event)) return
    cartFlow.remove(id)
    // The next part moves up under the finger.
    restSteps()
  }
  const busy = useStore(cartFlow.store, ({ edits }) => edits.some(edit => edit !== 'empty' && edit.lineId === id))
  return (
    <li aria-label={title} className="py-3">
      <div className="flex gap-3">
        <div className="size-18 shrink-0 overflow-hidden rounded-field bg-sunken">
          <BrintovaSmartImage fit="contain" source={item.imageUrl} icon={PartIcon} />
        </div>
        <div className="min-w-0 flex-1">
          <h3 className="mb-1.5 leading-snug font-bold">{isolate(title)}</h3>
          <AppCardStatusList
            items={[
              { icon: isWorkshop(item) ? WorkshopIcon : StoreIcon, label: providerTypeLabel(item) },
              fulfilment(item),
              stock(item),
            ]}
          />
          {item.warningMessage && <p className="mt-1.5 text-sm font-bold text-danger">{item.warningMessage}</p>}
        </div>
      </div>
      <div className="mt-2 flex flex-wrap items-center justify-between gap-2">
        <AppCommercePrice
          amount={formatNumber(unitPrice)}
          currency={currency}
          oldAmount={(regularUnitPrice ?? 0) > unitPrice ? formatMoney(regularUnitPrice ?? 0, currency) : null}
        />
        <div className="flex shrink-0 items-center">
          <AppStepper
            label={`كمية ${title}`}
            value={quantity}
            // A quantity above the stock can only be lowered.
            max={Math.max(quantity, item.availableQuantity)}
            onChange={
              item.isActive
                ? to => cartFlow.changeQuantity(item, to > quantity ? oneMore(item) : oneLess(item))
                : undefined
            }
          />
          <AppIconButton icon={DeleteIcon} label="حذف" busy={busy} onPress={remove} />
        </div>
      </div>
    </li>
  )
}

function fulfilment({ supportsInstallation, supportsDelivery }: CartItemModel): AppCardStatusProps {
  if (supportsInstallation) return { icon: InstallIcon, label: supportsDelivery ? 'توصيل + تركيب' : 'تركيب' }
  return { icon: TruckIcon, label: supportsDelivery ? 'توصيل' : 'استلام من الفرع' }
}

function stock(item: CartItemModel): AppCardStatusProps {
  if (!isOrderable(item)) return { label: 'يحتاج تعديل', tone: 'error' }
  return { label: item.availableQuantity <= 3 ? 'كمية محدودة' : 'متوفر', tone: 'success' }
}
