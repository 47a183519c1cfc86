import { formatDate } from '@/core/time/time'

const labels = new Map(
  Object.entries({
    total: 'الإجمالي',
    paid: 'المدفوع',
    issued: 'مستحق',
    draft: 'مسودة',
    refunded: 'مسترد',
    collected: 'المحصل',
    outstanding: 'المتبقي المستحق',
    settlements: 'التسويات',
    products: 'المنتجات',
    available: 'الكمية المتاحة',
    lowStock: 'منخفض المخزون',
    bookings: 'الحجوزات',
    orders: 'أوامر الصيانة',
    completed: 'المكتملة',
    cancelled: 'الملغاة',
    activeServices: 'الخدمات النشطة',
    activeTechnicians: 'الفنيون النشطون',
    revenue: 'الإيرادات',
    paidRevenue: 'الإيرادات المحصلة',
    averageOrderValue: 'متوسط أمر الصيانة',
    completionRate: 'نسبة الإنجاز',
    cancellationRate: 'نسبة الإلغاء',
    INVOICE: 'فاتورة',
    SETTLEMENT: 'تسوية',
    UNREAD: 'غير مقروءة',
    READ: 'مقروءة',
    ARCHIVED: 'مؤرشفة',
    DRAFT: 'مسودة',
    ISSUED: 'صادرة / مستحقة',
    PAID: 'مدفوعة',
    REFUNDED: 'مستردة',
    OPEN: 'مفتوحة',
    IN_PROGRESS: 'قيد المتابعة',
    WAITING_CUSTOMER: 'بانتظار العميل',
    RESOLVED: 'تم الحل',
    CLOSED: 'مغلقة',
    // What bookings are counted by in the report.
    PENDING: 'بانتظار التأكيد',
    CONFIRMED: 'مؤكدة',
    RESCHEDULE_PROPOSED: 'موعد بديل مقترح',
    CHECKED_IN: 'تم الحضور',
    COMPLETED: 'مكتملة',
    REJECTED: 'مرفوضة',
    CANCELLED: 'ملغاة',
    NO_SHOW: 'لم يحضر العميل',
  }),
)

/** The name of a figure or a status; a code without one stays as it is. */
export const sectionLabel = (code: string) => labels.get(code) ?? code

/** "2025-03-07" in local time; empty without a date. */
export const ymd = (date: Date | null) => (date ? formatDate(date, 'yyyy-MM-dd') : '')
