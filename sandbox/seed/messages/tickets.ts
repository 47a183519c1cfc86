import type { Ticket } from '../../records/tickets'
import { fromNow, minutes, type World } from '../../server/world'
import { crowdId } from '../customers/crowd'
import { castId } from '../people'

/** The asker and the desk speak in turns. */
type Seed = [hoursAgo: number, status: Ticket['status'], subject: string, talk: string[], own?: Partial<Ticket>]

const complaint = { kind: 'COMPLAINT', organizationId: 11 } as const

const seeds: Seed[] = [
  [1, 'OPEN', 'لم يصلني رمز التحقق', ['غيرت الشريحة ولا يصلني الرمز على الجهاز الثاني.'], { personId: crowdId(2) }],
  [3, 'OPEN', 'الموصل لم يلتزم بالموعد', ['انتظرت ثلاث ساعات دون اتصال.'], { ...complaint, priority: 'HIGH' }],
  [
    5,
    'WAITING_CUSTOMER',
    'حولت المبلغ ولم يتأكد الدفع',
    ['حولت صباح اليوم وأرفقت السند.', 'صورة السند غير واضحة. أرسل رقم الحوالة من فضلك.'],
    { category: 'PAYMENT', priority: 'HIGH', organizationId: 11 },
  ],
  [
    26,
    'IN_PROGRESS',
    'تعديل اسم المتجر',
    ['نريد تعديل الاسم ليطابق السجل التجاري.', 'أحلنا الطلب إلى قسم التوثيق.'],
    { personId: castId('filterStoreOwner'), organizationId: 12 },
  ],
  [
    50,
    'IN_PROGRESS',
    'قطعة مقلدة بيعت على أنها أصلية',
    ['رقم القطعة لا يطابق الكرتون.'],
    { ...complaint, personId: crowdId(4) },
  ],
  [120, 'RESOLVED', 'كيف أضيف سيارة ثانية؟', ['عندي سيارتان.', 'من «مركباتي» ثم «إضافة مركبة».']],
  [200, 'RESOLVED', 'سعر مختلف عند الاستلام', ['طلب المحل زيادة ألف ريال.', 'أعاد المتجر الفرق.'], complaint],
  [500, 'CLOSED', 'استفسار عن التوصيل إلى سيئون', ['هل توصلون إلى سيئون؟', 'ليس بعد، والاستلام متاح من المكلا.']],
  [700, 'CLOSED', 'تأخر الرد على المحادثة', ['راسلت المتجر يومين دون رد.'], { ...complaint, personId: crowdId(7) }],
]

export const seedTickets = (world: World) =>
  seeds.map(([hoursAgo, status, subject, talk, own], index): Ticket => {
    const id = 620 - index
    const personId = own?.personId ?? castId('customer')
    const timeOf = (turn: number) => fromNow(world, minutes(turn * 25 - hoursAgo * 60))
    return {
      id,
      kind: 'TICKET',
      personId,
      organizationId: null,
      orderId: null,
      category: 'GENERAL',
      priority: 'NORMAL',
      subject,
      status,
      messages: talk.map((body, turn) => ({
        id: id * 10 + turn,
        type: turn % 2 ? 'SUPPORT' : 'CUSTOMER',
        personId: turn % 2 ? castId('support') : personId,
        body,
        at: timeOf(turn),
      })),
      createdAt: timeOf(0),
      ...own,
    }
  })
