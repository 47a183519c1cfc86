import { formatMoney } from '@/core/format/number'
import type { JudgedOffer } from './judge-offers'

export const totalMoney = ({ total, listing }: JudgedOffer) => formatMoney(total, listing.currency)

/** Joins the parts that are not empty. */
export const inOneLine = (...parts: (string | false)[]) => parts.filter(Boolean).join(' • ')

/** Said beside a total that will still grow. */
export const withoutDelivery = ({ listing }: JudgedOffer) => (listing.deliveryFeeKnown ? '' : 'دون التوصيل')
