import { queryOptions } from '@tanstack/react-query'
import { workshopExtendedRepository as repository, type SectionFilters } from './extended-repository'

export const workshopFinanceQuery = (filters: SectionFilters) =>
  queryOptions({ queryKey: ['workshop', 'finance', filters], queryFn: () => repository.finance(filters) })

export const workshopReportQuery = (filters: SectionFilters) =>
  queryOptions({ queryKey: ['workshop', 'report', filters], queryFn: () => repository.report(filters) })

export const workshopReviewsQuery = (filters: SectionFilters) =>
  queryOptions({ queryKey: ['workshop', 'reviews', filters], queryFn: () => repository.reviews(filters) })

export const workshopWarrantiesQuery = (filters: SectionFilters) =>
  queryOptions({ queryKey: ['workshop', 'warranties', filters], queryFn: () => repository.warranties(filters) })

export const workshopNotificationsQuery = (filters: SectionFilters) =>
  queryOptions({ queryKey: ['notifications', 'workshop', filters], queryFn: () => repository.notifications(filters) })

export const workshopChatsQuery = (filters: SectionFilters) =>
  queryOptions({ queryKey: ['chats', 'workshop', 'inbox', filters], queryFn: () => repository.chats(filters) })

export const workshopChatQuery = (id: string) =>
  queryOptions({
    queryKey: ['chats', 'workshop', 'conversation', id],
    queryFn: () => repository.chatDetails(id),
    refetchOnMount: 'always',
  })
