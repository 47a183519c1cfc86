import { optional } from '@/ui/fields/checks'

// All of these fields may stay empty.

export const phoneLength = (message: string) => optional(text => !/^.{9,20}$/.test(text.trim()) && message)

export const emailAddress = optional(
  text => !/^[^@\s]+@[^@\s]+\.[^@\s]+$/.test(text.trim()) && 'صيغة البريد الإلكتروني غير صحيحة',
)

export const webLink = (message: string) =>
  optional(text => !/^https?:\/\/[^\s/?#:]+\S*$/i.test(text.trim()) && message)
