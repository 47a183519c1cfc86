import { firstText, type JsonMap } from '@/core/read/read'
import { distinct } from '@/core/read/records'
import { isViewing, permissionAliases, permissionKey } from '@/data/auth/rights/permissions'
import { roleKey } from '@/data/auth/rights/user-rights'
import { permissionLabel as commonLabel } from '@/data/organizations/team-labels'
import {
  generalModule,
  legacyLabels,
  legacyModules,
  moduleOrder,
  permissionDefinitions,
} from './permission-definitions'

/** A right that the server offers for the store's employees. */
export type MerchantPermissionOptionModel = ReturnType<typeof readOption>
type Options = readonly MerchantPermissionOptionModel[]

const readOption = (option: JsonMap) => ({
  code: firstText(option, 'code', 'key', 'permissionCode'),
  label: firstText(option, 'name', 'label', 'displayName', 'code'),
  module: firstText(option, 'module_code', 'module'),
})

export const MerchantPermissionOptionModel = { fromMap: readOption }

export const normalizePermission = (key: string) => permissionKey(key).replaceAll('-', '_')

const definitionOf = (key: string) => permissionDefinitions.find(one => one.key === key)
const permissionLabel = (key: string) => legacyLabels.get(key) ?? commonLabel(key)

const rights = permissionAliases
  .filter(([key = '']) => definitionOf(key))
  .map(([key = '', ...names]) => ({ key, olderNames: names.filter(name => !definitionOf(name)) }))

const rightsNamed = (name: string) => rights.filter(right => right.key === name || right.olderNames.includes(name))

/** The present keys that a key stands for: a present one for itself alone, an older one for all that it includes. */
export const presentKeysOf = (key: string) => rightsNamed(key).map(right => right.key)

export const aliasesOf = (key: string) =>
  rightsNamed(normalizePermission(key)).flatMap(right => [right.key, ...right.olderNames])

/** The server's offer in Arabic, module by module; all known rights when it offers none. */
function normalizeOptions(options: Options): MerchantPermissionOptionModel[] {
  if (!options.length) return permissionDefinitions.map(({ key, label, module }) => ({ code: key, label, module }))
  const isArabic = (text: string) => /[\u0600-\u06FF]/.test(text)
  const moduleOf = (code: string) =>
    definitionOf(code)?.module ?? legacyModules.find(([key]) => key.test(code))?.[1] ?? generalModule
  const rank = (module: string) => (moduleOrder.includes(module) ? moduleOrder.indexOf(module) : 99)
  return options
    .map(({ code, label, module }) => ({
      code,
      label: isArabic(label) ? label : permissionLabel(code),
      module: isArabic(module) ? module : moduleOf(code),
    }))
    .sort((one, other) => rank(one.module) - rank(other.module))
}

/** The keys in the names that the server offers. A right to look never turns into one to change. */
function onlyAvailable(selected: readonly string[], options: Options) {
  if (!options.length) return distinct(selected)
  const offered = new Set(options.map(option => option.code.trim()))
  const offeredName = (key: string) =>
    [key, ...aliasesOf(key)].find(name => offered.has(name) && (isViewing(name) || !isViewing(key))) ?? ''
  return distinct(distinct(selected).map(offeredName)).sort()
}

/** Older keys for a single step of managing, which must not be taken for the whole right. */
const singleStep = /^products\.(create|edit|archive|status\.update)$|^orders\.update_status$/

/** The offered keys that somebody holds: as they are, by another name, or within an older key that includes them. */
function heldAmong(held: readonly string[], options: Options) {
  const present = new Set(held.filter(key => !singleStep.test(key)).flatMap(presentKeysOf))
  function isHeld(code: string) {
    const needed = presentKeysOf(code).filter(key => key === code || isViewing(code) || !isViewing(key))
    return held.includes(code) || (needed.length > 0 && needed.every(key => present.has(key)))
  }
  return options.map(option => option.code).filter(code => isHeld(normalizePermission(code)))
}

const roleLabels: [role: RegExp, label: string][] = [
  [/^(merchant-)?owner$/, 'مالك المتجر'],
  [/^admin$/, 'مدير عام'],
  [/^manager$/, 'مدير'],
  [/^branch-manager$/, 'مدير فرع'],
  [/^accountant$/, 'محاسب / تقارير'],
  [/^((merchant|workshop|delivery)-)?driver$/, 'موصل'],
  [/^((merchant-)?employee|staff)$/, 'موظف'],
  [/^suspended$/, 'موقوف'],
]

const roleLabel = (role: string) => roleLabels.find(([key]) => key.test(roleKey(role)))?.[1] ?? role

export const MerchantPermissionPolicy = {
  normalizeOptions,
  onlyAvailable,
  heldAmong,
  roleLabel,
  permissionLabel,
  definitionOf,
}

export const permissionName = (key: string, options: Options) =>
  options.find(option => option.code === key)?.label || permissionLabel(key)
