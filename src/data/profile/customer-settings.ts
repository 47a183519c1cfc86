import {
  first,
  firstText,
  isMap,
  type JsonMap,
  snakeCase,
  toDate,
  toMap,
  toMaps,
  toText,
  toTruth,
} from '@/core/read/read'

/** Every switch, with how it stands until the customer decides. */
const switches = {
  inAppEnabled: true,
  pushEnabled: true,
  emailEnabled: true,
  smsEnabled: false,
  whatsappEnabled: false,
  orderUpdates: true,
  chatMessages: true,
  promotions: false,
  walletUpdates: true,
  returnsDisputes: true,
  workshopUpdates: true,
  deliveryUpdates: true,
  approvalUpdates: true,
  securityAlerts: true,
  showPhoneToMerchants: true,
  allowPersonalizedOffers: true,
  requireLoginConfirmation: false,
}
export type SettingsSwitch = keyof typeof switches

export interface CustomerSettingsModel extends Record<SettingsSwitch, boolean> {
  locale: string
  themeMode: string
  privacyLevel: string
  /** "HH:mm", or nothing. */
  quietHoursStart: string | null
  quietHoursEnd: string | null
  timezone: string
  updatedAt: Date | null
  sessions: readonly CustomerSessionModel[]
}

export const CustomerSettingsModel = {
  fromApi(payload: JsonMap): CustomerSettingsModel {
    const settings = isMap(payload.settings) ? payload.settings : payload
    const text = (key: string) => firstText(settings, snakeCase(key))
    const flag = (key: string, usual: boolean) => {
      const told = first(settings, snakeCase(key))
      return toText(told).toLowerCase() === 'y' || (toTruth(told) ?? usual)
    }
    const flags = Object.entries(switches).map(([key, usual]) => [key, flag(key, usual)])
    return {
      ...(Object.fromEntries(flags) as Record<SettingsSwitch, boolean>),
      locale: text('locale') || 'ar',
      themeMode: text('themeMode') || 'system',
      privacyLevel: text('privacyLevel') || 'balanced',
      quietHoursStart: text('quietHoursStart') || null,
      quietHoursEnd: text('quietHoursEnd') || null,
      timezone: text('timezone') || 'Asia/Aden',
      updatedAt: toDate(first(settings, 'updated_at')),
      sessions: toMaps(payload.sessions).map(readSession),
    }
  },

  toApi: ({ updatedAt, sessions, ...settings }: CustomerSettingsModel) => settings,
}

function readSession(map: JsonMap) {
  const device = toMap(map.device)
  return {
    id: firstText(map, 'id'),
    deviceName: firstText(map, 'device_name') || firstText(device, 'name') || 'جهاز غير معروف',
    platform: firstText(map, 'platform') || firstText(device, 'platform') || 'UNKNOWN',
    ipAddress: firstText(map, 'ip_address') || '-',
    createdAt: toDate(first(map, 'created_at')),
    isActive: toTruth(first(map, 'is_active')) ?? true,
  }
}
export type CustomerSessionModel = ReturnType<typeof readSession>
