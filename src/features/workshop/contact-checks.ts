import { optional } from '@/ui/fields/checks'
import type { Check } from '@/ui/fields/use-fields'

/** A record can do without such a text, but not lose the one that it has. */
export const keepsText =
  (held: string | null | undefined, message: string): Check =>
  text =>
    held ? !text.trim() && message : false

// All of these fields may stay empty.

export const phoneLength = (message: string) => optional(text => !/^.{9,20}$/.test(text.trim()) && message)

export const emailAddress = optional(
  text => !/^[^@\s]+@[^@\s]+\.[^@\s]+$/.test(text.trim()) && 'صيغة البريد الإلكتروني غير صحيحة',
)

export const webLink = (message: string) =>
  optional(text => !/^https?:\/\/[^\s/?#:]+\S*$/i.test(text.trim()) && message)
