import { queryOptions } from '@tanstack/react-query'
import { supportRepository as repository } from './support-repository'

/** What a ticket's message makes stale. */
export const ticketKeys = [['support', 'tickets']] as const

export const ticketsQuery = (manageMode: boolean) =>
  queryOptions({
    queryKey: ['support', 'tickets', { manageMode }],
    queryFn: () => (manageMode ? repository.getManageTickets() : repository.getMyTickets()),
  })

export const ticketDetailsQuery = (id: string) =>
  queryOptions({
    queryKey: ['support', 'tickets', id],
    queryFn: () => repository.getTicketDetails(id),
    refetchOnMount: 'always',
  })

export const complaintsQuery = (manageMode: boolean) =>
  queryOptions({
    queryKey: ['support', 'complaints', { manageMode }],
    queryFn: () => (manageMode ? repository.getManageComplaints() : repository.getMyComplaints()),
  })

export const reviewsQuery = (manageMode: boolean) =>
  queryOptions({
    queryKey: ['support', 'reviews', { manageMode }],
    queryFn: () => (manageMode ? repository.getAdminReviews() : repository.getMyReviews()),
  })

export const helpCategoriesQuery = () =>
  queryOptions({ queryKey: ['support', 'categories'], queryFn: () => repository.getHelpCategories() })

export const helpArticlesQuery = () =>
  queryOptions({ queryKey: ['support', 'articles'], queryFn: () => repository.getHelpArticles() })

export const supportFaqsQuery = () =>
  queryOptions({ queryKey: ['support', 'faqs'], queryFn: () => repository.getFaqs(), gcTime: Number.POSITIVE_INFINITY })

export const whatsappLinksQuery = () =>
  queryOptions({ queryKey: ['support', 'whatsapp-links'], queryFn: () => repository.getWhatsappLinks() })
