/*
 * Moves a repair from the car's reception to the customer's rating. `openRepair` starts it from a
 * checked-in booking, `workRepair` carries out the workshop's steps, `sendEstimate` and
 * `answerEstimate` pass an estimate to the customer and back, and `rateRepair` closes the story.
 * Steps are allowed by the stage that `stageOf` derives from the record, so changing a status, a
 * check or a start time also changes what may follow. Each successful change goes through
 * `noteInRepair`, and most of them also notify the other side.
 */
import { reviews } from '../../seed/messages/reviews'
import type { Person } from '../../seed/people'
import { invalid, isRecord, refuse, textOf } from '../../server/reply'
import { nextId, type World } from '../../server/world'
import type { Sent } from '../organizations/sent'
import { addReview } from '../reviews'
import { technicians } from '../workshop/technicians'
import type { Appointment } from './appointment'
import { moveBooking, uploadsIn } from './booking-steps'
import { repairs, requireVersion } from './books'
import {
  approvedEstimate,
  dueOf,
  type Estimate,
  type EstimateLine,
  invoiceFor,
  isUnderWay,
  newRepair,
  priceEstimate,
  type Repair,
  type Stage,
  stageOf,
  toCents,
} from './repair'
import { tellCustomer, tellWorkshop } from './tell'

const handOverCode = '123456'

/**
 * Returning `never` lets it stand on the right of `??` or in a conditional, where the other branch
 * then gives the type.
 */
const wrongStep = (): never => refuse(409, 'WRONG_STEP', 'لا يمكن تنفيذ هذا الإجراء في حالة أمر الصيانة الحالية.')
const filled = (value: unknown, message: string) => textOf(value) || invalid(message)
/**
 * Zero is accepted, while negative numbers, NaN and numbers sent as text are refused.
 */
const amount = (value: unknown, message: string) => (typeof value === 'number' && value >= 0 ? value : invalid(message))

/** Every change of a repair ends here: the app builds its idempotency keys from the version. */
export function noteInRepair(world: World, repair: Repair, eventCode: string, by: Person, note = '') {
  repair.statusVersion += 1
  // The name is written down as text, so the entry keeps the name used at the time.
  repair.history.push({ eventCode, actorName: by.name, note, createdAt: world.now().toISOString() })
}

const news = (repair: Repair, event: string, title: string, body = `أمر الصيانة ${repair.publicId}`) => ({
  eventKey: `MAINTENANCE_${event}`,
  title,
  body,
  data: { service_order_id: repair.id },
})

export function openRepair(world: World, booking: Appointment, by: Person, sent: Sent) {
  // `moveBooking` below takes the booking out of CHECKED_IN, which is what stops a second repair
  // for the same booking.
  if (booking.status !== 'CHECKED_IN')
    refuse(409, 'NOT_CHECKED_IN', 'يُفتح أمر الصيانة مرة واحدة، بعد تسجيل وصول العميل.')
  // Checked before anything is stored, so a bad reading leaves neither a repair nor a moved
  // booking behind.
  const odometer = amount(sent.odometerIn, 'أدخل قراءة العداد')
  const repair = newRepair(nextId(world), booking, world.now().toISOString(), odometer)
  repair.customerComplaint = textOf(sent.customerComplaint) || booking.problemDescription
  // Put at the front, because the list is kept newest first.
  repairs(world).unshift(repair)
  moveBooking(world, booking, 'IN_PROGRESS', by)
  // A new repair starts at version 1, so this entry makes it 2 before the caller gets it.
  noteInRepair(world, repair, 'ORDER_OPENED', by)
  tellCustomer(world, booking, news(repair, 'OPENED', 'استلمت الورشة سيارتك'))
  return repair
}

function lineIn(sent: Sent): EstimateLine {
  // `amount` lets zero through, and the `||` after it refuses zero for the quantity. A unit price
  // of zero is allowed.
  const line = {
    description: filled(sent.description, 'اكتب وصف كل بند'),
    quantity: amount(sent.quantity, 'تحقق من الكمية') || invalid('تحقق من الكمية'),
    unitPrice: amount(sent.unitPrice, 'تحقق من سعر الوحدة'),
  }
  // Whatever is not a PART is stored as labour, and part details sent with it are dropped.
  if (sent.lineType !== 'PART') return { lineType: 'LABOR', ...line }
  return {
    lineType: 'PART',
    ...line,
    partSource: filled(sent.partSource, 'اختر مصدر القطعة'),
    sourceReference: filled(sent.sourceReference, 'اكتب مرجع مصدر القطعة'),
    oemNumber: textOf(sent.oemNumber),
    warrantyDays: amount(sent.warrantyDays, 'تحقق من أيام الضمان'),
    warrantyTerms: filled(sent.warrantyTerms, 'اكتب شروط ضمان القطعة'),
  }
}

