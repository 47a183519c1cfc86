import { parseTypedNumber } from '@/core/format/number'
import { nothingLeft } from '@/core/http/body'
import { firstCode, firstText, firstTruth, firstWhole, type JsonMap, toDate } from '@/core/read/read'
import { serverNow } from '@/core/time/server-now'
import { clockTime } from '@/core/time/week-hours'
import { hasAllSent } from '@/data/edits'
import { anyIsTrue, entityName, idsIn, readNamed, readSpecialties, typedNumber } from './readers'

export type Technician = ReturnType<typeof readTechnician>

function readTechnician(technician: JsonMap) {
  return {
    // Without a name of their own they bear the member's, not the job title.
    ...readNamed('فني')({ ...technician, name: firstText(technician, 'name', 'member.name') }),
    title: firstText(technician, 'title'),
    isActive: firstCode(technician, 'status') === 'ACTIVE',
    branchId: firstText(technician, 'branchId', 'branch.id'),
    branchName: entityName(technician.branch),
    specialties: readSpecialties(technician),
    specialtyName: firstText(technician, 'specialtyName'),
    yearsExperience: firstWhole(technician, 'yearsExperience'),
    maxJobsPerDay: firstWhole(technician, 'maxJobsPerDay'),
    acceptsBookings: firstTruth(technician, 'acceptsBookings'),
  }
}

export const Technician = { fromMap: readTechnician }

export type TechnicianValues = ReturnType<typeof technicianValues>

export const technicianValues = (technician = readTechnician({})) => ({
  /** Of the member who becomes one. */
  memberId: '',
  branchId: technician.branchId,
  name: technician.name,
  title: technician.title,
  experience: String(technician.yearsExperience ?? ''),
  maxJobs: String(technician.maxJobsPerDay ?? 8),
  acceptsBookings: technician.acceptsBookings ?? true,
  specialties: technician.specialties,
})

/** Of an edit, only its changes. */
export const technicianBody = ({
  memberId,
  branchId,
  name,
  title,
  experience,
  maxJobs,
  specialties,
  acceptsBookings,
  ...rest
}: Partial<TechnicianValues>) => ({
  ...nothingLeft(rest),
  memberId: memberId || undefined,
  branchId,
  // A new one has the name of the member.
  name: name?.trim() || undefined,
  title: title?.trim(),
  yearsExperience: typedNumber(experience, 0),
  maxJobsPerDay: typedNumber(maxJobs, 8),
  specialtyIds: specialties?.ids,
  primarySpecialtyId: specialties?.primary,
  acceptsBookings,
})

/** Whether a new technician that was sent is this one, who bears the member's name. */
export const isSameTechnician = (technician: Technician, { memberId: _, ...sent }: JsonMap, name?: string) =>
  hasAllSent(technicianBody(technicianValues(technician)), { ...sent, name })

/** A member of the team who can be made a technician. */
export type EligibleMember = ReturnType<typeof readMember>

const readMember = (member: JsonMap) => ({
  ...readNamed('موظف')(member),
  allBranches: anyIsTrue(member, 'allBranches'),
  branchIds: idsIn(member.branchIds),
})

export const EligibleMember = { fromMap: readMember }

export const membersFor = (members: EligibleMember[], branchId: string) =>
  members.filter(member => !branchId || member.allBranches || member.branchIds.includes(branchId))

export const leaveTypes = [
  { value: 'ANNUAL', label: 'سنوية' },
  { value: 'SICK', label: 'مرضية' },
  { value: 'EMERGENCY', label: 'طارئة' },
  { value: 'TRAINING', label: 'تدريب' },
  { value: 'OTHER', label: 'أخرى' },
]

export type Leave = ReturnType<typeof readLeave>

function readLeave(leave: JsonMap) {
  // Leaves travel without a zone, so their days are shown as written.
  const dayIn = (text: string) => (toDate(text) ? text.slice(0, 10) : '—')
  const end = firstText(leave, 'endsAt', 'endAt')
  const type = firstText(leave, 'leaveType', 'type') || 'OTHER'
  return {
    id: firstText(leave, 'id'),
    firstDay: dayIn(firstText(leave, 'startsAt', 'startAt')),
    lastDay: dayIn(end),
    endsAt: toDate(/T[\d:.]+$/.test(end) ? `${end}+03:00` : end),
    isActive: (firstCode(leave, 'status') || 'ACTIVE') === 'ACTIVE',
    type,
    typeLabel: leaveTypes.find(one => one.value === type)?.label ?? type,
    reason: firstText(leave, 'reason'),
  }
}

export const Leave = { fromMap: readLeave }

export const isCancellable = ({ isActive, endsAt }: Leave, now = serverNow()) => isActive && (!endsAt || endsAt > now)

/** One day of a technician's week, as its form holds it. */
export type WorkDay = ReturnType<typeof readWorkDay>

function readWorkDay(row: JsonMap) {
  const time = (key: string) => clockTime(firstText(row, key))
  const within = (key: string, min: number, max: number) => Math.min(max, Math.max(min, firstWhole(row, key) ?? 0))
  return {
    stored: row,
    dayOfWeek: within('dayOfWeek', 0, 6),
    isClosed: row.isWorking === false,
    openTime: time('startTime') ?? '08:00',
    closeTime: time('endTime') ?? '17:00',
    breakStart: time('breakStartTime') ?? '',
    breakEnd: time('breakEndTime') ?? '',
    capacity: String(within('capacity', 1, 50)),
  }
}

const usualWeek = [0, 1, 2, 3, 4, 5, 6].map(dayOfWeek => ({
  dayOfWeek,
  isWorking: dayOfWeek < 5,
  breakStartTime: '13:00',
  breakEndTime: '14:00',
  capacity: 8,
}))

export const readWorkWeek = (rows: JsonMap[]) => (rows.length ? rows : usualWeek).map(readWorkDay)

/** Without the day and what else the server keeps of it. */
export const workDayBody = (day: WorkDay) => ({
  isWorking: !day.isClosed,
  startTime: day.openTime,
  endTime: day.closeTime,
  breakStartTime: day.breakStart,
  breakEndTime: day.breakEnd,
  capacity: parseTypedNumber(day.capacity) ?? day.stored.capacity,
})

export function capacityError({ capacity }: WorkDay) {
  const jobs = parseTypedNumber(capacity) ?? 0
  if (!Number.isInteger(jobs) || jobs < 1 || jobs > 50) return 'الطاقة اليومية يجب أن تكون بين 1 و50.'
}

export function breakError({ openTime, closeTime, breakStart, breakEnd }: WorkDay) {
  if (!breakStart && !breakEnd) return undefined
  if (!breakStart || breakStart >= breakEnd) return 'تحقق من بداية ونهاية الاستراحة.'
  if (breakStart < openTime || breakEnd > closeTime) return 'يجب أن تكون الاستراحة داخل ساعات عمل الفني.'
}
