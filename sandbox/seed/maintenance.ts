import { type Appointment, type AppointmentStatus, bookedCar, newAppointment } from '../records/maintenance/appointment'
import {
  type Estimate,
  invoiceFor,
  newRepair,
  priceEstimate,
  type Repair,
  type Stage,
} from '../records/maintenance/repair'
import { dayFromToday, momentOf } from '../records/workshop/clock'
import { slots } from '../records/workshop/slots'
import { longListLength } from '../server/long-lists'
import { days, fromNow, minutes, type World } from '../server/world'
import { savedVehicles } from './catalog/vehicles'
import { crowdId } from './customers/crowd'
import { castId, personWithId } from './people'

const clerk = 'استقبال الورشة'

/** By service: the complaint, the finding, and the part that mends it with its price. */
const cases: Record<number, [string, string, string, number]> = {
  1: ['حان موعد تغيير الزيت', 'الزيت محترق والفلتر مسدود', 'زيت محرك وفلتر', 14000],
  2: ['صفير عند الضغط على الفرامل', 'الفحمات الأمامية متآكلة', 'فحمات فرامل أمامية', 18500],
  3: ['لمبة المحرك مضاءة', 'حساس الأكسجين تالف', 'حساس أكسجين', 32000],
}

/**
 * Negative days lie in the past and 0 is today. Whatever is in `own` wins at the end, but service,
 * customer and branch are read from it first, because the slot, the car and the complaint depend
 * on them.
 */
function booking(world: World, id: number, day: number, status: AppointmentStatus, own: Partial<Appointment> = {}) {
  // Number 307, with no overrides, gets service 1 + 307 % 3 = 2, and since 307 % 4 is 3 it goes to
  // branch 211.
  const { serviceId = 1 + (id % 3), customerId = crowdId(id) } = own
  const branchId = own.branchId ?? (id % 4 === 0 ? 212 : 211)
  const startsAt = momentOf(dayFromToday(world, day), `${10 + (id % 2)}:00`)
  // Only a future booking looks for a real slot: the first listed one of that branch and service,
  // at or after the wanted time. Without one, slotId is null and the time and technician are
  // worked out from the number.
  const slot = slots(world).find(
    one => day > 0 && one.branchId === branchId && one.serviceId === serviceId && one.startAt >= startsAt,
  )
  // A customer's first saved vehicle is used if there is one; otherwise the car is made up from
  // the number. For 307 that is the second model in the list, year 2010 + 7 = 2017.
  const car = savedVehicles(world).get(customerId)?.[0]
  const [make = '', model = ''] = ['تويوتا يارس', 'هيونداي إلنترا', 'كيا سبورتاج'][id % 3]?.split(' ') ?? []
  const otherCar = { id: `${id}0`, nickname: '', make, model, variant: '', year: 2010 + (id % 12), vin: '' }
  // Made one day before the appointment, or yesterday if that lies ahead: day -8 gives -9, day 4
  // gives -1. No booking is thus created in the future.
  const createdAt = fromNow(world, days(Math.min(day, 0) - 1))
  const entry = (status: AppointmentStatus, actorName: string, note = '') => ({ status, actorName, note, createdAt })
  return newAppointment(id, {
    organizationId: 21,
    branchId,
    serviceId,
    customerId,
    slotId: slot?.id ?? null,
    technicianId: slot ? slot.technicianId : branchId === 212 ? 3 : 1 + (id % 2),
    startsAt: slot?.startAt ?? startsAt,
    createdAt,
    status,
    vehicle: car ? bookedCar(car) : { ...otherCar, plateNumber: `1 / ${20000 + (id % 9000)}` },
    problemDescription: cases[serviceId]?.[0] ?? '',
    history: [
      entry('PENDING', personWithId(world, customerId)?.name ?? ''),
      ...(status === 'PENDING' ? [] : [entry(status, clerk, own.reason)]),
    ],
    ...own,
  })
}

/**
 * The order matters: a repair goes through all the stages before its own. CANCELLED is missing on
 * purpose of the slice in `repair`, which handles it apart.
 */
const road: Stage[] = [
  'DRAFT',
  'INSPECTION',
  'DIAGNOSIS',
  'AWAITING_APPROVAL',
  'APPROVED',
  'IN_PROGRESS',
  'QUALITY_CHECK',
  'READY_FOR_DELIVERY',
  'DELIVERED',
]

