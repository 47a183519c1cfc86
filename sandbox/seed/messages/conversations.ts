/*
 * Turns short scripts of who said what into full conversations. Each script names an order, a
 * listing or an organisation, and the organisation, branch and subject are found from that. Times
 * are counted back from the world's clock, and numbers follow from the position in the list.
 * Orders, listings and organisations must therefore be available in the world when this runs.
 */
import type { Conversation, Message, Side } from '../../records/conversations'
import { orders } from '../../records/orders/orders'
import { fromNow, minutes, type World } from '../../server/world'
import { listings } from '../catalog/products'
import { crowdId } from '../customers/crowd'
import { castId } from '../people'
import { findOrganization } from '../providers/organizations'

type Line = [side: Side, text: string]
/**
 * Any conversation field may be set outright and then beats the derived one. hoursAgo is the age
 * of the last message, not of the first.
 */
type Seed = Partial<Conversation> & { hoursAgo: number; lines: Line[]; unread?: boolean }

const customer = (text: string): Line => ['CUSTOMER', text]
const provider = (text: string): Line => ['MERCHANT', text]
const driver = (text: string): Line => ['DRIVER', text]

/**
 * Add new entries at the end: the position gives the number, starting at 401, and the seeded
 * notifications point at 401, 405 and 409.
 */
const seeds: Seed[] = [
  {
    hoursAgo: 0.4,
    orderId: 7091,
    unread: true,
    lines: [
      customer('متى يصل الطلب؟'),
      provider('خرج مع الموصل قبل قليل.'),
      driver('أنا في شارع حدة، أصل خلال ربع ساعة.'),
    ],
  },
  {
    hoursAgo: 20,
    orderId: 7088,
    lines: [customer('اتصلوا بي قبل الوصول من فضلكم.'), provider('حاضر، أبلغنا الموصل.')],
  },
  { hoursAgo: 60, orderId: 7087, priority: 'HIGH', lines: [customer('مكتوب تم التسليم وأنا ما استلمت شيء.')] },
  {
    hoursAgo: 2,
    listingId: 110,
    status: 'WAITING_CUSTOMER',
    unread: true,
    lines: [customer('هل تركب على كورولا 2015؟'), provider('نعم تركب. أرسل رقم الشاصي لنتأكد لك.')],
  },
  {
    hoursAgo: 1,
    listingId: 101,
    customerId: crowdId(0),
    unread: true,
    lines: [customer('السلام عليكم، هل القطعة أصلية؟'), customer('وكم الضمان عليها؟')],
  },
  {
    hoursAgo: 7,
    listingId: 109,
    customerId: crowdId(1),
    status: 'IN_PROGRESS',
    lines: [customer('أحتاج عشر حبات، فيه خصم؟'), provider('نراجع المخزون ونرد عليك اليوم.')],
  },
  {
    hoursAgo: 75,
    listingId: 107,
    status: 'RESOLVED',
    lines: [customer('متوفرة في فرع حدة؟'), provider('متوفرة، تفضل في أي وقت.'), customer('شكرًا لكم.')],
  },
  {
    hoursAgo: 300,
    listingId: 122,
    status: 'CLOSED',
    lines: [customer('هل توصلون إلى ذمار؟'), provider('نعم، خلال يومين.')],
  },
  {
    hoursAgo: 3,
    organizationId: 21,
    serviceOrderId: 501,
    subject: 'صوت في الفرامل الأمامية',
    unread: true,
    lines: [customer('أسمع صفير عند الفرملة، أقدر أمر بكرة؟')],
  },
  {
    hoursAgo: 30,
    organizationId: 21,
    customerId: crowdId(3),
    subject: 'سعر فحص الكمبيوتر',
    status: 'RESOLVED',
    lines: [customer('بكم فحص الكمبيوتر؟'), provider('خمسة آلاف ريال، وتخصم من أجرة الإصلاح.')],
  },
]

export const seedConversations = (world: World) =>
  seeds.map(({ hoursAgo, lines, unread, ...own }, index): Conversation => {
    const id = 401 + index
    const order = own.orderId ? orders(world).find(one => one.id === own.orderId) : undefined
    const listing = listings(world).find(one => one.id === own.listingId)
    // The order comes first, then the listing, then an organizationId written in the script
    // itself. If none leads to an organisation, the next line stops the seeding.
    const organization = findOrganization(world, (order ?? listing ?? own).organizationId)
    if (!organization) throw new Error(`Conversation ${id} is about nothing`)
    const customerId = own.customerId ?? castId('customer')
    // The shop speaks through its first member; with no members the messages get a null personId.
    const speakers = { CUSTOMER: customerId, MERCHANT: organization.members[0]?.personId, DRIVER: castId('driver') }
    // Messages stand six minutes apart and end at hoursAgo. With 0.4 hours and three lines they
    // are 36, 30 and 24 minutes old.
    const timeOf = (turn: number) => fromNow(world, -minutes(hoursAgo * 60 + (lines.length - 1 - turn) * 6))
    // In an unread conversation, messages from this side count as read by that side alone; those
    // from the other sides have been read by all.
    const lastSide = lines.at(-1)?.[0]
    // Message numbers are the conversation's times ten plus the turn, 4010 for the first, so a
    // script must stay within ten lines to keep them unique. The script's own fields come last and
    // replace the nulls and defaults.
    return {
      id,
      customerId,
      organizationId: organization.id,
      branchId: (order ?? listing)?.branchId ?? organization.branches[0]?.id ?? null,
      subject: order ? `الطلب ${order.number}` : (listing?.title ?? ''),
      orderId: null,
      listingId: null,
      serviceOrderId: null,
      status: 'OPEN',
      priority: 'NORMAL',
      block: null,
      reports: [],
      messages: lines.map(
        ([side, text], turn): Message => ({
          id: id * 10 + turn,
          side,
          personId: speakers[side] ?? null,
          text,
          fileIds: [],
          clientMessageId: '',
          readBy: unread && side === lastSide ? [side] : ['CUSTOMER', 'MERCHANT', 'DRIVER'],
          at: timeOf(turn),
        }),
      ),
      createdAt: timeOf(0),
      updatedAt: timeOf(lines.length - 1),
      ...own,
    }
  })
