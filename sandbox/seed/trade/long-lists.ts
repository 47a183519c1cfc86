import { createCoupon } from '../../records/coupons'
import { addDriver } from '../../records/delivery/drivers'
import { nextNumber, tradeBooks } from '../../records/trade'
import { longListLength } from '../../server/long-lists'
import type { World } from '../../server/world'
import { listings } from '../catalog/products'
import { crowdId, passerBy } from '../customers/crowd'
import { findOrganization } from '../providers/organizations'
import { playOrder, type Story, writeHistory } from './history'

const firstId = 2_000_000

/** One order of this story adds a row to the lists of orders, shipments, proofs, returns, refunds and disputes. */
const story: Story = ['delivery, transfer', 'PAID', 'COMPLETED', 'RETURN', 'RETURN_APPROVED', 'REFUND', 'DISPUTE']

/** Everything goes to the largest store. */
export function lengthenTrade(world: World) {
  const { settlements } = tradeBooks(world)
  const store = findOrganization(world, 11)
  const shelf = listings(world).filter(one => one.organizationId === 11 && one.status === 'ACTIVE')
  const [settlement] = settlements.filter(one => one.organizationId === 11 && !one.paidAt).concat(settlements)
  if (!store || !settlement || shelf.some(one => one.id === firstId)) return

  writeHistory(world, () => {
    for (let n = 0; n < longListLength; n++) {
      const listing = shelf[n % shelf.length]
      if (!listing) return
      const id = firstId + n
      playOrder(world, { id, personId: crowdId(n), hoursAgo: 2 + n * 0.7, parts: [[listing.id, 1]], story })
      const title = `${listing.title} ${n + 1}`
      listings(world).push({ ...listing, id, publicId: `lst-${id}`, title, availableQuantity: (n * 11) % 40 })
      const number = nextNumber(world, 'settlement')
      settlements.push({ ...settlement, id: number, publicId: `SETTLEMENT-${number}`, amount: 1000 + (n % 9) * 500 })
      createCoupon(world, 11, { code: `NOOR-${n + 1}`, discountType: 'FIXED', discountValue: 500 + (n % 6) * 250 })
      addDriver(world, store, { fullName: passerBy(n).name, vehicleType: 'دراجة نارية' })
    }
  })
}
