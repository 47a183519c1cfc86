import { useState } from 'react'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardMetaList, AppCardStatus } from '@/ui/cards/app-card-details'
import { showSnack } from '@/ui/feedback/snack'
import { AppSearchField } from '@/ui/fields/app-search-field'
import { AppAnimatedListView } from '@/ui/layout/app-animated-list-view'
import CheckIcon from '~icons/material-symbols/check-circle-outline-rounded'
import TruckIcon from '~icons/material-symbols/local-shipping-outline-rounded'
import PlaceIcon from '~icons/material-symbols/location-on-outline-rounded'

const orders = Array.from({ length: 1200 }, (_, index) => ({
  id: 10_000 + index,
  city: ['صنعاء', 'عدن', 'تعز'][index % 3] ?? '',
  parts: 'فلتر زيت وبواجي لسيارة هايلوكس 2018 '.repeat((index % 4) + 1),
}))
type Order = (typeof orders)[number]

function OrderCard({ order }: { order: Order }) {
  return (
    <AppCard label={`طلب رقم ${order.id}`} onPress={() => showSnack(`${order.id}`)} className="space-y-2">
      <div className="flex items-start justify-between gap-2">
        <h3 className="font-bold">طلب رقم {order.id}</h3>
        <AppCardStatus tone="success" icon={CheckIcon} label="تم التسليم" />
      </div>
      <p className="text-muted">{order.parts}</p>
      <AppCardMetaList
        lines={[
          { icon: PlaceIcon, text: order.city },
          { icon: TruckIcon, text: 'توصيل' },
        ]}
      />
      <AppButton small outlined label="تتبع الطلب" onPress={() => showSnack('تتبع')} />
    </AppCard>
  )
}

export function LongList() {
  const [query, setQuery] = useState('')
  const found = orders.filter(order => `${order.id} ${order.city}`.includes(query.trim()))
  return (
    <div className="space-y-3 pt-4">
      <AppSearchField value={query} onChange={setQuery} />
      <AppAnimatedListView items={found} keyOf={order => order.id} height={190} columns="sm:grid-cols-2 lg:grid-cols-3">
        {order => <OrderCard key={order.id} order={order} />}
      </AppAnimatedListView>
    </div>
  )
}
