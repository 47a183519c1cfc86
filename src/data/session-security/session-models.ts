import { first, firstText, firstWhole, type JsonMap, toDate, toMap, toMaps, toText, toTruth } from '@/core/read/read'

const isTrue = (value: unknown) => (typeof value === 'string' && /^y$/i.test(value)) || toTruth(value) === true

/** Facts that a session's device and a known device share. */
function deviceFacts(map: JsonMap) {
  return {
    id: firstText(map, 'id'),
    name: firstText(map, 'name') || 'جهاز غير معروف',
    model: firstText(map, 'model'),
    platform: firstText(map, 'platform') || 'UNKNOWN',
    osName: firstText(map, 'os_name'),
    osVersion: firstText(map, 'os_version'),
    appVersion: firstText(map, 'app_version'),
  }
}
export type SessionDeviceSummary = ReturnType<typeof deviceFacts>

/** One sign-in somewhere. */
export interface SecuritySessionModel {
  id: string
  isCurrent: boolean
  isActive: boolean
  device: SessionDeviceSummary
  ipAddress: string
  approximateLocation: string
  authenticationMethod: string
  twoFactorVerifiedAt: Date | null
  workspaceClient: string
  workspaceKind: string
  workspaceName: string
  createdAt: Date | null
  lastSeenAt: Date | null
  expiresAt: Date | null
  absoluteExpiresAt: Date | null
  revocationReason: string
}

function readSession(map: JsonMap): SecuritySessionModel {
  const date = (...keys: string[]) => toDate(first(map, ...keys))
  return {
    id: firstText(map, 'id'),
    isCurrent: isTrue(first(map, 'is_current')),
    isActive: isTrue(first(map, 'is_active')),
    device: deviceFacts(toMap(map.device)),
    ipAddress: firstText(map, 'ip_address') || '-',
    approximateLocation: firstText(map, 'approximate_location') || 'غير محدد',
    authenticationMethod: firstText(map, 'authentication_method') || 'OTP',
    twoFactorVerifiedAt: date('two_factor_verified_at', 'twoFactorVerifiedAt'),
    workspaceClient: firstText(map, 'workspace_client'),
    workspaceKind: firstText(map, 'workspace_kind'),
    workspaceName: toText(toMap(map.workspace).name).trim(),
    createdAt: date('created_at', 'createdAt'),
    lastSeenAt: date('last_seen_at', 'lastSeenAt'),
    expiresAt: date('expires_at', 'expiresAt'),
    absoluteExpiresAt: date('absolute_expires_at', 'absoluteExpiresAt'),
    revocationReason: firstText(map, 'revocation_reason'),
  }
}

/** A device that the account knows, with or without a session. */
export interface SecurityDeviceModel extends SessionDeviceSummary {
  approximateLocation: string
  lastIpAddress: string
  disabledAt: Date | null
  lastLoginAt: Date | null
  lastSeenAt: Date | null
  activeSessionCount: number
  isCurrent: boolean
}

function readDevice(map: JsonMap): SecurityDeviceModel {
  const date = (...keys: string[]) => toDate(first(map, ...keys))
  return {
    ...deviceFacts(map),
    approximateLocation: firstText(map, 'approximate_location') || 'غير محدد',
    lastIpAddress: firstText(map, 'last_ip_address') || '-',
    disabledAt: date('disabled_at', 'disabledAt'),
    lastLoginAt: date('last_login_at', 'lastLoginAt'),
    lastSeenAt: date('last_seen_at', 'lastSeenAt'),
    activeSessionCount: firstWhole(map, 'active_session_count') ?? 0,
    isCurrent: isTrue(first(map, 'is_current')),
  }
}

export interface SessionSecurityOverview {
  sessions: readonly SecuritySessionModel[]
  devices: readonly SecurityDeviceModel[]
}

export function readOverview(sessions: JsonMap, devices: JsonMap): SessionSecurityOverview {
  return { sessions: toMaps(sessions.sessions).map(readSession), devices: toMaps(devices.devices).map(readDevice) }
}

export const activeSessions = ({ sessions }: SessionSecurityOverview) =>
  sessions.filter(session => session.isActive).length
export const activeDevices = ({ devices }: SessionSecurityOverview) =>
  devices.filter(device => !device.disabledAt).length
