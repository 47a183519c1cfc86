import { isMap, type JsonMap } from '@/core/read/read'
import type { MerchantSubscriptionModel } from './subscription-models'
import { isOn, listedTexts } from './subscription-readers'

// What a plan opens. Plans name their modules one by one, or by features in Arabic or English words, or only by what
// the plan itself is called; whatever they say is turned into module ids here.

const words = (text: string) => text.split(' ')

/** Every plan has these. */
export const baseModules = words(
  'merchant.hub merchant.store_profile merchant.verification merchant.settings merchant.notifications ' +
    'workshop.hub workshop.profile workshop.booking_slots warehouse.hub provider.status',
)
const basic = words(
  'merchant.listings merchant.orders merchant.shipments merchant.payment_accounts merchant.customer_chats ' +
    'merchant.reviews',
)
const advanced = words(
  'merchant.inventory merchant.branches merchant.reports merchant.finance merchant.wallet merchant.settlements ' +
    'merchant.invoices merchant.categories merchant.compatibility merchant.bulk_import merchant.promotions',
)
const professional = words(
  'merchant.team merchant.returns merchant.disputes merchant.data_quality merchant.audit_log merchant.policies ' +
    'workshop.services workshop.bookings workshop.orders workshop.branches workshop.team warehouse.inventory',
)
const wildcards = ['merchant.all', 'provider.all']
export const allModules: ReadonlySet<string> = new Set([
  ...[...baseModules, ...basic, ...advanced, ...professional],
  ...wildcards,
])

export const opensEverything = (modules: ReadonlySet<string>) => wildcards.some(one => modules.has(one))

const products = 'merchant.listings merchant.categories merchant.compatibility'
const aliases = new Map<string, string[]>()
for (const [ids, others] of [
  ['workshop.technicians', 'workshop.orders workshop.services'],
  ['workshop.inventory', 'merchant.inventory workshop.store_inventory'],
  ['workshop.finance', 'merchant.finance workshop.store_payments'],
  ['workshop.chats', 'merchant.customer_chats workshop.store_customer_chats'],
  ['workshop.notifications', 'workshop.orders workshop.bookings'],
  ['workshop.reviews', 'merchant.reviews workshop.store_product_reviews'],
  ['workshop.warranties', 'workshop.orders'],
  ['workshop.reports', 'merchant.reports'],
  ['workshop.team', 'merchant.team'],
  ['workshop.store_products', 'merchant.listings'],
  ['workshop.store_orders', 'merchant.orders'],
  ['workshop.store_inventory', 'merchant.inventory'],
  ['workshop.store_delivery', 'merchant.shipments merchant.orders'],
  ['workshop.store_returns', 'merchant.returns merchant.orders'],
  ['workshop.store_disputes', 'merchant.disputes merchant.orders'],
  ['workshop.store_customer_chats', 'merchant.customer_chats merchant.orders'],
  ['workshop.store_product_reviews', 'merchant.reviews merchant.listings'],
  ['workshop.store_payments', 'merchant.finance merchant.payment_accounts'],
  ['merchant.products.view merchant.products.manage', products],
  ['products.view products.manage view_products manage_products', products],
  ['merchant.listings', 'merchant.products.view merchant.products.manage'],
  ['merchant.orders.view merchant.orders.manage view_orders manage_orders', 'merchant.orders'],
  ['merchant.inventory.view merchant.inventory.manage view_inventory manage_inventory', 'merchant.inventory'],
  ['merchant.branches.view merchant.branches.manage view_branches manage_branches', 'merchant.branches'],
  ['merchant.reports.view view_reports', 'merchant.reports'],
  ['merchant.finance', 'merchant.wallet merchant.payment_accounts merchant.settlements merchant.invoices'],
  ['merchant.wallet merchant.payment_accounts merchant.settlements merchant.invoices', 'merchant.finance'],
  ['merchant.orders', 'merchant.returns merchant.disputes merchant.shipments'],
  ['merchant.returns merchant.disputes merchant.shipments', 'merchant.orders'],
  ['merchant.team', 'merchant.employees.manage merchant.team.view'],
  ['merchant.reports', 'merchant.reports.view view_reports'],
  ['merchant.inventory', 'merchant.inventory.view merchant.inventory.manage'],
  ['merchant.branches', 'merchant.branches.view merchant.branches.manage'],
] as const) {
  for (const id of words(ids)) aliases.set(id, words(others))
}

/** The module itself and those that count as the same. */
export const withAliases = (id: string) => [id, ...(aliases.get(id) ?? [])]

