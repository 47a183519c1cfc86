import type { CartItemModel } from '@/data/cart/cart-models'

/** Which parts keep a store's order from being delivered; nothing when it delivers them all. */
export function undeliveredNote(items: readonly CartItemModel[]) {
  const kept = items.filter(one => !one.supportsDelivery)
  if (!kept.length) return ''
  const advice = kept.length < items.length ? 'لتوصيل الباقي اطلبه وحده.' : 'استلم طلبك من الفرع.'
  return `المتجر لا يوصل ${kept.map(one => `«${one.title}»`).join(' و')}. ${advice}`
}
