import type { Address } from '@/core/routes/address'
import type { AppCardStatusTone } from '@/ui/cards/app-card-details'
import type { Icon } from '@/ui/icon'
import ReportIcon from '~icons/material-symbols/bar-chart-rounded'
import MonthIcon from '~icons/material-symbols/calendar-month-outline-rounded'
import WorkshopIcon from '~icons/material-symbols/car-repair-outline-rounded'
import CarIcon from '~icons/material-symbols/directions-car-outline-rounded'
import CheckIcon from '~icons/material-symbols/fact-check-outline-rounded'
import PeopleIcon from '~icons/material-symbols/group-outline-rounded'
import StockIcon from '~icons/material-symbols/inventory-2-outline-rounded'
import AuditIcon from '~icons/material-symbols/manage-search-rounded'
import MapIcon from '~icons/material-symbols/map-outline-rounded'
import AlertIcon from '~icons/material-symbols/notification-important-outline-rounded'
import PaymentsIcon from '~icons/material-symbols/payments-outline-rounded'
import PendingIcon from '~icons/material-symbols/pending-actions-rounded'
import SettingsIcon from '~icons/material-symbols/settings-outline-rounded'
import StoreIcon from '~icons/material-symbols/storefront-outline-rounded'
import VerifiedIcon from '~icons/material-symbols/verified-outline-rounded'
import ApprovalIcon from '~icons/material-symbols/verified-user-outline-rounded'
import PremiumIcon from '~icons/material-symbols/workspace-premium-outline-rounded'
import type { FigureName } from './figure-texts'

interface Item {
  title: string
  text?: string
  icon: Icon
  tone?: AppCardStatusTone
}

export interface Metric extends Item {
  figure: FigureName
}

/** A row that leads to the page which manages it, with its count where it has one. */
export interface Way extends Item {
  href: Address
  figure?: FigureName
}

// biome-ignore format: a table
export const metrics: Metric[] = [
  { figure: 'totalRevenue', title: 'إجمالي إيراد المنصة', text: 'من الاشتراكات المعتمدة', icon: PaymentsIcon, tone: 'success' },
  { figure: 'monthlyRevenue', title: 'إيراد هذا الشهر', text: 'اشتراكات الشهر الحالي', icon: MonthIcon, tone: 'info' },
  { figure: 'activeSubscriptions', title: 'الاشتراكات النشطة', text: 'باقات مفعلة حاليًا', icon: VerifiedIcon, tone: 'success' },
  { figure: 'pendingSubscriptions', title: 'قيد مراجعة الاشتراك', text: 'بانتظار مراجعة السند', icon: PendingIcon, tone: 'warning' },
  { figure: 'pendingVerifications', title: 'طلبات الاعتماد', text: 'طلبات تحتاج قرار الإدارة', icon: ApprovalIcon },
  { figure: 'storesCount', title: 'المتاجر المسجلة', text: 'مزودو قطع الغيار', icon: StoreIcon },
  { figure: 'workshopsCount', title: 'الورش المسجلة', text: 'ورش الصيانة والخدمات', icon: WorkshopIcon },
  { figure: 'usersTotal', title: 'المستخدمون', text: 'عملاء، تجار، موظفون وإدارة', icon: PeopleIcon, tone: 'info' },
]

// biome-ignore format: a table
export const workflow: Way[] = [
  { href: '/admin/verifications', figure: 'pendingVerifications', title: 'طلب اعتماد', text: 'مراجعة الوثائق وسند الدفع', icon: ApprovalIcon },
  { href: '/admin/subscriptions', figure: 'pendingSubscriptions', title: 'تفعيل الاشتراك', text: 'تفعيل الباقة وترحيل الإيراد', icon: PremiumIcon },
  { href: '/admin/stores', figure: 'providersTotal', title: 'ربط المتجر/الورشة', text: 'مالك، فرع، حالة اعتماد واشتراك', icon: StoreIcon },
  { href: '/admin/users', figure: 'usersTotal', title: 'المستخدمون والصلاحيات', text: 'عملاء، موظفون، ملاك، وأدوار', icon: PeopleIcon },
]

// biome-ignore format: a table
export const attention: Way[] = [
  { href: '/admin/verifications', figure: 'pendingVerifications', title: 'طلبات اعتماد قيد المراجعة', icon: CheckIcon },
  { href: '/admin/subscriptions', figure: 'pendingSubscriptions', title: 'اشتراكات تنتظر المراجعة', icon: PendingIcon, tone: 'warning' },
  { href: '/admin/subscriptions', figure: 'expiringSubscriptionsCount', title: 'اشتراكات تنتهي خلال 10 أيام', icon: AlertIcon, tone: 'error' },
  { href: '/admin/stores', figure: 'inactiveProviders', title: 'جهات غير نشطة', icon: StoreIcon, tone: 'neutral' },
]

// biome-ignore format: a table
export const adminLinks: Way[] = [
  { href: '/admin/management-reports', title: 'التقارير الإدارية', text: 'تصدير ومراجعة مؤشرات الإدارة', icon: ReportIcon },
  { href: '/admin/audit-logs', title: 'سجل التدقيق', text: 'من فعل ماذا ومتى', icon: AuditIcon },
  { href: '/admin/subscriptions', title: 'إدارة الاشتراكات', text: 'الباقات، الميزات، السندات', icon: PremiumIcon },
  { href: '/admin/verifications', title: 'طلبات الاعتماد', text: 'وثائق وسندات الاعتماد', icon: ApprovalIcon },
  { href: '/admin/stores', title: 'إدارة المتاجر والورش', text: 'الجهات، الفروع، الملاك', icon: StoreIcon },
  { href: '/admin/users', title: 'إدارة المستخدمين', text: 'الحسابات والأدوار والربط', icon: PeopleIcon },
  { href: '/admin/orders', title: 'المنتجات والطلبات', text: 'منتجات المزودين والمخزون', icon: StockIcon },
  { href: '/admin/vehicle-catalog', title: 'كتالوج المركبات', text: 'الشركات والموديلات والفئات والسنوات', icon: CarIcon },
  { href: '/admin/locations', title: 'إدارة المواقع', text: 'المحافظات والمدن والفروع', icon: MapIcon },
  { href: '/admin/settings', title: 'الإعدادات', text: 'إعدادات النظام العامة', icon: SettingsIcon },
]
