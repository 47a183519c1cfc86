import { camelKeys, firstMap, firstMaps, firstText, firstTruth, firstWhole, type JsonMap } from '@/core/read/read'
import { fullWeek } from '@/core/time/week-hours'
import { MerchantBranchModel } from '@/data/organizations/models/branch'
import { anyIsTrue, entityName } from './readers'

/** A branch as any organisation has it, with what a workshop adds: its staff, its services and its booking rules. */
export type WorkshopBranch = ReturnType<typeof readBranch>

function readBranch(branch: JsonMap) {
  const settings = firstMap(branch, 'settings')
  const setting = (key: string) => firstWhole(settings, key) ?? 0
  return {
    ...MerchantBranchModel.fromMap(branch),
    name: firstText(branch, 'branchName') || entityName(branch, 'فرع'),
    addressLine: firstText(branch, 'addressLine1', 'address_line_1', 'address'),
    districtId: firstWhole(branch, 'districtId') || null,
    areaId: firstWhole(branch, 'areaId') || null,
    mapUrl: firstText(branch, 'mapUrl'),
    isHeadOffice: anyIsTrue(branch, 'isHeadOffice', 'isPrimary'),
    closedReason: firstText(branch, 'closedReason'),
    techniciansCount: firstWhole(branch, 'counts.technicians') ?? 0,
    servicesCount: firstWhole(branch, 'counts.services') ?? 0,
    /** With whatever else the server keeps in them, which goes back when the hours are saved. */
    storedHours: firstMaps(branch, 'businessHours').map(camelKeys),
    settings: {
      dailyCapacity: setting('dailyCapacity'),
      slotIntervalMinutes: setting('slotIntervalMinutes'),
      bookingLeadMinutes: setting('bookingLeadMinutes'),
      maxAdvanceDays: setting('maxAdvanceDays'),
      defaultBufferMinutes: setting('defaultBufferMinutes'),
      acceptsOnlineBookings: firstTruth(settings, 'acceptsOnlineBookings') ?? true,
      allowTechnicianSelection: firstTruth(settings, 'allowTechnicianSelection') ?? true,
      autoConfirmBookings: anyIsTrue(settings, 'autoConfirmBookings'),
    },
  }
}

export const WorkshopBranch = { fromMap: readBranch }

export type BranchSettings = WorkshopBranch['settings']

export const weekOf = ({ businessHours }: WorkshopBranch) =>
  fullWeek(businessHours, { openTime: '08:00', closeTime: '17:00', closedDay: 5 })

export function requireBranchId(id: string | null) {
  if (!id) throw new Error('معرّف الفرع غير متاح')
  return id
}
