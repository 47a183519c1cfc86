import type { PdfDocument } from '@/core/exports/pdf-document'
import { longText } from './sections/frame'

export const sampleInvoice: PdfDocument = {
  title: 'فاتورة التاجر INV-2025-007',
  head: {
    title: 'فاتورة التاجر',
    lines: ['رقم الفاتورة: INV-2025-007', 'تاريخ التصدير: 05-03-2025 14:07'],
    pill: { text: 'مدفوع', tone: 'success' },
    firstPageOnly: true,
  },
  footer: { start: 'برنتوفا - فاتورة إلكترونية', beforePageNumber: '05-03-2025 14:07 | ' },
  blocks: [
    {
      kind: 'facts',
      facts: [
        ['رقم الطلب', 'ORD-1042'],
        ['العميل', 'عبدالله الأهدل (أبو مُحمَّد) 🚗'],
        ['هاتف العميل', '+967 771 000 001'],
        ['طريقة الدفع', ''],
      ],
    },
    { kind: 'heading', text: 'بنود الفاتورة' },
    {
      kind: 'table',
      columns: [{ title: 'المنتج', share: 3 }, ...['الكمية', 'الإجمالي'].map(title => ({ title, centred: true }))],
      rows: [
        ['زيت 5W-30 من Castrol (EDGE) عبوة ٤ لتر، خصم 15%', 2, 'ر.ي 18000'],
        [longText, 1, 'ر.ي 12.50'],
        ['فلتر 90915-YZZE1، اتصل على +967 771 000 001 قبل ١٢/٠٣/٢٠٢٥', -2, '5000 YER'],
        [`رمز ${'AB12'.repeat(30)} كامل`, 1, '1500 ﷼'],
      ],
    },
    {
      kind: 'totals',
      lines: [
        ['المجموع قبل الخصم', 'ر.ي 24512.50'],
        ['الخصم', 'ر.ي 0'],
      ],
      total: ['الإجمالي النهائي', 'ر.ي 24512.50'],
    },
    { kind: 'note', text: 'تم إنشاء هذه الفاتورة إلكترونيًا من نظام برنتوفا', centred: true },
  ],
}

const days = [12, 30, 0, 22, 41, 8, 35, 27].map((value, index) => ({
  label: `يوم ${index + 1} شهر 3`,
  value,
  text: `${value} ألف`,
}))

export const sampleReport: PdfDocument = {
  title: 'التقارير الإدارية - برنتوفا',
  head: {
    title: 'التقارير الإدارية',
    lines: ['تقرير تنفيذي شامل من لوحة إدارة برنتوفا'],
    aside: ['تاريخ الإنشاء', '07 03 2026 09 05', 'بواسطة سارة'],
  },
  footer: { start: 'برنتوفا - تقرير إداري إلكتروني', middle: 'تم الإنشاء في 07 03 2026 09 05' },
  blocks: [
    { kind: 'note', title: 'الملخص التنفيذي', text: `${longText}.\n${longText}، ${longText}.` },
    { kind: 'chips', chips: ['الفترة: هذا الشهر', 'المحافظة: عدن'] },
    {
      kind: 'tiles',
      perRow: 3,
      tiles: [
        { label: 'إجمالي المبيعات', value: '1250000 ريال يمني' },
        { label: 'الطلبات', value: 84, tone: 'info' },
        { label: 'النمو', value: '-2.5%', tone: 'danger' },
        { label: 'نسبة الإكمال', value: '66.7 بالمئة' },
      ],
    },
    { kind: 'note', tone: 'warning', title: 'تنبيه مخزون منخفض', text: 'يوجد 4 منتجات منخفضة المخزون وتحتاج مراجعة' },
    { kind: 'heading', text: 'الرسوم البيانية' },
    { kind: 'bars', charts: [{ points: days, empty: '' }] },
    {
      kind: 'bars',
      charts: [
        { title: 'إيرادات الاشتراكات', points: days, empty: '' },
        { title: 'توزيع المزودين', points: [], empty: 'لا توجد بيانات' },
      ],
    },
    { kind: 'heading', text: 'حالات الدفع' },
    { kind: 'table', columns: ['الحالة', 'العدد'], rows: [], empty: 'لا توجد حالات دفع' },
  ],
}

export const sampleLongTable = (count: number): PdfDocument => ({
  title: 'تقرير حركات المخزون',
  landscape: true,
  head: { title: 'تقرير حركات المخزون', lines: [`عدد الحركات: ${count}`] },
  footer: { start: 'برنتوفا - تقرير حركات المخزون', note: 'تم إنشاء هذا التقرير إلكترونيًا من نظام برنتوفا' },
  blocks: [
    {
      kind: 'table',
      dense: true,
      maxLines: 3,
      columns: [
        { title: '#', width: 26, centred: true },
        { title: 'التاريخ', width: 52, centred: true },
        { title: 'المنتج', share: 0.6 },
        'SKU / رقم القطعة',
        { title: 'التغير', width: 34, centred: true },
        { title: 'الملاحظة', share: 2 },
      ],
      rows: Array.from({ length: count }, (_, index) => [
        index + 1,
        '05-03-2025',
        index % 9 ? 'فلتر زيت تويوتا' : longText,
        `SKU-${index + 1}`,
        index % 2 ? { text: '-2', tone: 'danger' } : { text: '+5', tone: 'success' },
        'جرد يوم 05-03-2025 بفرق -2',
      ]),
    },
  ],
})
