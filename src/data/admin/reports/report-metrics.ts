import { counted } from '@/core/format/counted'
import { auditLimit } from '../audit/admin-audit-queries'
import { usersCountText, usersLimit } from '../users/admin-user'
import type { FigureName, ReportFigures } from './report-figures'
import { inLanguage, inRiyals, reportNumber } from './report-words'

const registered: Partial<Record<FigureName, keyof ReportFigures>> = {
  stores: 'registeredStores',
  workshops: 'registeredWorkshops',
  providers: 'registeredProviders',
}

const registeredOf = (figures: ReportFigures, name: FigureName) => registered[name] && figures[registered[name]]

/** Whether the filters leave out some of what is registered. Then both numbers are told. */
const isNarrowed = (figures: ReportFigures, name: FigureName) =>
  name in registered && figures[name] !== registeredOf(figures, name)

/** A figure as the screen and every export write it. */
export function figureText(figures: ReportFigures, name: FigureName, arabic = true) {
  const figure = figures[name]
  if (figure === undefined) return arabic ? 'غير متاح' : 'N/A'
  if (name === 'auditRecords' && figure === auditLimit) return `${auditLimit}+`
  if (name === 'totalUsers' && figure === usersLimit) return usersCountText(figure)
  if (isNarrowed(figures, name))
    return `${reportNumber(figure)} ${arabic ? 'من' : 'of'} ${reportNumber(registeredOf(figures, name) ?? 0)}`
  return name.endsWith('Revenue') ? inRiyals(figure) : reportNumber(figure)
}

export type Metric = readonly [figure: FigureName, ar: string, en: string]

export const metricLines = (figures: ReportFigures, metrics: readonly Metric[], arabic = true) =>
  metrics.map(([figure, ar, en]) => ({ figure, label: arabic ? ar : en, value: figureText(figures, figure, arabic) }))

export const subscriptionMetrics: Metric[] = [
  ['totalSubscriptions', 'إجمالي الاشتراكات', 'Total subscriptions'],
  ['activeSubscriptions', 'الاشتراكات النشطة', 'Active subscriptions'],
  ['pendingSubscriptions', 'قيد المراجعة', 'Pending review'],
  ['expiringSubscriptions', 'قرب الانتهاء', 'Expiring soon'],
  ['subscriptionMonthlyRevenue', 'إيراد الشهر', 'Monthly revenue'],
  ['subscriptionYearlyRevenue', 'إيراد العام', 'Yearly revenue'],
  ['subscriptionCollectedRevenue', 'رصيد المنصة', 'Platform balance'],
]

export const providerMetrics: Metric[] = [
  ['stores', 'المتاجر المسجلة', 'Registered stores'],
  ['workshops', 'الورش المسجلة', 'Registered workshops'],
  ['providers', 'إجمالي المزودين', 'Total providers'],
]

export const financeMetrics: Metric[] = [
  ['subscriptionCollectedRevenue', 'رصيد المنصة', 'Platform Balance'],
  ['subscriptionMonthlyRevenue', 'إيراد الشهر', 'Monthly Revenue'],
  ['subscriptionYearlyRevenue', 'إيراد العام', 'Yearly Revenue'],
  ['subscriptionCollectedRevenue', 'ربح المنصة من الاشتراكات', 'Subscription Platform Profit'],
  ['activeSubscriptions', 'اشتراكات نشطة', 'Active Subscriptions'],
  ['pendingSubscriptions', 'طلبات اشتراك قيد المراجعة', 'Pending Subscription Reviews'],
]

