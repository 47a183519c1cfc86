/*
 * Keeps the technicians of workshops with their weekly schedule and leaves, and decides whether
 * one can take work at a given time. Adding starts from an eligible member of the organization and
 * then shares its checks with editing. Leaves are stored as Aden wall time while slots use UTC, so
 * `whyUnavailable` converts a slot's moments before comparing. Removal deactivates a technician
 * whom slots or claims still need.
 */
import type { Access } from '../../server/access'
import { addLongList, longListLength } from '../../server/long-lists'
import { invalid, isRecord, refuse, textOf } from '../../server/reply'
import { nextId, perWorld, type World } from '../../server/world'
import { amountIn, copyFlags, copyTexts, type Sent } from '../organizations/sent'
import { nameOf } from '../users'
import { claims } from './claims'
import { dayFromToday, dayOf, isDay, isTime, timeOf, weekDayOf } from './clock'
import { specialtiesIn } from './services'

export interface WorkDay {
  dayOfWeek: number
  isWorking: boolean
  startTime: string
  endTime: string
  /**
   * An empty break blocks nothing: no start time sorts before an empty text in `whyUnavailable`.
   */
  breakStartTime: string
  breakEndTime: string
  capacity: number
}

export interface Leave {
  id: number
  /** Aden time without a zone, as it was sent: "2026-05-05T00:00:00.000". */
  startsAt: string
  endsAt: string
  leaveType: string
  reason: string
  /**
   * Cancelled leaves stay in the list but no longer count when overlaps are looked for.
   */
  status: 'ACTIVE' | 'CANCELLED'
}

export interface Technician {
  id: number
  organizationId: number
  branchId: number
  /** The seeded ones have no account of their own. */
  memberId: number | null
  name: string
  title: string
  status: 'ACTIVE' | 'INACTIVE'
  yearsExperience: number
  maxJobsPerDay: number
  acceptsBookings: boolean
  specialtyIds: number[]
  primarySpecialtyId: number | null
  /** Without rows the technician works whenever the branch is open. */
  schedule: WorkDay[]
  leaves: Leave[]
}

/**
 * `own` is spread last and wins over the defaults. Years of experience merely vary with the id:
 * technician 8 gets 4 + 1 = 5.
 */
const newTechnician = (id: number, organizationId: number, branchId: number, own: Partial<Technician>): Technician => ({
  id,
  organizationId,
  branchId,
  memberId: null,
  name: '',
  title: '',
  status: 'ACTIVE',
  yearsExperience: 4 + (id % 7),
  maxJobsPerDay: 8,
  acceptsBookings: true,
  specialtyIds: [1],
  primarySpecialtyId: own.specialtyIds?.[0] ?? 1,
  schedule: [],
  leaves: [],
  ...own,
})

export const technicians = perWorld(world => {
  // `first` and `last` are days counted from today, both included, so -1 to 3 covers today.
  const leave = (id: number, first: number, last: number, leaveType: string, reason = ''): Leave => ({
    id,
    startsAt: `${dayFromToday(world, first)}T00:00:00.000`,
    endsAt: `${dayFromToday(world, last)}T23:59:00.000`,
    leaveType,
    reason,
    status: 'ACTIVE',
  })
  const schedule = [0, 1, 2, 3, 4, 5, 6].map(dayOfWeek => ({
    dayOfWeek,
    isWorking: dayOfWeek !== 5,
    startTime: '08:00',
    endTime: '18:00',
    breakStartTime: '12:30',
    breakEndTime: '13:30',
    capacity: 8,
  }))
  return [
    newTechnician(1, 21, 211, {
      name: 'سعيد أحمد الريمي',
      title: 'كبير الميكانيكيين',
      specialtyIds: [1, 2],
      schedule,
      leaves: [leave(1, -40, -36, 'ANNUAL', 'زيارة الأهل في ريمة')],
    }),
    newTechnician(2, 21, 211, { name: 'ماجد علي الحداد', title: 'كهربائي سيارات', specialtyIds: [3] }),
    newTechnician(3, 21, 212, { name: 'نبيل صالح العنسي', title: 'فني فرامل', specialtyIds: [2, 1] }),
    newTechnician(4, 21, 212, {
      name: 'رشاد محمد الضبيبي',
      leaves: [leave(2, -1, 3, 'SICK'), { ...leave(3, 20, 22, 'TRAINING', 'دورة فحص'), status: 'CANCELLED' }],
    }),
    newTechnician(5, 21, 211, { name: 'أيمن عبدالله شرف', title: 'متدرب', acceptsBookings: false }),
    newTechnician(6, 21, 211, { name: 'خالد يحيى المطري', status: 'INACTIVE', acceptsBookings: false }),
    newTechnician(7, 22, 221, { name: 'وضاح سالم باوزير', title: 'فني تكييف', specialtyIds: [4] }),
    newTechnician(8, 23, 231, { name: 'صادق عبده الشميري', title: 'فني ميزان', specialtyIds: [5] }),
  ]
})

