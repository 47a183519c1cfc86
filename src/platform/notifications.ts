export type PushPermission = 'authorized' | 'provisional' | 'denied' | 'notDetermined' | 'unsupported'

export interface PushMessage {
  id: string | null
  title: string | null
  body: string | null
  data: Readonly<Record<string, string>>
  sentAt: Date | null
  /** The person tapped it; otherwise it came while the app was open. */
  opened: boolean
}

export interface PushNotifications {
  readonly supported: boolean
  permission(): Promise<PushPermission>
  requestPermission(): Promise<PushPermission>
  /** The address under which the server reaches this device. */
  getToken(): Promise<string | null>
  deleteToken(): Promise<void>
  onTokenRefresh(listener: (token: string) => void): () => void
  onMessage(listener: (message: PushMessage) => void): () => void
}

/** The server can reach installed apps only, not browsers. */
export const pushNotifications: PushNotifications = {
  supported: false,
  permission: async () => 'unsupported',
  requestPermission: async () => 'unsupported',
  getToken: async () => null,
  deleteToken: async () => {},
  onTokenRefresh: () => () => {},
  onMessage: () => () => {},
}
