/*
 * Keeps the list of marketing campaigns, creates new ones as drafts and sends them to their
 * audience as notifications. A campaign can be sent once, from DRAFT only. Its audience is worked
 * out at that moment and not when it is created, so customers who join or change tier in between
 * are judged by their state on sending.
 */
import { rewardsOf } from '../seed/customers/accounts'
import { people } from '../seed/people'
import { addLongList, longListLength } from '../server/long-lists'
import { invalid, refuse, textOf } from '../server/reply'
import { days, fromNow, nextId, perWorld, type World } from '../server/world'
import { coupons } from './coupons'
import { notify } from './notifications'
import { orders } from './orders/orders'

export interface Campaign {
  id: number
  /** Nothing: the platform's own. */
  organizationId: number | null
  title: string
  messageTitle: string
  messageBody: string
  status: 'DRAFT' | 'SENT' | 'CANCELLED'
  /**
   * ALL_CUSTOMERS, INACTIVE_CUSTOMERS, or a word that starts with a tier, such as GOLD_CUSTOMERS.
   */
  audienceType: string
  channel: string
  couponId: number | null
  startsAt: string | null
  endsAt: string | null
  sentAt: string | null
  /**
   * How many people it was addressed to when it was sent; 0 until then.
   */
  recipients: number
}

/**
 * `own` is spread last, so whatever it names replaces the defaults above it.
 */
const draft = (id: number, title: string, own: Partial<Campaign> = {}): Campaign => ({
  id,
  organizationId: null,
  title,
  messageTitle: 'اشتقنا لك',
  messageBody: 'قطع سيارتك تنتظرك في برنتوفا، مع خصم خاص على طلبك القادم.',
  status: 'DRAFT',
  audienceType: 'ALL_CUSTOMERS',
  channel: 'IN_APP',
  couponId: null,
  startsAt: null,
  endsAt: null,
  sentAt: null,
  recipients: 0,
  ...own,
})

/** The newest first. */
export const campaigns = perWorld(world => [
  draft(4, 'عروض الفرامل', { organizationId: 11, messageTitle: 'فرامل أصلية بسعر أقل' }),
  draft(3, 'عودة العملاء', { audienceType: 'INACTIVE_CUSTOMERS', couponId: 2, endsAt: fromNow(world, days(4)) }),
  draft(2, 'الترحيب بالعملاء', { status: 'SENT', couponId: 1, sentAt: fromNow(world, -days(20)), recipients: 32 }),
  draft(1, 'عروض الصيف', { status: 'CANCELLED', audienceType: 'GOLD_CUSTOMERS', channel: 'FCM' }),
])

addLongList(world => {
  for (let n = 1; n <= longListLength; n++)
    campaigns(world).push(draft(nextId(world), `حملة ${n}`, { organizationId: 11 }))
})

/**
 * Only the three texts have a known type here; everything else is unknown and is checked or
 * converted before use.
 */
type Sent = Record<string, unknown> & Pick<Campaign, 'title' | 'messageTitle' | 'messageBody'>

export function createCampaign(world: World, organizationId: number | null, sent: Sent) {
  const coupon = coupons(world).find(one => one.id === sent.couponId)
  // Leaving `couponId` out is the way to have no coupon. The comparison is strict, so null or the
  // text "2" finds none and is refused.
  if (sent.couponId !== undefined && !coupon) invalid('الكوبون المختار غير موجود')
  const campaign = draft(nextId(world), sent.title, {
    organizationId,
    messageTitle: sent.messageTitle,
    messageBody: sent.messageBody,
    audienceType: textOf(sent.audienceType) || 'ALL_CUSTOMERS',
    channel: textOf(sent.channel) || 'IN_APP',
    couponId: coupon?.id ?? null,
    startsAt: textOf(sent.startsAt) || null,
    endsAt: textOf(sent.endsAt) || null,
  })
  // Goes to the front to keep the newest first.
  campaigns(world).unshift(campaign)
  return campaign
}

/**
 * Checked from the top down, each bound belonging to the higher tier: 2000 points are GOLD, 1999
 * are SILVER.
 */
const tierOf = (points: number) =>
  points >= 5000 ? 'PLATINUM' : points >= 2000 ? 'GOLD' : points >= 500 ? 'SILVER' : 'BRONZE'

function audienceOf(world: World, { audienceType }: Campaign) {
  const customers = people(world).filter(one => one.status === 'ACTIVE' && one.roles.includes('customer'))
  if (audienceType === 'ALL_CUSTOMERS') return customers
  // A customer belongs to exactly one tier, so GOLD_CUSTOMERS leaves out someone with 6000 points,
  // who is PLATINUM. A word that starts with no tier matches nobody.
  if (audienceType !== 'INACTIVE_CUSTOMERS')
    return customers.filter(one => audienceType.startsWith(tierOf(rewardsOf(world, one.id).points)))
  const since = fromNow(world, -days(30))
  // An order counts whatever became of it, even if it was cancelled. Customers who have never
  // ordered count as inactive too.
  const buyers = new Set(orders(world).flatMap(order => (order.createdAt > since ? [order.personId] : [])))
  return customers.filter(one => !buyers.has(one.id))
}

export function dispatchCampaign(world: World, campaign: Campaign) {
  if (campaign.status !== 'DRAFT') refuse(409, 'CAMPAIGN_CLOSED', 'هذه الحملة أُرسلت أو أُلغيت من قبل')
  const audience = audienceOf(world, campaign)
  const { messageTitle: title, messageBody: body } = campaign
  notify(world, audience, { category: 'PROMOTION', eventKey: 'PROMOTION_CAMPAIGN', title, body })
  // Set after `notify`, so a campaign stays a draft and can be tried again if notifying throws.
  Object.assign(campaign, { status: 'SENT', sentAt: world.now().toISOString(), recipients: audience.length })
}
