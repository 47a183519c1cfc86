import { addressOf } from '@/core/routes/address'
import { formatMoney } from '@/core/format/number'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppList } from './app-list'
declare const found: { id: string; number: string; customerName: string; total: number; status: string }[], mayManage: boolean
declare const accept: { run(id: string): void; busyWith(id: string): boolean }
export const h = <AppCommerceHero title="الطلبات" subtitle="…" actionLabel="منتج جديد" actionHref="/merchant/listings/create" />
export const e = (
  <AppList
    label="الطلبات" rows={found} keyOf={order => order.id} steady empty={<AppEmptyState title="لا توجد طلبات" />}
    columns={[
      { title: 'الطلب', cell: order => order.number, note: order => order.customerName },
      { title: 'الإجمالي', cell: order => formatMoney(order.total), sortBy: order => order.total },
      { title: 'الحالة', cell: order => <AppCardStatus label={order.status} />, onCard: 'corner' },
    ]}
    href={order => addressOf('/merchant/orders/:id', { id: order.id })}
    actions={order => [mayManage && { label: 'قبول', onPress: () => accept.run(order.id), busy: accept.busyWith(order.id) }]}
  />
)
