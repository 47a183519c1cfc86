import { queryOptions } from '@tanstack/react-query'
import { freshFor } from '../admin-requests'
import { adminTranslationsRepository } from './admin-translations-repository'

export const translationCatalogQuery = () =>
  queryOptions({
    queryKey: ['admin', 'translations'],
    queryFn: () => adminTranslationsRepository.translationCatalog(),
    ...freshFor(600),
  })
