import { describe, expect, test } from 'vitest'
import { SecureFileRepository } from '@/core/files/secure-files'
import { ApiClient } from '@/core/http/api-client'
import { signedInAs } from '@/data/sandbox.fixture'
import { MerchantSubscriptionModel } from '@/data/subscriptions/subscription-models'
import { AdminVerificationsRepository } from './admin-verifications-repository'
import { mergeRequestRows } from './request-rows'
import { normalizeItems, passesQueueFilters, reviewQueueOf } from './review-queue'
import { recoverLatestSubscription } from './subscription-search'
import { mapPageOf, SubscriptionEvidence } from './verification-details'
import { VerificationRequest } from './verification-request'

const at = (hour: number) => `2026-05-01T${hour}:00:00Z`

describe('the list of requests', () => {
  const early = { id: '1', organization_id: 7, submitted_at: at(10), notes: 'old' }
  const late = { id: '2', organization_id: 7, submitted_at: at(11) }

  test('the later row of an organisation wins', () => {
    expect(mergeRequestRows([early, late], [])).toEqual([late])
    expect(mergeRequestRows([late, early], [])).toEqual([{ ...late, notes: 'old' }])
  })

  test("an owner's record completes a row, and does not lend its request to their other store", () => {
    const organizationLinks = [{ id: 7 }, { id: 8 }]
    const request = { id: 2, status: 'DRAFT', submitted_at: at(11) }
    const owner = { name: 'سالم', organizationLinks, latestVerification: { ...request, organization_id: 7 } }
    expect(mergeRequestRows([{ ...late, request_status: 'SUBMITTED' }], [owner])).toMatchObject([
      { id: '2', request_status: 'SUBMITTED', owner_name: 'سالم' },
    ])
    expect(mergeRequestRows([], [{ organizationLinks, latestVerification: request }])).toEqual([])
  })

  test.each([
    [{}, ['3']],
    [{ liveRefresh: true }, []],
  ])('an empty queue read with %j', async (options, ids) => {
    const users = [{ organization: { id: 9 }, latestVerification: { id: 3 } }]
    const api = new ApiClient(async ({ path }) => ({
      status: 200,
      headers: new Headers(),
      data: { data: path === '/admin/users' ? users : [] },
    }))
    const rows = await new AdminVerificationsRepository(api).verificationRequests(options)
    expect(rows.filter(row => row.onlyFromUsers).map(row => row.id)).toEqual(ids)
  })
})

describe('the queue', () => {
  const sameOwner = { organization_type: 'MERCHANT', phone: '+967 770-123456' }

  test.each([
    [
      'two stores of one owner',
      [
        { ...sameOwner, organization_id: 7 },
        { ...sameOwner, organization_id: 8 },
      ],
      2,
    ],
    [
      'a store under both identifiers',
      [
        { ...sameOwner, organization_id: 7 },
        { ...sameOwner, orgId: 'org-a' },
      ],
      1,
    ],
    ['rows that only a third connects', [{ id: 1 }, { organization_id: 7 }, { id: 1, organization_id: 7 }], 1],
    ['rows without identifiers', [{ id: 'NULL' }, { id: 'null' }], 2],
  ])('%s', (_name, rows, count) => expect(normalizeItems(rows)).toHaveLength(count))

  test('blanks of the newer row do not wipe what the older knows', () => {
    const older = { id: 1, request_status: 'SUBMITTED', documents: [{}], documents_count: 1, submitted_at: at(10) }
    const newer = { id: 1, status: 'APPROVED', documents: [], documents_count: 0, submitted_at: at(11) }
    expect(normalizeItems([older, newer])).toMatchObject([
      { request_status: 'APPROVED', documents: [{}], documents_count: 0 },
    ])
  })

  test('whoever has waited longest is first, decided requests follow newest first', () => {
    const rows = [
      ['a', 'APPROVED', 10],
      ['b', 'APPROVED', 11],
      ['c', 'DOCUMENTS_REQUIRED', 10],
      ['d', 'SUBMITTED', 12],
      ['e', 'PENDING_REVIEW', 11],
      ['f', 'UNDER_REVIEW', 10],
    ] as const
    const queue = reviewQueueOf(
      rows.map(([id, status, hour]) => VerificationRequest.fromMap({ id, status, submitted_at: at(hour) })),
    )
    expect(queue.map(({ id }) => id).join('')).toBe('edfcba')
    expect(queue.filter(one => passesQueueFilters(one, { status: 'PENDING_REVIEW', type: 'ALL' }))).toHaveLength(3)
  })
})

