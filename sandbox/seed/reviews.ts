import { days, fromNow, perWorld, type World } from '../server/world'
import { organizations } from './organizations'
import { products } from './products'

export interface Review {
  id: number
  /** What was reviewed: a product, or an organisation. */
  kind: 'PRODUCT' | 'MERCHANT' | 'WORKSHOP'
  targetId: number
  rating: number
  comment: string
  reviewerName: string
  verifiedPurchase: boolean
  createdAt: string
  providerReply: string
  helpfulCount: number
}

const names = ['أحمد', 'صالح القباطي', 'أم محمد', 'عبدالسلام', 'ياسين', 'خالد الحاشدي', 'نبيل', 'فارس', 'عمار العزي']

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
  const write = (kind: Review['kind'], targetId: number, count: number, texts: [number, string][]) => {
    for (let turn = 0; turn < count; turn++) {
      const number = all.length
      const [rating, comment] = texts[(targetId + turn) % texts.length] as [number, string]
      all.push({
        id: number + 1,
        kind,
        targetId,
        rating,
        comment,
        reviewerName: names[(number * 5) % names.length] as string,
        verifiedPurchase: number % 4 !== 0,
        createdAt: fromNow(world, -days(3 + ((number * 11) % 200))),
        providerReply: rating < 3 ? 'نعتذر منك، تواصل معنا وسنعوضك.' : '',
        helpfulCount: (number * 3) % 8,
      })
    }
  }
  // What nobody has bought yet has no reviews: a sixth of the products.
  for (const { id } of products(world).values()) write('PRODUCT', id, id % 6 && 1 + (id % 7), onProducts)
  for (const { id, type, status } of organizations(world)) {
    if (status !== 'APPROVED' || type === 'WAREHOUSE') continue
    write(type, id, 4 + (id % 3) * 3, type === 'MERCHANT' ? onMerchants : onWorkshops)
  }
  return all
})

export function reviewsOf(world: World, kind: Review['kind'], targetId: number) {
  const own = reviews(world).filter(one => one.kind === kind && one.targetId === targetId)
  return { own, ...ratingOf(own) }
}

export function ratingOf(own: Review[]) {
  const sum = own.reduce((total, one) => total + one.rating, 0)
  return { rating: own.length ? Math.round((sum / own.length) * 10) / 10 : 0, count: own.length }
}
