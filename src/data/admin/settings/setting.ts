import { parseTypedNumber } from '@/core/format/number'
import { first, firstText, type JsonMap, parsed, toMap, toText } from '@/core/read/read'

export type ValueKind = 'text' | 'number' | 'boolean' | 'object' | 'list'

function kindOf(value: unknown): ValueKind {
  if (Array.isArray(value)) return 'list'
  const type = typeof value
  return value !== null && (type === 'number' || type === 'boolean' || type === 'object') ? type : 'text'
}

export type Setting = ReturnType<typeof readSetting>

export function readSetting(raw: JsonMap) {
  const stored = first(raw, 'valueText', 'value') ?? ''
  const valueText = typeof stored === 'string' ? stored : JSON.stringify(stored, null, 2)
  const kind = kindOf(raw.value)
  return {
    key: firstText(raw, 'key'),
    valueText,
    /** What the text stands for, where the server holds it as something else than text. */
    kind: kindOf(parsed(valueText)) === kind ? kind : 'text',
    description: firstText(raw, 'description'),
    isPublic: first(raw, 'isPublic') === true,
    raw,
  }
}

/** What is sent for a typed value: null when the setting would lose its type by it. Untouched, it goes back as it came. */
export function valueToSend(typed: string, stored?: Pick<Setting, 'kind' | 'valueText'>) {
  if (typed === stored?.valueText) return typed
  const text = typed.trim()
  if (!stored || stored.kind === 'text') return text
  if (stored.kind === 'number') return parseTypedNumber(text)?.toString() ?? null
  return kindOf(parsed(text)) === stored.kind ? text : null
}

function switchPosition(value: unknown) {
  const word = toText(value).toLowerCase()
  if (['true', '1', 'enabled', 'on'].includes(word)) return true
  return ['false', '0', 'disabled', 'off'].includes(word) ? false : null
}

/** A setting read as on or off; null when it is missing or neither. */
export function settingBool(settings: readonly Setting[], key: string) {
  const value = first(settings.findLast(setting => setting.key === key)?.raw ?? {}, 'value', 'valueText')
  const word = toText(value).toLowerCase()
  return word === 'yes' || word === 'no' ? word === 'yes' : switchPosition(value)
}

export type FeatureFlag = ReturnType<typeof readFeatureFlag>

export function readFeatureFlag(raw: JsonMap) {
  const stated = [toMap(raw.value).enabled, raw.enabled].find(value => typeof value === 'boolean')
  return {
    key: firstText(raw, 'key'),
    description: firstText(raw, 'description'),
    /** Null when the row says neither. */
    enabled: stated ?? switchPosition(first(raw, 'valueText', 'value')),
    raw,
  }
}
