import { counted } from '@/core/format/counted'
import { ApiException } from '@/core/http/api-exception'
import { firstDate, firstText, firstWhole, type JsonMap } from '@/core/read/read'
import { addDays, adenDay, adenMoment, adenTime } from '@/core/time/aden-time'
import { serverNow } from '@/core/time/server-now'
import { hasAllSent } from '@/data/edits'
import { entityName } from './readers'

export const slotStatuses = [
  { value: 'AVAILABLE', label: 'متاح' },
  { value: 'FULL', label: 'ممتلئ' },
  { value: 'CLOSED', label: 'مغلق' },
]

/** Day and times are in Aden time, and empty when they cannot be read. */
export type BookingSlot = ReturnType<typeof readSlot>

function readSlot(slot: JsonMap) {
  const [start, end] = [firstDate(slot, 'startAt'), firstDate(slot, 'endAt')]
  const capacity = firstWhole(slot, 'capacity') ?? 1
  const bookedCount = firstWhole(slot, 'bookedCount') ?? 0
  return {
    id: firstText(slot, 'id'),
    date: start ? adenDay(start) : '',
    startTime: start ? adenTime(start) : '',
    endTime: end ? adenTime(end) : '',
    status: firstText(slot, 'status') || 'AVAILABLE',
    capacity,
    bookedCount,
    remaining: Math.max(0, Math.min(capacity, capacity - bookedCount)),
    branchId: firstText(slot, 'branch.internalId', 'branchId'),
    serviceId: firstText(slot, 'service.internalId', 'workshopServiceId'),
    technicianId: firstText(slot, 'technician.internalId', 'technicianId'),
    branchName: entityName(slot.branch, 'فرع'),
    serviceName: entityName(slot.service, 'خدمة'),
    technicianName: slot.technician ? entityName(slot.technician, 'فني') : '',
  }
}

export const BookingSlot = { fromMap: readSlot }

/** Whoever has booked it is still to come. */
export const isAwaited = ({ bookedCount, date, startTime }: BookingSlot, now = serverNow()) =>
  bookedCount > 0 && adenMoment(date, startTime) > now

/** What is sent of a slot; the server wants every field. */
export interface SlotBody {
  branchId: string
  serviceId: string
  /** Without one, any free technician takes the booking. */
  technicianId?: string | null
  date: string
  startTime: string
  endTime: string
  capacity: number | null
  status: string
}

/** As a stored one would be sent again. */
export function slotBody({ technicianId, ...slot }: BookingSlot): SlotBody {
  const { branchId, serviceId, date, startTime, endTime, capacity, status } = slot
  return { branchId, serviceId, technicianId: technicianId || null, date, startTime, endTime, capacity, status }
}

/** Whether a new slot that was sent is this one. */
export const isSameSlot = (slot: BookingSlot, sent: SlotBody) => hasAllSent({ ...slotBody(slot) }, { ...sent })

/** A service or technician without a branch belongs to all of them. */
export const offeredAt = <Entry extends { branchId: string }>(entries: Entry[], branchId: string) =>
  entries.filter(entry => !branchId || !entry.branchId || entry.branchId === branchId)

const minutes = (count: number) => count * 60_000

/** Eight in the morning; once that is near or past, the first quarter of an hour that is half an hour away. */
export function proposedStart(date: string, now = serverNow()) {
  const morning = { date, startTime: '08:00' }
  if (date !== adenDay(now) || adenTime(now) < '07:45') return morning
  const thisMinute = Math.floor(now.getTime() / minutes(1))
  const start = new Date(minutes(Math.ceil((thisMinute + 30) / 15) * 15))
  return adenDay(start) === date ? { date, startTime: adenTime(start) } : { ...morning, date: addDays(date, 1) }
}

export const timeAfter = (time: string, length: number) =>
  adenTime(new Date(adenMoment('2000-01-01', time).getTime() + minutes(length)))

export interface CopyPlan {
  date: string
  repeatDays: number
}

export interface CopyTally {
  created: number
  skipped: number
}

/** One request after the other. A slot that the server refuses is skipped; any other failure ends the copy. */
export async function copySlots(
  slots: BookingSlot[],
  plan: CopyPlan,
  create: (body: SlotBody) => Promise<unknown>,
  onProgress?: (tally: CopyTally) => void,
) {
  async function copy({ branchId, serviceId, technicianId, startTime, endTime, capacity }: BookingSlot, date: string) {
    if (!startTime || !endTime) return false
    try {
      await create({
        branchId,
        serviceId,
        technicianId: technicianId || undefined,
        date,
        startTime,
        endTime,
        capacity,
        status: 'AVAILABLE',
      })
      return true
    } catch (error) {
      if (error instanceof ApiException && [400, 409, 422].includes(error.statusCode ?? 0)) return false
      throw error
    }
  }

  const tally = { created: 0, skipped: 0 }
  for (let offset = 0; offset < plan.repeatDays; offset++) {
    for (const slot of slots) {
      tally[(await copy(slot, addDays(plan.date, offset))) ? 'created' : 'skipped'] += 1
      onProgress?.({ ...tally })
    }
  }
  return tally
}

export const tallyText = ({ created, skipped }: CopyTally) =>
  `تم إنشاء ${counted(created, 'موعد', 'مواعيد')}${skipped ? `، وتجاوز ${counted(skipped, 'موعد مكرر أو متعارض', 'مواعيد مكررة أو متعارضة')}` : ''}.`