export function kpis(figures: ReportFigures, arabic = true) {
  const text = inLanguage(arabic)
  const kpi = (figure: FigureName, label: string, hint: string) => ({
    figure,
    label,
    value: figureText(figures, figure, arabic),
    hint: isNarrowed(figures, figure) ? hint + text('، ضمن الفلاتر', ', within the filters') : hint,
  })
  return [
    kpi(
      'subscriptionCollectedRevenue',
      text('رصيد المنصة', 'Platform Balance'),
      text('إجمالي مبالغ الاشتراكات المعتمدة', 'Approved subscription collections'),
    ),
    kpi(
      'subscriptionMonthlyRevenue',
      text('إيراد الشهر', 'Monthly Revenue'),
      text('اشتراكات هذا الشهر', 'This month subscription revenue'),
    ),
    kpi(
      'subscriptionYearlyRevenue',
      text('إيراد العام', 'Yearly Revenue'),
      text('اشتراكات هذا العام', 'This year subscription revenue'),
    ),
    kpi(
      'activeSubscriptions',
      text('الاشتراكات النشطة', 'Active Subscriptions'),
      text('حسابات مزودين مفعلة', 'Activated provider accounts'),
    ),
    kpi(
      'pendingSubscriptions',
      text('قيد المراجعة', 'Pending Review'),
      text('سندات اشتراك تنتظر قرار الإدارة', 'Subscription proofs awaiting admin decision'),
    ),
    kpi(
      'expiringSubscriptions',
      text('تنتهي خلال 10 أيام', 'Expiring within 10 days'),
      text('اشتراكات تحتاج تنبيه أو تجديد', 'Subscriptions needing renewal follow-up'),
    ),
    kpi(
      'stores',
      text('المتاجر المسجلة', 'Registered Stores'),
      text('مزودو قطع الغيار المسجلون', 'Registered spare-parts providers'),
    ),
    kpi(
      'workshops',
      text('الورش المسجلة', 'Registered Workshops'),
      text('ورش الصيانة المسجلة', 'Registered maintenance workshops'),
    ),
    kpi('totalUsers', text('إجمالي المستخدمين', 'Total Users'), text('كل الحسابات المسجلة', 'All registered accounts')),
    kpi(
      'auditRecords',
      text('سجلات الإدارة', 'Admin Events'),
      text('العمليات المسجلة في سجل التدقيق', 'Entries of the audit log'),
    ),
  ]
}

export interface SmartInsight {
  figure: FigureName
  title: string
  message: string
  tone: 'good' | 'warning' | 'info'
}

const storesAnd = (stores = 0, workshops = 0) =>
  `${counted(stores, 'متجر', 'متاجر')} و ${counted(workshops, 'ورشة', 'ورش')}`

export function insights(figures: ReportFigures, arabic = true) {
  const text = inLanguage(arabic)
  const { pendingSubscriptions: pending = 0, expiringSubscriptions: expiring = 0 } = figures
  const { stores, workshops, registeredStores, registeredWorkshops } = figures
  const balance = figures.subscriptionCollectedRevenue ?? 0
  const all: (SmartInsight | false)[] = [
    pending > 0 && {
      figure: 'pendingSubscriptions',
      title: text('اشتراكات تنتظر المراجعة', 'Subscriptions awaiting review'),
      message: text(
        `يوجد ${counted(pending, 'طلب اشتراك ينتظر', 'طلبات اشتراك تنتظر')} قرار الإدارة.`,
        `${pending} subscription requests need an admin decision.`,
      ),
      tone: 'warning',
    },
    expiring > 0 && {
      figure: 'expiringSubscriptions',
      title: text('اشتراكات قرب الانتهاء', 'Expiring subscriptions'),
      message: text(
        `يوجد ${counted(expiring, 'اشتراك يحتاج', 'اشتراكات تحتاج')} متابعة التجديد.`,
        `${expiring} subscriptions need renewal follow-up.`,
      ),
      tone: 'info',
    },
    balance > 0 && {
      figure: 'subscriptionCollectedRevenue',
      title: text('رصيد المنصة', 'Platform balance'),
      message: text(
        `تم تحصيل ${inRiyals(balance)} من الاشتراكات المعتمدة.`,
        `${inRiyals(balance)} collected from approved subscriptions.`,
      ),
      tone: 'good',
    },
    {
      figure: 'stores',
      title: text('قاعدة المزودين', 'Provider base'),
      message:
        stores === undefined
          ? figureText(figures, 'stores', arabic)
          : isNarrowed(figures, 'providers')
            ? text(
                `يوجد ${storesAnd(stores, workshops)} ضمن الفلاتر، من ${storesAnd(registeredStores, registeredWorkshops)} مسجلة في النظام.`,
                `${stores} stores and ${workshops} workshops within the filters, of ${registeredStores} stores and ${registeredWorkshops} workshops registered.`,
              )
            : text(
                `يوجد ${storesAnd(stores, workshops)} مسجلة في النظام.`,
                `${stores} stores and ${workshops} workshops are registered.`,
              ),
      tone: 'info',
    },
  ]
  return all.filter(insight => insight !== false)
}
