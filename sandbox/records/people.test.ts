/*
 * Tests the sandbox's records in two ways. The first group signs people in to a test market and
 * calls the routes, so rights, status codes and replies are checked along with the records. The
 * tests after it call the record functions directly on a bare world. Numbers such as 541, 7094 or
 * 401 are not created here: the tests expect the seeded data to hold them in a certain state, so a
 * change to the seeds can break them.
 */
import { describe, expect, test } from 'vitest'
import { testMarket } from '../../src/data/sandbox.fixture'
import { vehicleCatalogue } from '../seed/catalog/vehicles'
import { reviews, reviewsOf } from '../seed/messages/reviews'
import { type CastName, cast, castId } from '../seed/people'
import { places } from '../seed/places'
import { liveLines } from '../server/live'
import type { World } from '../server/world'
import { describeWrite } from './audit/audit-words'
import { canSend, conversationWithId, markConversationRead, sendMessage, unreadCount } from './conversations'
import { inboxOf } from './notifications'
import { changePlace, deliveryFeeIn, placeWithId } from './places'
import { moderateReview } from './reviews'
import { nodeId, offeredVehicles, vehicleNode } from './vehicles'

/**
 * Each call gives a new object, and its clock stands still at one moment.
 */
const newWorld = (): World => ({ name: 'test', now: () => new Date('2026-05-01T09:00:00Z') })

