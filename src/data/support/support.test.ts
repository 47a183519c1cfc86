import { expect, test } from 'vitest'
import { ApiClient } from '@/core/http/api-client'
import { SupportRepository } from './support-repository'

const asked = (data: unknown) =>
  new SupportRepository(new ApiClient(async () => ({ status: 200, headers: new Headers(), data }))).getFaqs()
const faq = { question: 'كيف أدفع؟', answer: 'نقدًا' }

test.each([
  [[faq, 7]],
  [
    {
      data: [
        { questionAr: faq.question, answer_ar: faq.answer },
        { question: 'متى؟', answer: '' },
      ],
    },
  ],
  [{ data: { items: [faq] } }],
  [{ data: { faqs: [faq] } }],
])('questions are read from %j', async reply => expect(await asked(reply)).toEqual([faq]))

test('a reply that holds no list holds no questions', async () => {
  expect(await asked({ items: [faq] })).toEqual([])
  expect(await asked({ data: 'لا شيء' })).toEqual([])
})
