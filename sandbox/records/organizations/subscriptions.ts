import { findOrganization, type Organization } from '../../seed/providers/organizations'
import { type Plan, plans, type Subscription, subscriptions } from '../../seed/providers/subscriptions'
import { addLongList, longListLength } from '../../server/long-lists'
import { refuse } from '../../server/reply'
import { days, fromNow, nextId, type World } from '../../server/world'
import { transferIn } from '../money/proofs'
import { notify } from '../notifications'
import { staffWith } from '../users'

/** The newest first. */
export const subscriptionsOf = (world: World, organization: Organization) =>
  subscriptions(world).filter(row => row.organizationId === organization.id)

export const isRunning = (world: World, row: Subscription) =>
  row.status === 'ACTIVE' && Date.parse(row.endsAt ?? '') > world.now().getTime()

/** What was not ended by anybody ends by itself. */
export const statusOf = (world: World, row: Subscription) =>
  row.status === 'ACTIVE' && !isRunning(world, row) ? 'EXPIRED' : row.status

/** A store or workshop whose plan has ended takes no orders and no bookings until it is renewed. */
export const mayTrade = (world: World, { id, type, status }: Organization) =>
  status === 'APPROVED' &&
  (type === 'WAREHOUSE' || subscriptions(world).some(row => row.organizationId === id && isRunning(world, row)))

/** A payment that is under review, or that was refused only because the papers were: nobody pays a second time meanwhile. */
export const openPaymentOf = (world: World, organization: Organization) =>
  subscriptionsOf(world, organization).find(row => row.status === 'PENDING_REVIEW' || row.refusedWithAccount)

export const ownersOf = (organization: Organization | undefined) =>
  organization?.members.filter(member => member.role === 'owner') ?? []

type Payment = Partial<Pick<Subscription, 'senderName' | 'senderPhone' | 'proofReference' | 'proofFileId'>>

/** A provider says that they have paid for a plan; the office has to look at the proof. */
export function requestSubscription(
  world: World,
  organization: Organization,
  plan: Plan,
  requestType: Subscription['requestType'],
  payment: Payment,
) {
  const rows = subscriptionsOf(world, organization)
  const open = openPaymentOf(world, organization)
  if (open?.refusedWithAccount)
    refuse(
      409,
      'PAYMENT_KEPT',
      'دفعتك السابقة محفوظة وتُعتمد مع حسابك. أرسل المستندات المطلوبة ولا تحوّل المبلغ مرة أخرى.',
    )
  if (open) refuse(409, 'REQUEST_PENDING', 'لديك طلب اشتراك قيد المراجعة. لا تحوّل المبلغ مرة أخرى.')
  if (requestType === 'UPGRADE' && !rows.some(row => isRunning(world, row)))
    refuse(409, 'NO_SUBSCRIPTION', 'لا يوجد اشتراك نشط لترقيته')
  const transfer = transferIn(payment.proofReference ?? '')
  const isSame = (one: Subscription) => one.status !== 'REJECTED' && transferIn(one.proofReference) === transfer
  if (transfer && subscriptions(world).some(isSame))
    refuse(409, 'DUPLICATE_REFERENCE', 'استُخدم رقم هذه العملية لاشتراك آخر')
  const row: Subscription = {
    id: `sub-${nextId(world)}`,
    organizationId: organization.id,
    planCode: plan.code,
    status: 'PENDING_REVIEW',
    requestType,
    initialSignup: rows.every(one => !one.startsAt),
    reviewNote: '',
    startsAt: null,
    endsAt: null,
    createdAt: world.now().toISOString(),
    senderName: '',
    senderPhone: '',
    proofReference: '',
    proofFileId: '',
    ...payment,
  }
  subscriptions(world).unshift(row)
  notify(world, staffWith(world, 'manage_finance'), {
    category: 'SUBSCRIPTION',
    eventKey: 'SUBSCRIPTION_REQUESTED',
    title: 'طلب اشتراك جديد',
    body: `${organization.name}: ${plan.name_ar}`,
    audience: 'ADMIN',
  })
  return row
}

/** An approved plan begins today and takes the place of the one that ran. The organisation's status stays as it is. */
export function decideSubscription(world: World, row: Subscription, decision: 'approve' | 'reject', note: string) {
  if (row.status !== 'PENDING_REVIEW') refuse(409, 'ALREADY_REVIEWED', 'تمت مراجعة هذا الطلب مسبقًا')
  const plan = plans(world).find(one => one.code === row.planCode)
  const isApproved = decision === 'approve'
  row.reviewNote = note
  if (isApproved) {
    row.startsAt = world.now().toISOString()
    row.endsAt = fromNow(world, days(plan?.duration_days ?? 30))
    for (const other of subscriptions(world))
      if (other.organizationId === row.organizationId && isRunning(world, other)) endSubscription(world, other)
  }
  row.status = isApproved ? 'ACTIVE' : 'REJECTED'
  notify(world, ownersOf(findOrganization(world, row.organizationId)), {
    category: 'SUBSCRIPTION',
    eventKey: isApproved ? 'SUBSCRIPTION_APPROVED' : 'SUBSCRIPTION_REJECTED',
    title: isApproved ? 'تم تفعيل اشتراكك' : 'تم رفض طلب الاشتراك',
    body: note || plan?.name_ar || '',
    priority: 'HIGH',
  })
}

export function endSubscription(world: World, row: Subscription) {
  row.status = 'EXPIRED'
  row.endsAt = world.now().toISOString()
}

addLongList(world => {
  const past = subscriptions(world).filter(row => row.startsAt)
  for (let n = 0; n < longListLength; n++) {
    const like = past[n % past.length] as Subscription
    const startsAt = fromNow(world, -days(400 + (n % 700)))
    const endsAt = new Date(Date.parse(startsAt) + days(30)).toISOString()
    subscriptions(world).push({
      ...like,
      id: `sub-${nextId(world)}`,
      status: 'EXPIRED',
      createdAt: startsAt,
      startsAt,
      endsAt,
    })
  }
})
