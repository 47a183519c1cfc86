import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { nothingLeft } from '@/core/http/body'
import { MovedOn } from '@/core/saving/until-answered'
import { createNew, writeOrConfirm } from '@/core/saving/write-or-confirm'
import { mapIn, readWithin, rowsAnywhere } from '../admin-requests'
import { badgeOf, verificationLabels } from '../stores/store-labels'
import { AdminUsersRepository } from '../users/admin-users-repository'
import { mergeRequestRows } from './request-rows'
import { VerificationDetails } from './verification-details'
import { VerificationRequest, waitingStatuses } from './verification-request'

/** The reviewer's words, and how the provider is told: "SMS", "EMAIL" or "BOTH". */
export interface Decision {
  notes: string
  channel: string
}

/** A request as the reviewer saw it: where a colleague has decided it since, the decision is not sent again. */
type Reviewed = Pick<VerificationRequest, 'status' | 'organizationStatus'>

function stopWhenDecided(seen: Reviewed | undefined, now: string) {
  if (seen && now !== seen.status && !waitingStatuses.includes(now))
    throw new MovedOn(`سبقك زميل إلى هذا الطلب، وحالته الآن «${badgeOf(now, verificationLabels).label}».`)
}

export class AdminVerificationsRepository {
  constructor(private readonly api: ApiClient) {}

  /**
   * `liveRefresh` is for polling: it gives up before its next turn and asks for the queue alone. `forceRefresh` also
   * looks for requests on the users' records, as an empty queue does.
   */
  async verificationRequests({ forceRefresh = false, liveRefresh = false } = {}) {
    // It comes sooner than the client forgets the last reply.
    if (liveRefresh) this.api.forgetReads()
    const reply = await readWithin(this.api, ApiEndpoints.adminVerifications, { patience: liveRefresh ? 3 : 10 })
    const rows = rowsAnywhere(reply, 'organizations', 'stores')
    const wantsUsers = !liveRefresh && (forceRefresh || !rows.length)
    const users = wantsUsers ? await new AdminUsersRepository(this.api).users().catch(() => []) : []
    const owners = users.map(user => user.raw)
    return mergeRequestRows(rows, owners).map(VerificationRequest.fromMap)
  }

  async verificationDetail(requestId: string) {
    const reply = await this.api.get(ApiEndpoints.adminVerificationDetail(requestId), { forceRefresh: true })
    return VerificationDetails.fromMap(mapIn(reply))
  }

  /**
   * "readBack" when the answer was lost and the server has it approved. An organisation that was approved before it
   * applied again proves nothing about this request.
   */
  approveVerification(id: string, decision: Decision, seen?: Reviewed) {
    return writeOrConfirm(
      () => this.send(ApiEndpoints.adminVerificationApprove(id), decision),
      async () => {
        const { status, organizationStatus } = await this.verificationDetail(id)
        const isNewlyApproved = seen && seen.organizationStatus !== 'APPROVED' && organizationStatus === 'APPROVED'
        if (status === 'APPROVED' || isNewlyApproved) return 'readBack'
        stopWhenDecided(seen, status)
      },
    )
  }

  rejectVerification(id: string, decision: Decision, seen?: Reviewed) {
    return this.decide(id, 'REJECTED', ApiEndpoints.adminVerificationReject(id), decision, seen)
  }

  requireDocuments(id: string, decision: Decision, seen?: Reviewed) {
    const path = ApiEndpoints.adminVerificationRequireDocuments(id)
    return this.decide(id, 'DOCUMENTS_REQUIRED', path, decision, seen)
  }

  suspendVerification(id: string, decision: Decision, seen?: Reviewed) {
    return this.decide(id, 'SUSPENDED', ApiEndpoints.adminVerificationSuspend(id), decision, seen)
  }

  private async decide(id: string, verdict: string, path: string, decision: Decision, seen?: Reviewed) {
    const send = () => this.send(path, decision)
    const notes = async () => {
      const { status, reviewNotes } = await this.verificationDetail(id)
      if (status !== verdict) stopWhenDecided(seen, status)
      return status === verdict
        ? reviewNotes.filter(note => note.text === decision.notes).map((_, place) => ({ id: place }))
        : []
    }
    // Papers may be asked for twice, and in the same words.
    if (!seen || seen.status === verdict) await createNew(send, notes, () => true)
    else await writeOrConfirm(send, async () => (await notes()).length > 0)
  }

  private async send(path: string, { notes, channel, ...rest }: Decision) {
    await this.api.post(path, { data: { ...nothingLeft(rest), notes, notificationChannel: channel } })
  }
}

export const adminVerificationsRepository = new AdminVerificationsRepository(apiClient)
