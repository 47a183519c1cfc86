import type { OpenTries } from '@/data/open-tries'
import { queryClient } from '@/data/query/query-client'
import { complaintsQuery, ticketsQuery } from '@/data/support/support-queries'
import { type SupportRequest, supportRepository } from '@/data/support/support-repository'

// The server has no edit for a ticket or a complaint, so a form corrected after a lost reply first looks for what its
// earlier tries have made.

/** `namesakes` had this subject before it was sent. */
export type RequestTry = SupportRequest & { namesakes: number[] }
type Tries = OpenTries<RequestTry>
type Row = { id: number; subject: string }

const tryOf = (request: SupportRequest, rows: readonly Row[] = []): RequestTry => ({
  ...request,
  namesakes: rows.filter(row => row.subject === request.subject).map(row => row.id),
})

async function findEarlier<Found extends Row>(request: SupportRequest, tries: Tries, load: () => Promise<Found[]>) {
  const earlier = tries.sent.filter(
    sent => sent.subject !== request.subject || sent.description !== request.description,
  )
  if (!earlier.length) return
  return (await load()).find(row =>
    earlier.some(sent => sent.subject === row.subject && !sent.namesakes.includes(row.id)),
  )
}

/** A correction goes to the earlier try's ticket as a message; then that ticket's id is given. */
export async function sendTicket(request: SupportRequest, tries: Tries): Promise<number | undefined> {
  const list = ticketsQuery(false)
  const arrived = await findEarlier(request, tries, () => queryClient.fetchQuery({ ...list, staleTime: 0 }))
  if (arrived) {
    await supportRepository.addTicketMessage(String(arrived.id), `${request.subject}\n${request.description}`)
    return arrived.id
  }
  await tries.send(tryOf(request, queryClient.getQueryData(list.queryKey)), () =>
    supportRepository.createTicket(request, tries.key),
  )
}

/** A complaint takes no messages either: the person is told of the earlier one, and decides about a second. */
export async function sendComplaint(request: SupportRequest, tries: Tries): Promise<undefined> {
  const list = complaintsQuery(false)
  const arrived = await findEarlier(request, tries, () => queryClient.fetchQuery({ ...list, staleTime: 0 }))
  if (arrived) {
    tries.startAnew()
    throw new Error(
      `وصلت شكواك من المحاولة السابقة برقم ${arrived.complaintNumber} وهي في قائمة شكاواك، ولا يمكن تعديلها. إن أرسلت هذا النص فسيُسجَّل شكوى ثانية.`,
    )
  }
  await tries.send(tryOf(request, queryClient.getQueryData(list.queryKey)), () =>
    supportRepository.createComplaint(request, tries.key),
  )
}