describe('through the routes', () => {
  test('papers are asked for and sent, approval opens the store and starts its plan, suspension closes it', async () => {
    const market = testMarket()
    const [owner, clerk] = [await market.signIn('providerUnderReview'), await market.signIn('verificationClerk')]
    // Each decision carries the same note, which is read back below as the review_summary.
    const decide = (action: string) => clerk.call('POST', `/admin/verifications/541/${action}`, { notes: 'ملاحظة' })
    const store = async () => (await owner.call('GET', '/organizations/41')).data

    // An owner can neither approve their own request nor read request 543.
    expect((await owner.call('POST', '/admin/verifications/541/approve', {})).status).toBe(403)
    expect((await owner.call('GET', '/verification-requests/543')).status).toBe(403)
    // Request 541 still waits for its review, so a second application is a conflict.
    expect((await owner.call('POST', '/organizations/41/verification-requests', {})).status).toBe(409)
    await decide('require-documents')
    expect((await store()).latest_verification).toMatchObject({
      status: 'DOCUMENTS_REQUIRED',
      review_summary: 'ملاحظة',
    })
    // The sent url names no uploaded file, and the document is accepted all the same. It puts the
    // request back to SUBMITTED and the store to PENDING_REVIEW.
    await owner.call('POST', '/verification-requests/541/documents', {
      documentType: 'BANK_PROOF',
      fileName: 'a',
      fileUrl: '/a',
    })
    expect(await store()).toMatchObject({ status: 'PENDING_REVIEW', latest_verification_status: 'SUBMITTED' })
    await decide('approve')
    expect(await store()).toMatchObject({ status: 'APPROVED', active_subscription: { status: 'ACTIVE' } })
    // An approved request can be suspended but no longer rejected, so this call is refused and the
    // suspension after it goes through.
    expect((await decide('reject')).code).toBe('ALREADY_REVIEWED')
    await decide('suspend')
    expect((await store()).status).toBe('SUSPENDED')
  })

  test('a blocked person is signed out, a deleted one frees their number, and finance may only read', async () => {
    const market = testMarket()
    const [admin, finance] = [await market.signIn('admin'), await market.signIn('finance')]
    // The same number creates the account, signs it in and, at the end, shows that the account is
    // gone.
    const phone = '+967770555125'
    const made = await admin.call('POST', '/admin/users', { phone, displayName: 'هشام', roleCodes: ['customer'] })
    const customer = await market.signIn(phone)
    const path = `/admin/users/${made.data.id}`
    expect((await customer.call('GET', '/admin/users')).status).toBe(403)
    // Finance gets the list of stores but is stopped at the deletion, before the admin carries it
    // out below.
    expect((await finance.call('GET', '/admin/stores')).status).toBe(200)
    expect((await finance.call('DELETE', path)).status).toBe(403)
    // Even an admin is refused when the account to delete is their own.
    expect((await admin.call('DELETE', `/admin/users/${castId('admin')}`)).code).toBe('OWN_ACCOUNT')

    await admin.call('PATCH', `${path}/status`, { status: 'BLOCKED' })
    // The customer signed in before the block. 401 rather than 403 shows that the session itself
    // no longer counts.
    expect((await customer.call('GET', '/me')).status).toBe(401)
    await admin.call('DELETE', path)
    // Login no longer knows the number, which it would if the deleted person still held it.
    expect((await market.guest().call('POST', '/auth/login/start', { phone })).status).toBe(404)
  })

  test('nobody is deleted whom others still wait for', async () => {
    const admin = await testMarket().signIn('admin')
    const codeFor = async (who: CastName) => (await admin.call('DELETE', `/admin/users/${castId(who)}`)).code
    // The two are refused for different reasons: the owner because of the store's open orders, the
    // customer because of their own.
    expect([await codeFor('merchantOwner'), await codeFor('customer')]).toEqual([
      'STORE_HAS_OPEN_ORDERS',
      'HAS_OPEN_ORDERS',
    ])
  })

  test('who is hired as a driver is on the list of drivers and has deliveries, until they leave', async () => {
    const market = testMarket()
    const owner = await market.signIn('merchantOwner')
    const phone = '+967770555124'
    // The id in the reply is that of the employee record, needed below to end the employment.
    const { id } = (
      await owner.call('POST', '/organizations/11/employees', {
        ...{ displayName: 'هشام', phone, memberRole: 'driver', permissions: [], branchIds: [112] },
      })
    ).data
    // Asks the owner's shipment page anew on each call, so the same check serves before and after
    // the dismissal.
    const listed = async () => {
      const { drivers } = (await owner.call('GET', '/delivery/merchant/shipments')).data
      return drivers.some((one: { phone: string }) => one.phone === phone)
    }
    const hired = await market.signIn(phone)
    // The hired person reaches the driver's own page, and the merchant's list names them too.
    expect([(await hired.call('GET', '/delivery/driver/shipments')).status, await listed()]).toEqual([200, true])
    await owner.call('DELETE', `/organizations/11/employees/${id}`)
    expect(await listed()).toBe(false)
  })

  test("the log holds a write once, and only in its own organisation's part", async () => {
    const market = testMarket()
    const [owner, viewer] = [await market.signIn('merchantOwner'), await market.signIn('merchantViewer')]
    const log = async () => (await owner.call('GET', '/organizations/11/audit-logs')).data
    const before = await log()
    // The key is the same on each call, so the owner's second one counts as a repeat of the first.
    const rename = (who: typeof owner) =>
      who.call('PATCH', '/organizations/11', { description: 'وصف جديد' }, { 'idempotency-key': 'k' })
    for (const who of [owner, owner, viewer]) await rename(who)
    // toMatchObject compares arrays at equal length, so the three calls may add exactly one entry,
    // in front of the earlier ones. Neither the owner's repeat nor the viewer's attempt leaves a
    // trace.
    expect(await log()).toMatchObject([
      { action_code: 'UPDATE_ORGANIZATION', actor_name: cast.merchantOwner[1] },
      ...before,
    ])
    expect((await viewer.call('GET', '/organizations/11/audit-logs')).status).toBe(403)
    // Owning organisation 11 gives no right to the log of 12.
    expect((await owner.call('GET', '/organizations/12/audit-logs')).status).toBe(403)
  })

  test('the office moves an order in its own words, and its lists name stores alike', async () => {
    const market = testMarket()
    const [finance, clerk] = [await market.signIn('finance'), await market.signIn('orderClerk')]
    const move = (who: typeof clerk, status: string) => who.call('PATCH', '/admin/orders/7094/status', { status })
    // The calls run one after another, and the order matters: finance may not move the order, the
    // clerk moves it to PROCESSING, and from there PENDING is a step back that gives 409.
    const outcomes = [await move(finance, 'PROCESSING'), await move(clerk, 'PROCESSING'), await move(clerk, 'PENDING')]
    expect(outcomes.map(one => one.status)).toEqual([403, 200, 409])
    const { data: order } = await clerk.call('GET', '/admin/orders/7094')
    expect(order.status).toBe('PROCESSING')
    const { data: stores } = await clerk.call('GET', '/admin/stores')
    // The order and the list of stores must use the same public id and the same branch id, or the
    // office could not get from one to the other.
    const store = stores.find((one: { publicId: string }) => one.publicId === order.organizationPublicId)
    expect(store.branches).toContainEqual(expect.objectContaining({ id: order.branchId }))
  })

  test("an order's contacts lead to the same records again, and long lists reach the office", async () => {
    const market = testMarket()
    const [customer, admin] = [await market.signIn('customer'), await market.signIn('admin')]
    const contact = async (whom: string) => (await customer.call('POST', `/orders/7100/contact/${whom}`, {})).data
    const [chat, ticket] = [await contact('merchant'), await contact('support')]
    // Asking again gives the same chat and the same ticket instead of opening new ones.
    expect([await contact('merchant'), await contact('support')]).toEqual([chat, ticket])
    // Closing the ticket ends its reuse: the next contact with support must differ from the first.
    await market.control({ chatMessage: { id: chat.publicId, text: 'أهلًا' }, ticket: { id: ticket.id, to: 'CLOSED' } })
    expect(await contact('support')).not.toEqual(ticket)

    await market.control({ longLists: {} })
    // The name of the list is passed to expect as its message, so a failure tells which of the
    // seven fell short.
    for (const list of ['users', 'stores', 'verifications', 'subscriptions', 'audit-logs', 'orders', 'products'])
      expect((await admin.call('GET', `/admin/${list}`)).data.length, list).toBeGreaterThanOrEqual(2000)
  }, 90_000)
})