describe('the proof of payment', () => {
  const detail = { organization: { id: '7', display_name: 'متجر  الأمل' } }
  const namesake = { organization_name: 'متجر الأمل', organization_id: '8', plan_name: 'جار', proof_file_url: '/a' }

  test.each([
    [[namesake], undefined],
    [[namesake, { ...namesake, organization_id: '', plan_name: 'بالاسم' }], 'بالاسم'],
    [
      [
        { ...namesake, organization_id: '' },
        { organization_id: '7', plan_name: 'بالرقم' },
      ],
      'بالرقم',
    ],
  ])("is never another organisation's: %#", async (rows, planName) => {
    const adminSubscriptions = async () => rows.map(MerchantSubscriptionModel.fromMap)
    expect((await recoverLatestSubscription({ adminSubscriptions }, detail))?.planName).toBe(planName)
  })

  test('a search that fails is not "has not paid"', async () => {
    const adminSubscriptions = () => Promise.reject(new Error('down'))
    await expect(recoverLatestSubscription({ adminSubscriptions }, detail)).rejects.toThrow('down')
  })

  test.each([
    [{ id: 5, sender_name: 'سالم', proof_file_url: 'null' }, undefined],
    [{ publicId: 5, proof_reference: 'T-9' }, '/admin/subscriptions/5/proof'],
  ])('of %j', (row, link) => expect(SubscriptionEvidence.fromMap(row).proof?.fileUrl).toBe(link))
})

test('an approval without an answer is read back; a refused one is not taken for done', async () => {
  const { api, control } = await signedInAs('verificationClerk')
  const repository = new AdminVerificationsRepository(api)
  const request = (await repository.verificationRequests()).find(one => one.canReview)
  if (!request) throw new Error('Nobody waits')
  const { documents, subscription } = await repository.verificationDetail(request.id)
  for (const paper of [documents[0], subscription?.proof])
    expect((await new SecureFileRepository(api).download({ path: paper?.fileUrl ?? '' })).bytes.length).toBeGreaterThan(
      0,
    )

  const approve = () => repository.approveVerification(request.id, { notes: 'تم', channel: 'SMS' }, request)
  await control({ failAfterWrite: { path: `/admin/verifications/${request.id}/approve`, status: 504 } })
  expect(await approve()).toBe('readBack')
  await expect(approve()).rejects.toMatchObject({ statusCode: 409 })
})

test('papers may be asked for twice, in the same words too', async () => {
  const { api, control, sent } = await signedInAs('verificationClerk')
  const repository = new AdminVerificationsRepository(api)
  const waiting = async () => (await repository.verificationRequests()).find(one => one.canReview)
  const id = (await waiting())?.id
  async function ask() {
    const request = (await repository.verificationRequests()).find(one => one.id === id)
    if (request) await repository.requireDocuments(request.id, { notes: 'السجل التجاري', channel: 'SMS' }, request)
  }
  await control({ failAfterWrite: { path: '/admin/verifications/*', method: 'POST', status: 504, times: 2 } })
  await ask()
  await ask()
  await control({ fail: { path: '/admin/verifications/*', method: 'POST', status: 504 } })
  await expect(ask()).rejects.toMatchObject({ statusCode: 504 })
  expect(sent.filter(({ method }) => method === 'POST')).toHaveLength(3)
})

test.each([
  ['geo:15.35,44.2?z=16', '15.3500000,44.2000000'],
  ['geo:0,0?q=12.8,45.03(متجر النور)', '12.8000000,45.0300000'],
  ['http://maps.example/a', 'https://maps.example/a'],
])('the map link %s opens', (link, page) => expect(mapPageOf(link)).toContain(page))
