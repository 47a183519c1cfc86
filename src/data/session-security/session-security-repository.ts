import { type ApiClient, type ApiResponse, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { dataOf } from '@/core/http/reply'
import { readOverview, type SessionSecurityOverview } from './session-models'

/** Where the account is signed in. Each write tells whether it ended the session of this very device. */
export class SessionSecurityRepository {
  constructor(private readonly api: ApiClient) {}

  async loadOverview(): Promise<SessionSecurityOverview> {
    const sessions = await this.api.get(ApiEndpoints.meSessions)
    const devices = await this.api.get(ApiEndpoints.authDevices)
    return readOverview(dataOf(sessions), dataOf(devices))
  }

  async revokeSession(id: string) {
    return currentSessionRevoked(await this.api.delete(ApiEndpoints.meSession(id)))
  }

  async removeDevice(id: string) {
    return currentSessionRevoked(await this.api.delete(ApiEndpoints.authDevice(id)))
  }

  async revokeAll({ keepCurrent }: { keepCurrent: boolean }) {
    return currentSessionRevoked(await this.api.post(ApiEndpoints.meSessionsRevokeAll, { data: { keepCurrent } }))
  }
}

const currentSessionRevoked = (reply: ApiResponse) => dataOf(reply).current_session_revoked === true

export const sessionSecurityRepository = new SessionSecurityRepository(apiClient)
