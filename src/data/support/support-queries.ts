import { queryOptions } from '@tanstack/react-query'
import { supportRepository } from './support-repository'

export const supportFaqsQuery = () =>
  queryOptions({
    queryKey: ['support', 'faqs'],
    queryFn: () => supportRepository.getFaqs(),
    gcTime: Number.POSITIVE_INFINITY,
  })