/** A repair that has come as far as `stage`, and of whose invoice this share is paid. */
function repair(world: World, id: number, day: number, stage: Stage, own: Partial<Appointment> = {}, paidShare = 1) {
  // The booking has fewer states than the repair: everything between opening and delivery counts
  // as IN_PROGRESS there.
  const status = stage === 'DELIVERED' ? 'COMPLETED' : stage === 'CANCELLED' ? 'CANCELLED' : 'IN_PROGRESS'
  const booked = booking(world, id, day, status, { serviceLocation: 'WORKSHOP', ...own })
  // The reading falls with age: repair 511 on day -5 gets 140,000 - 150 + 11 = 139,861.
  const one = newRepair(id, booked, booked.startsAt, 140_000 + day * 30 + (id % 100))
  const [, finding = '', part = '', unitPrice = 0] = cases[booked.serviceId] ?? []
  // Adds an event to the history and returns its time, which the steps reuse for their own
  // records. The time is 25 minutes after opening for every entry already there, so events stay in
  // order. push returns the new length, which keeps statusVersion equal to the number of entries.
  const note = (eventCode: string, text = '') => {
    const createdAt = new Date(Date.parse(one.openedAt) + minutes(25 * one.history.length)).toISOString()
    one.statusVersion = one.history.push({ eventCode, actorName: clerk, note: text, createdAt })
    return createdAt
  }
  const terms = { warrantyDays: 30, warrantyTerms: 'ضد عيوب التصنيع' }
  const partLine = { partSource: 'WORKSHOP_INVENTORY', sourceReference: `رف ${1 + (id % 9)}`, ...terms }
  // One object serves the whole repair: DIAGNOSIS puts it into the repair, later steps change its
  // status in place, and the invoice is made from it. For 511 the labour is 4000 + 1 * 1000 = 5000
  // and the part, for service 2, 18,500.
  const estimate: Estimate = {
    id,
    revisionNumber: 1,
    status: 'DRAFT',
    notes: '',
    ...priceEstimate(
      [
        { lineType: 'LABOR', description: 'فك وتركيب', quantity: 1, unitPrice: 4000 + (id % 5) * 1000 },
        { lineType: 'PART', description: part, quantity: 1, unitPrice, ...partLine },
      ],
      id % 2 ? 500 : 0,
      0,
    ),
  }
  // What reaching each stage adds. The steps build on one another, so they must run in the order
  // of `road`: the estimate has to be in place before it is sent and approved.
  const steps: Partial<Record<Stage, () => void>> = {
    DRAFT: () => note('ORDER_OPENED'),
    INSPECTION() {
      note('INSPECTION_SAVED')
      one.inspection = 'الهيكل سليم، وخدش قديم في الباب الخلفي.'
      one.media.push({ mediaType: 'BEFORE', fileId: null, fileName: 'front.jpg', caption: '' })
    },
    DIAGNOSIS() {
      note('DIAGNOSIS_SAVED')
      Object.assign(one, { status: 'DIAGNOSIS_IN_PROGRESS', diagnosis: finding, estimates: [estimate] })
    },
    AWAITING_APPROVAL() {
      note('ESTIMATE_SENT')
      one.status = 'WAITING_CUSTOMER_APPROVAL'
      estimate.status = 'SENT'
    },
    APPROVED() {
      note('ESTIMATE_APPROVED')
      one.status = 'IN_REPAIR'
      estimate.status = 'APPROVED'
    },
    IN_PROGRESS() {
      one.startedAt = note('WORK_STARTED')
      one.progressUpdates.push({ note: 'تم فك القطعة التالفة', createdAt: one.startedAt })
      one.partsUsage.push({ type: 'ISSUE', productName: part, quantity: 1, createdAt: one.startedAt })
    },
    QUALITY_CHECK() {
      const checkedAt = note('QUALITY_PASSED')
      one.qualityChecks.push({ result: 'PASSED', testResult: 'سليمة في تجربة الطريق', notes: '', checkedAt })
    },
    READY_FOR_DELIVERY() {
      const startsAt = note('READY_FOR_DELIVERY')
      const next = { nextServiceDate: dayFromToday(world, day + 90), nextServiceOdometer: one.odometerIn + 5000 }
      one.status = 'READY_FOR_DELIVERY'
      one.warranty = { days: 30, terms: 'يشمل القطع والتركيب، ولا يشمل سوء الاستخدام.', startsAt, ...next }
      one.invoice = invoiceFor(id, estimate, startsAt)
      // A share of 0.5 pays half of the grand total. With 0 neither a payment nor its event is
      // recorded.
      const payment = { id, amount: estimate.grandTotal * paidShare, provider: 'CASH', reference: '', note: '' }
      if (paidShare) one.payments.push({ ...payment, paidAt: note('PAYMENT_RECORDED') })
    },
    DELIVERED() {
      const deliveredAt = note('VEHICLE_DELIVERED')
      one.status = 'COMPLETED'
      one.delivery = { otpIssuedAt: deliveredAt, deliveredAt, odometerOut: one.odometerIn + 6 }
    },
  }
  // Runs every step up to and including the wanted one. CANCELLED is not on the road, so indexOf
  // gives -1; Math.max lifts that to 0 and the slice still holds DRAFT. Without it a cancelled
  // repair would lack its opening event.
  for (const step of road.slice(0, Math.max(0, road.indexOf(stage)) + 1)) steps[step]?.()
  if (stage === 'CANCELLED') {
    note('ORDER_CANCELLED', 'سحب العميل سيارته قبل الفحص')
    one.status = 'CANCELLED'
  }
  return one
}