addLongList(world => {
  for (let n = 0; n < longListLength; n++)
    technicians(world).push(newTechnician(1_000_000 + n, 21, 212, { name: `فني مساعد ${n + 1}` }))
})

export const techniciansSeenBy = (world: World, access: Access) =>
  technicians(world).filter(one => one.organizationId === access.organization.id && access.sees(one.branchId))

export const technicianWithId = (world: World, access: Access, id: unknown) =>
  techniciansSeenBy(world, access).find(one => String(one.id) === String(id)) ??
  refuse(404, 'TECHNICIAN_NOT_FOUND', 'الفني غير موجود')

/**
 * Only an active technician record blocks a member. Someone whose record was set to 'INACTIVE' can
 * be registered again under a new one.
 */
export const eligibleMembers = (world: World, { organization }: Access) =>
  organization.members.filter(
    member =>
      member.status === 'ACTIVE' &&
      !technicians(world).some(one => one.memberId === member.id && one.status === 'ACTIVE'),
  )

export function addTechnician(world: World, access: Access, sent: Sent) {
  const member =
    eligibleMembers(world, access).find(one => String(one.id) === textOf(sent.memberId)) ??
    refuse(409, 'MEMBER_NOT_ELIGIBLE', 'هذا العضو غير موجود أو مسجل فنيًا بالفعل.')
  const branch = access.branch(sent.branchId, 'manage')
  const own = { memberId: member.id, name: nameOf(world, member.personId) }
  // All checks run on a draft, which joins the list only after they pass.
  const technician = changeTechnician(
    access,
    newTechnician(nextId(world), access.organization.id, branch.id, own),
    sent,
  )
  technicians(world).push(technician)
  return technician
}

export function changeTechnician(access: Access, technician: Technician, sent: Sent) {
  // The copy protects the stored technician until the last check is done. Specialties left out of
  // the request stay as they are.
  const changed = { ...technician, ...specialtiesIn(sent) }
  if ('branchId' in sent) changed.branchId = access.branch(sent.branchId, 'manage').id
  changed.yearsExperience = amountIn(sent, 'yearsExperience', changed.yearsExperience)
  changed.maxJobsPerDay = amountIn(sent, 'maxJobsPerDay', changed.maxJobsPerDay)
  copyTexts(changed, sent, 'name', 'title')
  copyFlags(changed, sent, 'acceptsBookings')
  // An empty list passes `specialtiesIn`, which suits services, so the rule that a technician
  // needs a specialty is kept here.
  if (!changed.specialtyIds.length) invalid('اختر تخصصًا واحدًا على الأقل')
  return Object.assign(technician, changed)
}

export function removeTechnician(world: World, technician: Technician, { hasSlots }: { hasSlots: boolean }) {
  // With nothing pointing at the technician the row is deleted. Otherwise it stays, so that old
  // work still finds its technician, and the two changed fields stop new bookings.
  if (hasSlots || claims(world).some(claim => claim.technicianId === technician.id))
    Object.assign(technician, { status: 'INACTIVE', acceptsBookings: false })
  else technicians(world).splice(technicians(world).indexOf(technician), 1)
}