function estimateIn(world: World, revisionNumber: number, sent: Sent): Estimate {
  // Entries that are not objects are skipped, and a missing list counts as empty. One bad field in
  // a remaining line refuses the whole estimate.
  const lines = Array.isArray(sent.lines) ? sent.lines.filter(isRecord).map(lineIn) : []
  if (!lines.length) invalid('أضف بندًا واحدًا على الأقل')
  const discount = amount(sent.discountAmount, 'تحقق من الخصم')
  const priced = priceEstimate(lines, discount, amount(sent.taxAmount, 'تحقق من الضريبة'))
  // The discount is held against the lines alone, without the tax. For lines of 100 and 50, a
  // discount of 150 passes and 150.01 is refused.
  if (discount > toCents(priced.laborTotal + priced.partsTotal)) invalid('الخصم أكبر من مجموع البنود')
  return { id: nextId(world), revisionNumber, status: 'DRAFT', notes: textOf(sent.notes), ...priced }
}

/**
 * The stages in which an estimate can be drafted or sent. A passed quality check leaves this list,
 * which keeps the price fixed from then on.
 */
const pricing: Stage[] = ['DIAGNOSIS', 'AWAITING_APPROVAL', 'APPROVED', 'IN_PROGRESS']

/** A step of the workshop, named as in its path. */
export function workRepair(world: World, repair: Repair, action: string, by: Person, sent: Sent) {
  // Comes before everything else, so a request made from an outdated page changes nothing.
  requireVersion(repair, sent.statusVersion)
  const { booking } = repair
  const now = world.now().toISOString()
  // Looked up for every action, but attached to the repair only when the action ends in `done`.
  const photos = uploadsIn(world, by, sent.mediaFileIds ?? sent.fileIds)
  const isAt = (...stages: Stage[]) => stages.includes(stageOf(repair))
  // The shared ending of a step: it attaches the sent photos under the given media type, adds the
  // customer to the readers of each file, and then writes the history entry that raises the
  // version.
  const done = (eventCode: string, note = '', mediaType = 'AFTER') => {
    for (const { id, fileName, readers } of photos) {
      readers.push(booking.customerId)
      repair.media.push({ mediaType, fileId: id, fileName, caption: textOf(sent.caption) })
    }
    noteInRepair(world, repair, eventCode, by, note)
  }

  // Saving the text is what turns DRAFT into INSPECTION; the status stays OPEN. The step can be
  // repeated until a diagnosis is saved.
  if (action === 'inspection' && isAt('DRAFT', 'INSPECTION')) {
    repair.inspection = filled(sent.inspection, 'اكتب نتائج الفحص')
    return done('INSPECTION_SAVED', '', 'BEFORE')
  }
  if (action === 'diagnosis' && isAt('INSPECTION', ...pricing)) {
    repair.diagnosis = filled(sent.diagnosis, 'اكتب التشخيص')
    // Only an OPEN repair moves on. A diagnosis corrected later must not pull a repair back from
    // waiting for approval or from work in progress.
    if (repair.status === 'OPEN') repair.status = 'DIAGNOSIS_IN_PROGRESS'
    return done('DIAGNOSIS_SAVED', '', 'DIAGNOSIS')
  }
  if (action === 'estimates' && isAt(...pricing)) {
    // There is one draft at a time: a newer one takes its place.
    const told = repair.estimates.filter(one => one.status !== 'DRAFT')
    // Counting only estimates that left the draft state keeps revision numbers without gaps. After
    // two sent revisions the draft is number 3, and a draft that replaces it is number 3 again.
    repair.estimates = [...told, estimateIn(world, told.length + 1, sent)]
    return done('ESTIMATE_CREATED')
  }
  if (action === 'assignments' && isAt('APPROVED', 'IN_PROGRESS')) {
    const staff = technicians(world).filter(one => one.branchId === booking.branchId && one.status === 'ACTIVE')
    // The primary technician is optional and goes first. Ids are expected as text: a primary of
    // "4" with the list "7", "4" gives 4, 7, 4 here.
    const ids = [sent.primaryTechnicianId ?? [], sent.technicianIds].flat()
    const chosen = ids.map(
      id => staff.find(one => String(one.id) === id)?.id ?? invalid('اختر فنيين نشطين من هذا الفرع'),
    )
    // A Set keeps the first occurrence, so 4, 7, 4 becomes 4, 7 and the primary one stays in
    // front.
    repair.technicianIds = [...new Set(chosen)]
    return done('TECHNICIANS_ASSIGNED')
  }
  // The status remains IN_REPAIR; `startedAt` is what moves the stage from APPROVED to
  // IN_PROGRESS, so work cannot be started twice.
  if (action === 'start' && isAt('APPROVED')) {
    repair.startedAt = now
    tellCustomer(world, booking, news(repair, 'STARTED', 'بدأت صيانة سيارتك'))
    return done('WORK_STARTED')
  }
  if (action === 'progress' && isAt('IN_PROGRESS')) {
    repair.progressUpdates.push({ note: filled(sent.note, 'اكتب ما تم إنجازه'), createdAt: now })
    return done('PROGRESS_UPDATED', textOf(sent.note))
  }
  if (action === 'media' && isAt('IN_PROGRESS')) return done('MEDIA_ADDED', textOf(sent.caption))
  if (action === 'quality-check' && isAt('IN_PROGRESS')) {
    const check = { result: textOf(sent.result), testResult: filled(sent.testResult, 'اكتب نتائج الاختبار') }
    // A PASSED result takes the stage to QUALITY_CHECK, which closes progress, media and further
    // checks and opens the way to delivery. Any other result counts as failed and leaves the
    // repair IN_PROGRESS.
    repair.qualityChecks.push({ ...check, notes: textOf(sent.qualityNotes), checkedAt: now })
    return done(check.result === 'PASSED' ? 'QUALITY_PASSED' : 'QUALITY_FAILED', '', 'TEST')
  }
  if (action === 'ready-for-delivery' && isAt('QUALITY_CHECK')) {
    // Missing, empty, zero or non-numeric input becomes null, and the comparison with the odometer
    // is then skipped.
    const nextServiceOdometer = Number(sent.nextServiceOdometer) || null
    if (nextServiceOdometer && nextServiceOdometer < repair.odometerIn)
      invalid('عداد الصيانة القادمة أقل من عداد السيارة')
    repair.warranty = {
      days: amount(sent.warrantyDays, 'أدخل مدة الضمان'),
      terms: filled(sent.warrantyTerms, 'اكتب شروط الضمان'),
      startsAt: now,
      nextServiceDate: textOf(sent.nextServiceDate) || null,
      nextServiceOdometer,
    }
    // The invoice copies its figures from the approved estimate at this moment.
    repair.invoice = invoiceFor(repair.id, approvedEstimate(repair) ?? wrongStep(), now)
    repair.status = 'READY_FOR_DELIVERY'
    tellCustomer(world, booking, news(repair, 'READY', 'سيارتك جاهزة للتسليم'))
    return done('READY_FOR_DELIVERY')
  }
  if (action === 'delivery-otp' && isAt('READY_FOR_DELIVERY')) {
    repair.delivery = { otpIssuedAt: now }
    const body = `أعطِ الورشة الرمز ${handOverCode} عند استلام سيارتك.`
    tellCustomer(world, booking, news(repair, 'DELIVERY_CODE', 'رمز تسليم السيارة', body))
    return done('DELIVERY_OTP_ISSUED')
  }
  if (action === 'deliver' && isAt('READY_FOR_DELIVERY')) {
    // The code has to be issued first, because `delivery` is null until then.
    const issued = repair.delivery ?? invalid('أرسل رمز التسليم للعميل أولًا')
    if (sent.otp !== handOverCode) invalid('رمز التسليم غير صحيح')
    const odometerOut = amount(sent.odometerOut, 'أدخل قراءة العداد')
    if (odometerOut < repair.odometerIn) invalid('قراءة العداد أقل من قراءة الدخول')
    // The spread keeps the time of issue next to the details of the handover.
    repair.delivery = { ...issued, deliveredAt: now, odometerOut }
    repair.status = 'COMPLETED'
    moveBooking(world, booking, 'COMPLETED', by)
    tellCustomer(world, booking, news(repair, 'DELIVERED', 'تم تسليم سيارتك، قيّم الصيانة'))
    return done('VEHICLE_DELIVERED')
  }
  // Payments are taken before and after the handover, in several parts if need be.
  if (action === 'record-payment' && isAt('READY_FOR_DELIVERY', 'DELIVERED')) {
    const paid = toCents(amount(sent.amount, 'أدخل المبلغ'))
    // Rounding comes first, so 0.004 turns into 0 and is refused. With a total of 100 and 60
    // already paid, 40 is accepted and 40.01 is not.
    if (!paid || paid > dueOf(repair)) invalid('المبلغ يتجاوز الرصيد المستحق')
    const how = { provider: textOf(sent.provider), reference: textOf(sent.reference), note: textOf(sent.note) }
    repair.payments.push({ id: nextId(world), amount: paid, ...how, paidAt: now })
    return done('PAYMENT_RECORDED', how.note)
  }
  // Each step above returns when it is done, so this line is reached by a cancellation, by an
  // unknown action, and by a known action at the wrong stage. Only the cancellation of a repair
  // still under way gets past it.
  if (action !== 'cancel' || !isUnderWay(repair)) wrongStep()
  const reason = filled(sent.reason, 'اكتب سبب الإلغاء')
  repair.status = 'CANCELLED'
  // `answerEstimate` looks for a SENT estimate and then sets the repair's status. Left as SENT, an
  // estimate could still be answered and would bring the cancelled repair back to life.
  supersede(repair, 'SENT')
  moveBooking(world, booking, 'CANCELLED', by, reason)
  tellCustomer(world, booking, news(repair, 'CANCELLED', 'ألغت الورشة أمر الصيانة', reason))
  done('ORDER_CANCELLED', reason)
}

