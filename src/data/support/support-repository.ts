import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { first, isMap, toMaps, toText } from '@/core/read/read'

export interface SupportFaq {
  question: string
  answer: string
}

export class SupportRepository {
  constructor(private readonly api: ApiClient) {}

  /** The published questions that have an answer. */
  async getFaqs(): Promise<readonly SupportFaq[]> {
    const { data: body } = await this.api.get(ApiEndpoints.supportFaqs)
    const data = isMap(body) ? body.data : body
    return toMaps(isMap(data) ? first(data, 'items', 'faqs') : data)
      .map(faq => ({
        question: toText(first(faq, 'question', 'questionAr', 'question_ar')),
        answer: toText(first(faq, 'answer', 'answerAr', 'answer_ar')),
      }))
      .filter(({ question, answer }) => question && answer)
  }
}

export const supportRepository = new SupportRepository(apiClient)