/**
 * The appointments hold the same booking objects as the repairs, not copies, so a change through
 * one shows in the other.
 */
const withBookings = (repairs: Repair[], others: Appointment[] = []) => ({
  repairs,
  appointments: [...others, ...repairs.map(one => one.booking)],
})

/** Bookings 301 to 310 and repairs 501 to 535 of workshop 21, in every state. */
export function seedMaintenance(world: World) {
  const mine = { customerId: castId('customer'), branchId: 211 }
  const atHome = { serviceId: 3, branchId: 211, serviceLocation: 'CUSTOMER_LOCATION' } as const
  const proposal = { id: 1, status: 'PENDING_CUSTOMER', reason: 'الفني مشغول صباحًا', statusBefore: 'PENDING' } as const
  // Proposes 16:00 on day 9 for booking 302, which itself stands on day 8.
  const proposals = [{ ...proposal, startsAt: momentOf(dayFromToday(world, 9), '16:00') }]
  const rating = { workshopRating: 5, technicianRating: 5, serviceRating: 4, comment: 'شغل نظيف' }
  const rework = { status: 'OPEN', reason: 'عاد الصوت بعد يومين', resolution: '' } as const
  // The generated run covers 514 to 534, one every four days from day -12 back to day -92.
  // Spreading a repair to add a rating or rework still keeps its booking object.
  return withBookings(
    [
      repair(world, 501, -1, 'AWAITING_APPROVAL', mine),
      repair(world, 502, -1, 'DRAFT'),
      repair(world, 503, -1, 'INSPECTION'),
      repair(world, 504, -1, 'DIAGNOSIS'),
      repair(world, 505, -2, 'APPROVED'),
      repair(world, 506, -2, 'IN_PROGRESS'),
      repair(world, 507, -2, 'QUALITY_CHECK'),
      repair(world, 508, -3, 'READY_FOR_DELIVERY', {}, 0),
      repair(world, 509, -3, 'READY_FOR_DELIVERY', {}, 0.5),
      repair(world, 510, -4, 'CANCELLED'),
      repair(world, 511, -5, 'DELIVERED', mine),
      { ...repair(world, 512, -8, 'DELIVERED'), rework },
      { ...repair(world, 513, -11, 'DELIVERED'), rework: { ...rework, status: 'CLOSED', resolution: 'أعيد التركيب' } },
      ...Array.from({ length: 21 }, (_, n) => ({ ...repair(world, 514 + n, -12 - n * 4, 'DELIVERED'), rating })),
      { ...repair(world, 535, -100, 'DELIVERED', mine), rating },
    ],
    [
      booking(world, 301, 4, 'PENDING', { serviceId: 1, customerNote: 'أرجو الاتصال قبل الموعد' }),
      booking(world, 302, 8, 'RESCHEDULE_PROPOSED', { ...mine, serviceId: 2, proposals }),
      booking(world, 303, 5, 'CONFIRMED', { ...mine, serviceId: 1, serviceLocation: 'WORKSHOP' }),
      booking(world, 304, 4, 'PENDING', { serviceId: 1 }),
      booking(world, 305, 0, 'CONFIRMED', atHome),
      booking(world, 306, 0, 'CONFIRMED', { ...atHome, visitStatus: 'ON_THE_WAY' }),
      booking(world, 307, 0, 'CHECKED_IN'),
      booking(world, 308, -2, 'NO_SHOW'),
      booking(world, 309, -3, 'REJECTED', { reason: 'جهاز الفحص في الصيانة' }),
      booking(world, 310, -6, 'CANCELLED', { ...mine, reason: 'سفر مفاجئ' }),
    ],
  )
}

/**
 * Numbers start at a million to stay clear of the hand-made ones. Days run from -1 to -300 and
 * then begin again, so number 1,000,300 falls on day -1 like the first.
 */
export const seedMoreMaintenance = (world: World) =>
  withBookings(
    Array.from({ length: longListLength }, (_, n) => repair(world, 1_000_000 + n, -1 - (n % 300), 'DELIVERED')),
  )