test('a message reaches the other sides once, and a delivered order locks its conversation', () => {
  const world = newWorld()
  const frames: string[] = []
  // A listener on conversation 401 alone, which collects the frames that a connected client would
  // get.
  liveLines(world).add({
    personId: '',
    sessionId: '',
    conversations: new Set(['401']),
    send: frame => frames.push(frame),
    end() {},
  })
  // The last argument says yes to whatever it is given, so access plays no part in this test.
  const [live, delivered] = [conversationWithId(world, 401, () => true), conversationWithId(world, 402, () => true)]
  // The fixed clientMessageId makes the second sending a repeat of the first. It must add no
  // notice, no unread message and no frame.
  const sent = { side: 'CUSTOMER', personId: castId('customer'), text: 'أنا عند الباب', clientMessageId: 'm1' } as const
  sendMessage(world, live, sent)
  sendMessage(world, live, sent)
  const told = (['driver', 'merchantOwner', 'customer'] as const).map(
    name => inboxOf(world, castId(name)).filter(one => one.body === sent.text).length,
  )
  // The driver and the merchant are told once each; the customer, who wrote the message, is not
  // told.
  expect(told).toEqual([1, 1, 0])
  expect(unreadCount(live, 'DRIVER')).toBe(1)
  markConversationRead(world, live, 'DRIVER')
  markConversationRead(world, live, 'DRIVER')
  // The pattern takes the first quoted text of each frame, here the event's name. Two sendings and
  // two readings leave one frame of each kind.
  expect(frames.map(frame => /"(.+?)"/.exec(frame)?.[1])).toEqual(['chat.message', 'chat.read'])
  expect(canSend(world, delivered)).toBe(false)
  expect(() => sendMessage(world, delivered, sent)).toThrow()
})

test('what the office hides or disables leaves the market', () => {
  const world = newWorld()
  const { own, count } = reviewsOf(world, 'MERCHANT', 11)
  // The review is found by identity, so the record that changes is the very one in the world's
  // list.
  for (const review of reviews(world)) if (review === own[0]) moderateReview(review, 'HIDDEN')
  expect(reviewsOf(world, 'MERCHANT', 11).count).toBe(count - 1)

  expect(deliveryFeeIn(world, 1)).toBeDefined()
  // The 1 here is a state, while the 1 given to deliveryFeeIn is a city. The city's fee disappears
  // because changePlace carries the disabling down to the cities.
  changePlace(world, 'states', placeWithId(world, 'states', 1), { isActive: false })
  expect(deliveryFeeIn(world, 1)).toBeUndefined()
  // The change reaches the areas, three levels further down, and spares the last area, which lies
  // elsewhere.
  expect([places(world).areas[0]?.isActive, places(world).areas.at(-1)?.isActive]).toEqual([false, true])

  // Only the make is switched off; the variant itself is not touched, yet it must leave the offer.
  vehicleNode(world, nodeId('makes', 1)).row.isActive = false
  expect(offeredVehicles(world).variants).not.toContain(vehicleCatalogue(world).variants[0])
})

// Each row gives a request, its action and the id of the record written. Creating a branch has no
// id yet, so the 11 of the organisation in the path must not be taken for one.
test.each([
  ['PATCH /merchant/listings/12/status', 'UPDATE_LISTING_STATUS', '12'],
  ['POST /finance/refunds/7/mark-refunded', 'MARK_REFUNDED_REFUND', '7'],
  ['POST /organizations/11/branches', 'CREATE_BRANCH', ''],
  ['DELETE /locations/admin/cities/4', 'DELETE_CITY', '4'],
])('%s is logged as %s', (request, action, entityId) => {
  const [method = '', path = ''] = request.split(' ')
  expect(describeWrite(method, path)).toMatchObject({ action, entityId })
})
