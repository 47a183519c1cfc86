import { counted } from '@/core/format/counted'
import { firstMaps, firstText, firstTruth, type JsonMap, wholePart } from '@/core/read/read'
import { adenTime } from '@/core/time/aden-time'
import { wordsOf } from '../parties'
import { momentOf } from './appointment'

const named = (record: JsonMap, fallback: string) => ({
  id: firstText(record, 'id'),
  name: firstText(record, 'name') || fallback,
})

export function priceLabel(service: JsonMap) {
  const type = firstText(service, 'priceType')
  const price = (...keys: string[]) => `${firstText(service, ...keys) || 0} ${firstText(service, 'currency') || 'YER'}`
  if (type === 'QUOTE_REQUIRED') return 'حسب المعاينة'
  return type === 'STARTING_FROM' ? `يبدأ من ${price('minPrice', 'price')}` : price('price')
}

export type BookableWorkshop = ReturnType<typeof readBookableWorkshop>

export const readBookableWorkshop = (workshop: JsonMap) => ({
  ...named(workshop, 'ورشة'),
  services: firstMaps(workshop, 'services').map(service => ({
    ...named(service, 'خدمة'),
    durationMinutes: firstText(service, 'durationMinutes') || '60',
    priceLabel: priceLabel(service),
  })),
})

export const readBookingOptions = (options: JsonMap) => ({
  branches: firstMaps(options, 'branches').map(branch => ({
    ...named(branch, 'فرع'),
    allowsTechnicianSelection: firstTruth(branch, 'allowTechnicianSelection') !== false,
  })),
  vehicles: firstMaps(options, 'vehicles').map(vehicle => ({
    id: firstText(vehicle, 'id'),
    name: wordsOf(vehicle, 'nickname', 'make', 'model', 'year'),
    isDefault: firstTruth(vehicle, 'isDefault') === true,
  })),
  technicians: firstMaps(options, 'technicians').map(technician => named(technician, 'فني')),
  requiresVehicle: firstTruth(options, 'service.requiresVehicle') === true,
})

export type FreeSlot = ReturnType<typeof readSlot>

function readSlot(slot: JsonMap) {
  const startsAt = firstText(slot, 'startsAt')
  const moment = momentOf(startsAt)
  const count = wholePart(slot.availableTechnicianCount) ?? 0
  return {
    id: firstText(slot, 'bookingSlotId', 'id'),
    startsAt,
    label: `${moment ? adenTime(moment) : startsAt} • ${count > 0 ? counted(count, 'فني', 'فنيين') : 'تعيين الفني لاحقًا'}`,
  }
}

export type BookingDay = ReturnType<typeof readBookingDay>

export const readBookingDay = (day: JsonMap) => ({
  date: firstText(day, 'date'),
  isFull: firstText(day, 'reason') === 'DAILY_CAPACITY_REACHED',
  slots: firstMaps(day, 'slots').map(readSlot),
})
