/*
 * Gives the help and support paths, where manage and my variants sit beside the plain complaint
 * and ticket lists.
 */
import { type Id, path } from '@/core/routes/path'

export const complaints = '/support/complaints'
export const complaintsManage = '/support/complaints/manage'
export const myComplaints = '/support/complaints/my'
export const supportFaqs = '/support/faqs'
export const helpArticles = '/support/help/articles'
export const helpCategories = '/support/help/categories'
export const supportTickets = '/support/tickets'
export const supportTicketsManage = '/support/tickets/manage'
export const mySupportTickets = '/support/tickets/my'
/**
 * The words manage and my already occupy this position, so neither can be a ticket id.
 */
export const supportTicket = (ticketId: Id) => path`/support/tickets/${ticketId}`
export const supportTicketMessages = (ticketId: Id) => path`/support/tickets/${ticketId}/messages`
export const supportWhatsappLinks = '/support/whatsapp-links'
