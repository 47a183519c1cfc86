import type { Context } from 'hono'
import type { ContentfulStatusCode } from 'hono/utils/http-status'

export class Refusal extends Error {
  constructor(
    readonly status: ContentfulStatusCode,
    readonly errorCode: string,
    message: string,
    readonly errors?: Record<string, string[]>,
  ) {
    super(message)
  }
}

/** Ends the call with an error reply. The message is shown to people: Arabic, at most 180 characters. */
export function refuse(
  status: ContentfulStatusCode,
  errorCode: string,
  message: string,
  errors?: Record<string, string[]>,
): never {
  throw new Refusal(status, errorCode, message, errors)
}

/** Refuses what was sent as not valid. */
export function invalid(message: string): never {
  return refuse(422, 'VALIDATION_FAILED', message)
}

export const reply = (c: Context, data: unknown, status: ContentfulStatusCode = 200) => c.json({ data }, status)

/**
 * The JSON object that was sent. Each wanted field comes back as trimmed text; those that are missing are refused
 * together, each with its own message.
 */
export async function readBody<Wanted extends string = never>(c: Context, wanted?: Record<Wanted, string>) {
  const sent: unknown = await c.req.json().catch(() => null)
  if (!isRecord(sent)) refuse(400, 'INVALID_BODY', 'تعذر قراءة البيانات المرسلة')
  const body: Record<string, unknown> = { ...sent }
  const missing: Record<string, string[]> = {}
  for (const [field, message] of Object.entries<string>(wanted ?? {})) {
    body[field] = textOf(body[field])
    if (!body[field]) missing[field] = [message]
  }
  if (Object.keys(missing).length) refuse(422, 'VALIDATION_FAILED', 'أكمل الحقول المطلوبة', missing)
  return body as Record<string, unknown> & Record<Wanted, string>
}

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

export const textOf = (value: unknown) =>
  typeof value === 'string' || typeof value === 'number' ? String(value).trim() : ''

/** A number in the query, or nothing when it is missing or none. */
export function numberIn(c: Context, name: string) {
  const text = c.req.query(name)?.trim()
  const number = Number(text)
  return text && Number.isFinite(number) ? number : undefined
}

/** The wanted page of a list, with what the caller must know to ask for the next one. */
export function paged<T>(c: Context, all: readonly T[], usualLimit = 20) {
  const page = Math.max(1, Math.trunc(numberIn(c, 'page') ?? 1))
  const limit = Math.min(100, Math.max(1, Math.trunc(numberIn(c, 'limit') ?? usualLimit)))
  const items = all.slice((page - 1) * limit, page * limit)
  return { items, meta: { page, limit, total: all.length, hasNextPage: page * limit < all.length } }
}
