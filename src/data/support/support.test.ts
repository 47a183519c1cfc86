import { expect, test } from 'vitest'
import { ApiClient } from '@/core/http/api-client'
import { testMarket } from '../sandbox.fixture'
import { SupportRepository } from './support-repository'

const answering = (data: unknown) =>
  new SupportRepository(new ApiClient(async () => ({ status: 200, headers: new Headers(), data })))
const faq = { question: 'كيف أدفع؟', answer: 'نقدًا' }

test.each([
  [[faq, 7]],
  [{ data: [{ questionAr: faq.question, answer_ar: faq.answer }] }],
  [{ data: { items: [faq] } }],
  [{ data: { faqs: [faq] } }],
])('questions are read from %j', async reply =>
  expect(await answering(reply).getFaqs()).toEqual([{ id: 0, questionAr: faq.question, answerAr: faq.answer }]),
)

test('a reply that holds no list holds no questions', async () => {
  expect(await answering({ data: 'لا شيء' }).getFaqs()).toEqual([])
})

async function customerAndDesk() {
  const market = testMarket()
  const as = async (name: 'customer' | 'support') => new SupportRepository((await market.signIn(name)).api)
  return { customer: await as('customer'), desk: await as('support') }
}

test('a complaint reaches the desk, apart from the tickets, and the desk’s lists are closed to customers', async () => {
  const { customer, desk } = await customerAndDesk()
  await customer.createComplaint({ subject: 'تأخير', description: 'ثلاثة أيام' })
  expect((await desk.getManageComplaints())[0]).toMatchObject({ subject: 'تأخير', severity: 'NORMAL', status: 'OPEN' })
  expect((await desk.getManageTickets()).map(one => one.subject)).not.toContain('تأخير')
  await expect(customer.getManageComplaints()).rejects.toMatchObject({ statusCode: 403 })
  await expect(customer.getTicketDetails('620')).rejects.toMatchObject({ statusCode: 403 })
})

test('a ticket whose answer was lost is told from an older one of the same name', async () => {
  const market = testMarket()
  const customer = new SupportRepository((await market.signIn('customer')).api)
  const request = { subject: 'الفاتورة', description: 'لا تفتح' }
  const count = async () => (await customer.getMyTickets()).filter(one => one.subject === request.subject).length
  await customer.createTicket(request)
  await market.control({ fail: { path: '/support/tickets', status: 504 } })
  await expect(customer.createTicket(request)).rejects.toMatchObject({ statusCode: 504 })
  expect(await count()).toBe(1)
  await market.control({ failAfterWrite: { path: '/support/tickets', status: 504 } })
  await customer.createTicket(request)
  expect(await count()).toBe(2)
})

test('only what was delivered can be reviewed, and the desk hides the review', async () => {
  const { customer, desk } = await customerAndDesk()
  const review = { organizationId: 11, rating: 2, title: 'تغليف سيئ', body: 'الكرتون مفتوح' }
  await expect(customer.createMerchantReview({ ...review, orderId: 7091 })).rejects.toMatchObject({ statusCode: 422 })
  await customer.createMerchantReview({ ...review, orderId: 7088 })

  const written = (await desk.getAdminReviews()).filter(one => one.title === review.title)
  expect(written).toMatchObject([{ targetType: 'MERCHANT', rating: 2 }])
  for (const one of written) await desk.moderateReview(one, 'HIDDEN')
  const own = (await customer.getMyReviews()).find(one => one.title === review.title)
  expect(own).toMatchObject({ targetType: 'MERCHANTS', status: 'HIDDEN' })
})

test('a finished repair is reviewed once for its workshop and once for its service', async () => {
  const { customer } = await customerAndDesk()
  const review = { serviceOrderId: 511, rating: 4, title: 'عمل متقن', body: 'سُلمت في موعدها' }
  await expect(customer.createServiceReview({ ...review, serviceOrderId: 501 })).rejects.toMatchObject({
    statusCode: 422,
  })
  await customer.createWorkshopReview({ ...review, organizationId: 21 })
  await customer.createServiceReview(review)
  await expect(customer.createServiceReview(review)).rejects.toMatchObject({ statusCode: 409 })
  const own = (await customer.getMyReviews()).filter(one => one.title === review.title)
  expect(own.map(one => one.targetType)).toEqual(['WORKSHOPS', 'SERVICES'])
})