/** Features by the words in them, in letters as `plain` leaves them. */
const features: [words: RegExp, modules: string][] = [
  [/ظهور|منصه|marketplace|profile|متجر/, 'merchant.hub merchant.store_profile merchant.verification merchant.settings'],
  [/منتج|product|catalog|كتالوج/, `${products} merchant.data_quality`],
  [/استيراد|رفع جماعي|bulk|import|excel|csv/, 'merchant.bulk_import'],
  [/طلب|order/, 'merchant.orders'],
  [/مخزون|جرد|inventory|stock/, 'merchant.inventory'],
  [/فرع|فروع|branch/, 'merchant.branches'],
  [/تقرير|تقارير|تحليل|analytics|report/, 'merchant.reports'],
  [/حسابات دفع|حساب دفع|وسائل دفع|payment account|bank account|مدفوع|دفع/, 'merchant.payment_accounts'],
  [
    /مالي|مركز مالي|محفظ|تسوي|فواتير|finance|wallet|settlement|invoice/,
    'merchant.finance merchant.wallet merchant.settlements merchant.invoices merchant.payment_accounts',
  ],
  [/موظف|فريق|صلاحيات|team|employee|permission/, 'merchant.team'],
  [/اشعار|notification/, 'merchant.notifications'],
  [/محادث|دردش|chat/, 'merchant.customer_chats'],
  [/تقييم|مراجعات|review/, 'merchant.reviews'],
  [/مرتجع|ارجاع|return/, 'merchant.returns'],
  [/نزاع|شكوي|dispute/, 'merchant.disputes'],
  [/شحن|توصيل|shipment|delivery/, 'merchant.shipments'],
  [/عرض|عروض|خصم|كوبون|promotion|coupon/, 'merchant.promotions'],
  [/سياس|policy/, 'merchant.policies merchant.store_profile'],
  [/ورشه|صيانه|workshop/, 'workshop.hub workshop.services workshop.bookings workshop.orders'],
  [/مستودع|warehouse/, 'warehouse.hub warehouse.inventory'],
]

/** Letters that are written one way or the other, written one way. */
const plain = (text: string) =>
  text.trim().toLowerCase().replace(/[أإآ]/g, 'ا').replaceAll('ى', 'ي').replaceAll('ة', 'ه')

const fullPackage =
  /merchant\.all|provider\.all|(كل|جميع) الميزات|كل الصلاحيات|احتراف|بريميوم|premium|professional|enterprise|ultimate|(^|[_\-\s])pro([_\-\s]|$)/
const advancedPackage = /متقدم|advanced|growth|plus|standard/

const isModuleId = (text: string) =>
  /^(merchant|workshop|warehouse|provider)\./.test(text) ||
  ['view_products', 'manage_products', 'view_orders', 'manage_orders', 'view_reports'].includes(text)

function modulesInText(text: string): string[] {
  const said = plain(text)
  if (fullPackage.test(said)) return wildcards
  const named = [...text.split(/[\s،,;|]+/), text.trim()].filter(isModuleId).flatMap(withAliases)
  return [...named, ...features.flatMap(([pattern, modules]) => (pattern.test(said) ? words(modules) : []))]
}

/** The modules that a value of whatever form speaks of. */
export function modulesIn(value: unknown): string[] {
  return isMap(value) ? modulesInMap(value) : listedTexts(value).flatMap(modulesInText)
}

function modulesInMap(map: JsonMap) {
  return Object.entries(map).flatMap(([key, value]) => {
    const id = key.trim()
    if (!id) return []
    const named = isModuleId(id) && isOn(value, value !== false) ? modulesInText(id) : []
    return [...named, ...(typeof value === 'object' || typeof value === 'string' ? modulesIn(value) : [])]
  })
}

/** A plan for everything, by its code or its name. */
export const isPro = ({ planCode, planName }: MerchantSubscriptionModel) =>
  fullPackage.test(plain(planCode)) || fullPackage.test(plain(planName))

/** What a subscription opens while it runs. */
export function modulesOfPlan(subscription: MerchantSubscriptionModel): ReadonlySet<string> {
  const { features, featureCodes, allowedModules, limits, planCode, planName } = subscription
  const modules = new Set([...baseModules, ...[features, featureCodes, allowedModules, limits].flatMap(modulesIn)])
  if (isPro(subscription) || opensEverything(modules)) return allModules
  // The plan names no module at all: then its own name has to tell.
  if (modules.size === baseModules.length) {
    const isAdvanced = advancedPackage.test(plain(`${planCode} ${planName}`))
    for (const id of [...basic, ...(isAdvanced ? advanced : [])]) modules.add(id)
  }
  return modules
}
