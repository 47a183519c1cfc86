import { ask } from '@/ui/dialogs/ask'
import type { SearchFilters } from './search-filters'
import { SearchFiltersSheet, type SearchFiltersSheetProps } from './search-filters-sheet'

/** The filters that the person has chosen; nothing when they back out. */
export const askSearchFilters = (question: SearchFiltersSheetProps) =>
  ask<SearchFiltersSheetProps, SearchFilters>(SearchFiltersSheet, question)