/**
 * The id must match as text and the estimate must be in the expected state, so an estimate already
 * answered or replaced is refused as a wrong step.
 */
const estimateAt = (repair: Repair, id: unknown, status: Estimate['status']) =>
  repair.estimates.find(one => String(one.id) === id && one.status === status) ?? wrongStep()

function supersede(repair: Repair, status: Estimate['status']) {
  for (const one of repair.estimates) if (one.status === status) one.status = 'SUPERSEDED'
}

export function sendEstimate(world: World, repair: Repair, estimateId: unknown, by: Person, sent: Sent) {
  requireVersion(repair, sent.statusVersion)
  const estimate = pricing.includes(stageOf(repair)) ? estimateAt(repair, estimateId, 'DRAFT') : wrongStep()
  // Has to come before the new status is set, or the estimate being sent would be superseded as
  // well. It leaves one SENT estimate at a time.
  supersede(repair, 'SENT')
  estimate.status = 'SENT'
  // This also holds up work approved earlier: the stage becomes AWAITING_APPROVAL, where starting,
  // progress and quality checks are refused until the customer answers.
  repair.status = 'WAITING_CUSTOMER_APPROVAL'
  noteInRepair(world, repair, 'ESTIMATE_SENT', by)
  tellCustomer(world, repair.booking, news(repair, 'ESTIMATE_SENT', 'تقدير تكلفة بانتظار موافقتك'))
}

