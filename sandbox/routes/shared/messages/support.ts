import type { Hono } from 'hono'
import { reply } from '../../../server/reply'
import type { World } from '../../../server/world'

const faqs: [question: string, answer: string][] = [
  [
    'كيف أتأكد أن القطعة تناسب سيارتي؟',
    'أضف سيارتك بماركتها وموديلها وسنة صنعها، وستظهر نتيجة التوافق في صفحة كل قطعة قبل أن تطلبها.',
  ],
  ['متى يصل طلبي؟', 'داخل المدينة خلال يوم إلى يومين بعد تجهيز المتجر للطلب، وبين المحافظات من ثلاثة إلى خمسة أيام.'],
  ['كيف أدفع؟', 'نقدًا عند الاستلام، أو بتحويل إلى حساب المتجر مع إرفاق صورة السند. لا تحول أي مبلغ خارج التطبيق.'],
  [
    'القطعة لا تناسب سيارتي، ماذا أفعل؟',
    'افتح الطلب واختر إرجاع خلال سبعة أيام من الاستلام، والقطعة بحالتها وكرتونها.',
  ],
  ['هل أقدر أركب القطعة في ورشة؟', 'نعم، اختر ورشة من دليل الورش واحجز موعدًا، ويمكنك إرسال القطعة إليها مباشرة.'],
  ['كيف أغير رقم جوالي؟', 'من «الملف الشخصي» ثم «الهوية والأمان». سنرسل رمز تحقق إلى الرقم الجديد.'],
]

const categories = [
  { code: 'ORDERS', titleAr: 'الطلبات والتوصيل', descriptionAr: 'تتبع الطلب، مواعيد التوصيل وتأكيد الاستلام.' },
  { code: 'PAYMENTS', titleAr: 'الدفع والمحفظة', descriptionAr: 'التحويل، سند الدفع واسترداد المبالغ.' },
  { code: 'WORKSHOPS', titleAr: 'الورش والصيانة', descriptionAr: 'حجز المواعيد واعتماد تكلفة الإصلاح.' },
]

const articles = [
  {
    titleAr: 'البحث برقم القطعة',
    summaryAr: 'رقم القطعة مطبوع على كرتونها أو على القطعة القديمة.',
    bodyAr: 'اكتب الرقم في البحث كما هو، بالشرطات أو بدونها، وقارن الأسعار بين المتاجر.',
  },
  { titleAr: 'إرفاق سند التحويل', summaryAr: '', bodyAr: 'صوّر السند كاملًا بحيث يظهر رقم الحوالة والمبلغ والتاريخ.' },
]

const whatsappLinks = [
  { department: 'GENERAL', titleAr: 'خدمة العملاء', phoneE164: '+967771000013' },
  { department: 'PAYMENT', titleAr: 'المدفوعات والاسترداد', phoneE164: '+967701000014' },
]

export function supportRoutes(app: Hono, _world: World) {
  const lists = { 'help/categories': categories, 'help/articles': articles, 'whatsapp-links': whatsappLinks }
  for (const [path, rows] of Object.entries(lists)) {
    const numbered = rows.map((row, index) => ({ id: index + 1, ...row }))
    app.get(`/support/${path}`, c => reply(c, numbered))
  }

  app.get('/support/faqs', c =>
    reply(
      c,
      faqs.map(([question, answer], index) => ({ id: index + 1, question, answer })),
    ),
  )
}
