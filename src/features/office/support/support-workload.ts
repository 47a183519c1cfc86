import type { ComplaintModel, ReviewModel, SupportTicketModel } from '@/data/support/support-models'

export interface Workload {
  tickets?: readonly SupportTicketModel[]
  complaints?: readonly ComplaintModel[]
  reviews?: readonly ReviewModel[]
}

const isAmong = (code: string, ...codes: string[]) => codes.includes(code.toUpperCase())
const isActive = ({ status }: { status: string }) => !isAmong(status, 'CLOSED', 'RESOLVED', 'DONE')

/** A list that could not be read has no count. */
export const workloadCounts = ({ tickets, complaints, reviews }: Workload) => ({
  openTickets: tickets?.filter(isActive).length,
  highPriorityTickets: tickets?.filter(one => isAmong(one.priority, 'HIGH', 'URGENT', 'CRITICAL')).length,
  activeComplaints: complaints?.filter(isActive).length,
  pendingReviews: reviews?.filter(one => isAmong(one.status, 'PENDING', 'REPORTED', 'HIDDEN')).length,
})

export const isInWorkload = (filter: string, code: string) => filter === 'ALL' || isAmong(code, filter)