export function answerEstimate(world: World, repair: Repair, estimateId: unknown, by: Person, sent: Sent) {
  requireVersion(repair, sent.statusVersion)
  const estimate = estimateAt(repair, estimateId, 'SENT')
  if (sent.decision !== 'APPROVE' && sent.decision !== 'REJECT') invalid('اختر اعتماد التقدير أو رفضه')
  const approves = sent.decision === 'APPROVE'
  // A note is optional with an approval and required with a rejection.
  const note = approves ? textOf(sent.note) : filled(sent.note, 'اكتب سبب الرفض')
  // Retires the earlier approval first, so that `approvedEstimate`, which takes the first match,
  // finds the new one.
  if (approves) supersede(repair, 'APPROVED')
  estimate.status = approves ? 'APPROVED' : 'REJECTED'
  // Work that was approved before goes on when a later revision is turned down.
  repair.status = approvedEstimate(repair) ? 'IN_REPAIR' : 'DIAGNOSIS_IN_PROGRESS'
  // Built from the status just set, so an approval is recorded as ESTIMATE_APPROVED.
  const event = `ESTIMATE_${estimate.status}`
  noteInRepair(world, repair, event, by, note)
  const title = approves ? 'اعتمد العميل التقدير' : 'رفض العميل التقدير'
  tellWorkshop(world, repair.booking, 'workshop.service_orders.manage', news(repair, event, title))
}

export function rateRepair(world: World, repair: Repair, by: Person, sent: Sent) {
  // A repair is rated once, and only after delivery.
  if (repair.status !== 'COMPLETED' || repair.rating) wrongStep()
  // The default also applies when a rating is passed as undefined. With 4 stars for the workshop
  // and no service rating, the service gets 4 too. Only whole numbers from 1 to 5 are accepted.
  const stars = (value = sent.workshopRating) =>
    [1, 2, 3, 4, 5].find(one => one === value) ?? invalid('التقييم من نجمة إلى خمس نجوم')
  const comment = textOf(sent.comment)
  const [workshopRating, serviceRating] = [stars(), stars(sent.serviceRating)]
  repair.rating = { workshopRating, technicianRating: stars(sent.technicianRating), serviceRating, comment }
  const { organizationId, serviceId } = repair.booking
  // The workshop and the service each get a public-side review record; the technician's stars stay
  // on the repair alone.
  for (const [kind, targetId, rating] of [
    ['WORKSHOP', organizationId, workshopRating],
    ['SERVICE', serviceId, serviceRating],
  ] as const) {
    // One review of each kind per repair: if one is already there, it is kept and no second is
    // added.
    if (reviews(world).some(one => one.serviceOrderId === repair.id && one.kind === kind)) continue
    addReview(world, by, { kind, targetId, organizationId, rating, comment, serviceOrderId: repair.id })
  }
  noteInRepair(world, repair, 'ORDER_RATED', by)
}
