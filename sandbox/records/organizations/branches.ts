import { places } from '../../seed/places'
import { type Branch, type DayHours, newBranch, type Organization } from '../../seed/providers/organizations'
import { invalid, isRecord, refuse, textOf } from '../../server/reply'
import { nextId, type World } from '../../server/world'
import { copyFlags, copyTexts, type Sent } from './sent'

export const headOfficeOf = (organization: Organization) => organization.branches.find(one => one.isHeadOffice)

/** The first branch of an organisation is its head office. */
export function addBranch(world: World, organization: Organization, sent: Sent) {
  const branch = newBranch(nextId(world), organization.type)
  branch.phone = organization.phone
  branch.isHeadOffice = !organization.branches.length
  changeBranch(world, organization, branch, { branchName: '', cityId: null, ...sent })
  organization.branches.push(branch)
  return branch
}

/** Changes what was sent, or nothing when any of it is refused. A new head office ends the old one. */
export function changeBranch(world: World, organization: Organization, branch: Branch, sent: Sent) {
  const changed = { ...branch, ...placeIn(world, branch, sent) }
  if ('branchName' in sent) changed.name = textOf(sent.branchName) || invalid('أدخل اسم الفرع')
  if (organization.branches.some(other => other !== branch && other.name === changed.name))
    refuse(409, 'BRANCH_NAME_TAKEN', 'يوجد فرع بهذا الاسم بالفعل')
  if ('addressLine1' in sent) changed.addressLine = textOf(sent.addressLine1)
  if ('businessHours' in sent) changed.hours = hoursIn(sent.businessHours)
  copyTexts(changed, sent, 'phone', 'email', 'mapUrl')
  copyFlags(changed, sent, 'supportsPickup', 'supportsDelivery', 'supportsInstallation', 'supportsMobileService')
  Object.assign(branch, changed)
  if (sent.isHeadOffice === true) {
    for (const other of organization.branches) other.isHeadOffice = false
    branch.isHeadOffice = true
  }
  return branch
}

/** A branch that moves to another city without a point of its own lies in the middle of that city. */
function placeIn(world: World, branch: Branch, sent: Sent) {
  const { cities, districts, areas } = places(world)
  const wanted = (field: 'cityId' | 'districtId' | 'areaId') => Number(field in sent ? sent[field] : branch[field])
  const city = cities.find(one => one.id === wanted('cityId')) ?? invalid('اختر مدينة الفرع')
  const district = districts.find(one => one.id === wanted('districtId') && one.cityId === city.id)
  const area = areas.find(one => one.id === wanted('areaId') && one.districtId === district?.id)
  if (sent.districtId && !district) invalid('المديرية المختارة لا تتبع هذه المدينة')
  const { latitude, longitude } = city.id === branch.cityId ? branch : city
  return {
    cityId: city.id,
    districtId: district?.id ?? null,
    areaId: area?.id ?? null,
    latitude: typeof sent.latitude === 'number' ? sent.latitude : latitude,
    longitude: typeof sent.longitude === 'number' ? sent.longitude : longitude,
  }
}

export function setBranchHours(branch: Branch, rows: unknown) {
  branch.hours = hoursIn(rows)
}

function hoursIn(rows: unknown): DayHours[] {
  if (!Array.isArray(rows)) return invalid('أدخل أوقات العمل')
  const isTime = (text: string) => /^([01]\d|2[0-3]):[0-5]\d$/.test(text)
  return rows.filter(isRecord).map(row => {
    const day = {
      dayOfWeek: Number(row.dayOfWeek),
      openTime: textOf(row.openTime),
      closeTime: textOf(row.closeTime),
      isClosed: row.isClosed === true,
    }
    const isSound =
      /^[0-6]$/.test(textOf(row.dayOfWeek)) && (day.isClosed || (isTime(day.openTime) && isTime(day.closeTime)))
    return isSound ? day : invalid('تحقق من وقت الفتح والإغلاق لكل يوم')
  })
}

export function setBranchClosure(branch: Branch, sent: Sent) {
  if (typeof sent.temporarilyClosed !== 'boolean') return invalid('حدد حالة الفرع')
  branch.temporarilyClosed = sent.temporarilyClosed
  branch.closedReason = sent.temporarilyClosed ? textOf(sent.closedReason) : ''
}
