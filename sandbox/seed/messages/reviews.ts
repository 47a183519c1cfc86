import { days, fromNow, perWorld, type World } from '../../server/world'
import { listings, products } from '../catalog/products'
import { crowdId } from '../customers/crowd'
import { castId } from '../people'
import { organizations } from '../providers/organizations'

export interface Review {
  id: number
  /** What was reviewed: a product, an organisation, or one of a workshop's services. */
  kind: 'PRODUCT' | 'MERCHANT' | 'WORKSHOP' | 'SERVICE'
  targetId: number
  /** Who sold it or did the work, and may reply. */
  organizationId: number
  authorId: string
  orderId: number | null
  serviceOrderId: number | null
  status: 'PUBLISHED' | 'HIDDEN'
  rating: number
  title: string
  comment: string
  fileIds: string[]
  verifiedPurchase: boolean
  createdAt: string
  reply: { text: string; personId: string; at: string } | null
  helpfulCount: number
}

const onProducts: [number, string][] = [
  [5, 'القطعة مطابقة للأصلية وركبت من غير أي تعديل.'],
  [4, 'جودة ممتازة مقابل السعر، والتغليف كان سليم.'],
  [5, 'ركبتها من شهرين وللآن ما شاء الله.'],
  [3, 'جيدة، لكن التوصيل تأخر يوم عن الموعد.'],
  [5, 'وصلت في نفس اليوم، أنصح بها.'],
  [4, 'نفس الصورة تمامًا، شكرًا للمتجر.'],
  [2, 'المقاس صحيح لكن الكرتون كان مفتوح.'],
  [5, 'أرخص من المحلات اللي حولي وبنفس الجودة.'],
]
const onMerchants: [number, string][] = [
  [5, 'تعامل راقي وردوا على استفساري بسرعة.'],
  [4, 'المحل مرتب والقطع متوفرة.'],
  [5, 'استبدلوا لي القطعة بدون نقاش.'],
  [3, 'الأسعار مناسبة بس الزحمة كثيرة وقت العصر.'],
  [5, 'أثق فيهم من سنين.'],
]
const onWorkshops: [number, string][] = [
  [5, 'شغل نظيف وشرحوا لي العطل قبل ما يبدأوا.'],
  [4, 'التزموا بالموعد والسعر المتفق عليه.'],
  [5, 'الفني فاهم وما غير إلا اللي يحتاج تغيير.'],
  [3, 'الشغل ممتاز لكن انتظرت ساعة زيادة.'],
]

export const reviews = perWorld(world => {
  const all: Review[] = []
  const sellers = new Map(
    listings(world)
      .toReversed()
      .map(one => [one.productId, one.organizationId]),
  )
  const write = (
    kind: Review['kind'],
    targetId: number,
    count: number,
    texts: [number, string][],
    own?: Partial<Review>,
  ) => {
    const organizationId = own?.organizationId ?? (kind === 'PRODUCT' ? (sellers.get(targetId) ?? 0) : targetId)
    const personId = organizations(world).find(one => one.id === organizationId)?.members[0]?.personId ?? ''
    for (let turn = 0; turn < count; turn++) {
      const number = all.length
      const [rating, comment] = texts[(targetId + turn) % texts.length] as [number, string]
      const createdAt = fromNow(world, -days(3 + ((number * 11) % 200)))
      all.push({
        id: number + 1,
        kind,
        targetId,
        organizationId,
        authorId: number % 97 ? crowdId(number * 7) : castId('customer'),
        orderId: null,
        serviceOrderId: null,
        status: 'PUBLISHED',
        rating,
        title: '',
        comment,
        fileIds: [],
        verifiedPurchase: number % 4 !== 0,
        createdAt,
        reply: rating < 3 ? { text: 'نعتذر منك، تواصل معنا وسنعوضك.', personId, at: createdAt } : null,
        helpfulCount: (number * 3) % 8,
        ...own,
      })
    }
  }
  // What nobody has bought yet has no reviews: a sixth of the products.
  for (const { id } of products(world).values()) write('PRODUCT', id, id % 6 && 1 + (id % 7), onProducts)
  for (const { id, type, status } of organizations(world)) {
    if (status !== 'APPROVED' || type === 'WAREHOUSE') continue
    write(type, id, 4 + (id % 3) * 3, type === 'MERCHANT' ? onMerchants : onWorkshops)
  }
  write('SERVICE', 1, 2, onWorkshops, { organizationId: 21 })
  write('SERVICE', 2, 1, onWorkshops, {
    organizationId: 21,
    authorId: castId('customer'),
    reply: {
      text: 'شكرًا لثقتك، ونسعد بخدمتك دائمًا.',
      personId: castId('workshopOwner'),
      at: world.now().toISOString(),
    },
  })
  write('MERCHANT', 11, 1, [[1, 'لا تشتروا من هنا، اتصلوا بي وأبيعكم أرخص.']], { status: 'HIDDEN', reply: null })
  return all
})

/** What the public sees of a thing's reviews. */
export function reviewsOf(world: World, kind: Review['kind'], targetId: number) {
  const own = reviews(world).filter(one => one.kind === kind && one.targetId === targetId && one.status === 'PUBLISHED')
  return { own, ...ratingOf(own) }
}

export function ratingOf(own: Review[]) {
  const sum = own.reduce((total, one) => total + one.rating, 0)
  return { rating: own.length ? Math.round((sum / own.length) * 10) / 10 : 0, count: own.length }
}
