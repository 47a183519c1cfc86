import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { mapIn, readWithin, rowsAnywhere } from '../admin-requests'
import { VerificationRequest } from './verification-request'

/** The reviewer's words, and how the provider is told: "SMS", "EMAIL" or "BOTH". */
export interface Decision {
  notes: string
  channel: string
}

export class AdminVerificationsRepository {
  constructor(private readonly api: ApiClient) {}

  /** `liveRefresh` is for polling, which gives up before its next turn. */
  async verificationRequests({ liveRefresh = false } = {}) {
    const reply = await readWithin(this.api, ApiEndpoints.adminVerifications, { patience: liveRefresh ? 3 : 10 })
    return rowsAnywhere(reply, 'organizations', 'stores').map(VerificationRequest.fromMap)
  }

  async verificationDetail(requestId: string) {
    const reply = await readWithin(this.api, ApiEndpoints.adminVerificationDetail(requestId))
    return VerificationRequest.fromMap(mapIn(reply))
  }

  approveVerification(requestId: string, decision: Decision) {
    return this.decide(ApiEndpoints.adminVerificationApprove(requestId), decision)
  }

  rejectVerification(requestId: string, decision: Decision) {
    return this.decide(ApiEndpoints.adminVerificationReject(requestId), decision)
  }

  requireDocuments(requestId: string, decision: Decision) {
    return this.decide(ApiEndpoints.adminVerificationRequireDocuments(requestId), decision)
  }

  suspendVerification(requestId: string, decision: Decision) {
    return this.decide(ApiEndpoints.adminVerificationSuspend(requestId), decision)
  }

  private async decide(path: string, { notes, channel }: Decision) {
    await this.api.post(path, { data: { notes, notificationChannel: channel } })
  }
}

export const adminVerificationsRepository = new AdminVerificationsRepository(apiClient)