export function setSchedule(technician: Technician, rows: unknown) {
  if (!Array.isArray(rows)) return invalid('أدخل جدول العمل')
  // Replaces the whole week. The assignment happens after all rows are mapped, so one bad row
  // leaves the old schedule in place. Entries that are not records are dropped, and an empty list
  // lifts the limits on hours.
  technician.schedule = rows.filter(isRecord).map(row => {
    const day = {
      dayOfWeek: Number(row.dayOfWeek),
      isWorking: row.isWorking !== false,
      startTime: textOf(row.startTime),
      endTime: textOf(row.endTime),
      breakStartTime: textOf(row.breakStartTime),
      breakEndTime: textOf(row.breakEndTime),
      capacity: Number(row.capacity),
    }
    // A day off needs no hours. On a working day a capacity that is not a number fails `>= 1` and
    // is refused.
    const isSound = !day.isWorking || (isTime(day.startTime) && isTime(day.endTime) && day.capacity >= 1)
    return isSound ? day : invalid('تحقق من بداية ونهاية ساعات العمل.')
  })
}

export function addLeave(world: World, technician: Technician, sent: Sent) {
  const [startsAt, endsAt] = [textOf(sent.startsAt), textOf(sent.endsAt)]
  // The day parts are checked one by one, then the full texts are compared; this relies on both
  // having the same layout.
  if (!isDay(startsAt.slice(0, 10)) || !isDay(endsAt.slice(0, 10)) || endsAt <= startsAt)
    invalid('حدد بداية ونهاية صحيحتين')
  // Must come before the push, as the new leave would otherwise overlap itself.
  if (hasLeaveBetween(technician, startsAt, endsAt)) refuse(409, 'LEAVE_OVERLAPS', 'للفني إجازة مسجلة في هذه الفترة.')
  const leaveType = textOf(sent.leaveType) || 'OTHER'
  const leave: Leave = { id: nextId(world), startsAt, endsAt, leaveType, reason: textOf(sent.reason), status: 'ACTIVE' }
  technician.leaves.push(leave)
  return leave
}

/**
 * Two ranges overlap when each starts before the other ends. A leave that begins exactly when
 * another ends is therefore allowed.
 */
const hasLeaveBetween = ({ leaves }: Technician, from: string, to: string) =>
  leaves.some(leave => leave.status === 'ACTIVE' && leave.startsAt < to && from < leave.endsAt)

/**
 * Gives a moment the same layout as a stored leave, so the two compare as text: 06:30Z on 5 May
 * 2026 becomes "2026-05-05T09:30:00.000".
 */
const onTheWall = (moment: Date | string) => `${dayOf(moment)}T${timeOf(moment)}:00.000`

/**
 * Takes real moments, unlike `hasLeaveBetween`, which expects wall time. Without `to` it asks
 * about a single moment.
 */
export const isOnLeave = (technician: Technician, from: Date | string, to = from) =>
  hasLeaveBetween(technician, onTheWall(from), onTheWall(to))

/** Why the technician cannot take work between two moments of one day; nothing when they can. */
export function whyUnavailable(technician: Technician, startAt: string, endAt: string) {
  if (technician.status !== 'ACTIVE' || !technician.acceptsBookings) return 'الفني لا يستقبل الحجوزات حاليًا.'
  if (isOnLeave(technician, startAt, endAt)) return 'الفني في إجازة في هذا اليوم.'
  // The weekday is taken from the Aden day. A slot at 22:00Z on Saturday is already Sunday's work.
  const day = technician.schedule.find(one => one.dayOfWeek === weekDayOf(dayOf(startAt)))
  // A weekday without a row sets no limit, which also covers a technician with no schedule at all.
  if (!day) return undefined
  const [start, end] = [timeOf(startAt), timeOf(endAt)]
  // The ends of the working day are included: with hours from 08:00 to 18:00, a slot from 17:00 to
  // 18:00 fits and one from 17:30 to 18:30 does not.
  if (!day.isWorking || start < day.startTime || end > day.endTime) return 'الموعد خارج ساعات عمل الفني.'
  // With a break from 12:30 to 13:30, work from 11:30 to 12:30 passes and work from 12:00 to 13:00
  // is turned down. Falling through returns undefined, meaning the technician is free of these
  // obstacles.
  if (start < day.breakEndTime && day.breakStartTime < end) return 'الموعد يتعارض مع استراحة الفني.'
}
