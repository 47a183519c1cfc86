import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { writeOrConfirm } from '@/core/saving/write-or-confirm'
import { mapIn, readWithin, rowsAnywhere } from '../admin-requests'
import { AdminUsersRepository } from '../users/admin-users-repository'
import { mergeRequestRows } from './request-rows'
import { VerificationDetails } from './verification-details'
import { VerificationRequest } from './verification-request'

/** The reviewer's words, and how the provider is told: "SMS", "EMAIL" or "BOTH". */
export interface Decision {
  notes: string
  channel: string
}

export class AdminVerificationsRepository {
  constructor(private readonly api: ApiClient) {}

  /**
   * `liveRefresh` is for polling: it gives up before its next turn and asks for the queue alone. `forceRefresh` also
   * looks for requests on the users' records, as an empty queue does.
   */
  async verificationRequests({ forceRefresh = false, liveRefresh = false } = {}) {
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
  approveVerification(requestId: string, decision: Decision, { wasApproved = false } = {}) {
    return writeOrConfirm(
      () => this.send(ApiEndpoints.adminVerificationApprove(requestId), decision),
      async () => {
        const { status, organizationStatus } = await this.verificationDetail(requestId)
        return (status === 'APPROVED' || (organizationStatus === 'APPROVED' && !wasApproved)) && ('readBack' as const)
      },
    )
  }

  rejectVerification(requestId: string, decision: Decision) {
    return this.decide(requestId, 'REJECTED', ApiEndpoints.adminVerificationReject(requestId), decision)
  }

  requireDocuments(requestId: string, decision: Decision) {
    return this.decide(
      requestId,
      'DOCUMENTS_REQUIRED',
      ApiEndpoints.adminVerificationRequireDocuments(requestId),
      decision,
    )
  }

  suspendVerification(requestId: string, decision: Decision) {
    return this.decide(requestId, 'SUSPENDED', ApiEndpoints.adminVerificationSuspend(requestId), decision)
  }

  /** Papers may be asked for twice, so the note has to be there as well. */
  private async decide(requestId: string, verdict: string, path: string, decision: Decision) {
    await writeOrConfirm(
      () => this.send(path, decision),
      async () => {
        const { status, reviewNotes } = await this.verificationDetail(requestId)
        return status === verdict && reviewNotes.some(note => note.text === decision.notes)
      },
    )
  }

  private async send(path: string, { notes, channel }: Decision) {
    await this.api.post(path, { data: { notes, notificationChannel: channel } })
  }
}

export const adminVerificationsRepository = new AdminVerificationsRepository(apiClient)
