import { type Id, path } from './path'

/** Its keys are the paths of the route table, which stands on a higher floor and adds them from there. */
// biome-ignore lint/suspicious/noEmptyInterface: filled by shell/navigation/routes.ts
export interface KnownPaths {}

type KnownPath = keyof KnownPaths
type PlainPath = Exclude<KnownPath, `${string}:${string}`>
type ParamNames<Path> = Path extends `${string}:${infer Rest}`
  ? Rest extends `${infer Name}/${infer Tail}`
    ? Name | ParamNames<Tail>
    : Rest
  : never

/** `{ id: string }` for "/orders/:id". */
export type ParamsOf<Path> = Record<ParamNames<Path>, string>

declare const checked: unique symbol
type CheckedAddress = string & { readonly [checked]: true }

/**
 * A place in the app, so that a typo does not compile: a path of the route table as it is written there, with or without
 * a query, or what `addressOf` or `checkedAddress` answer.
 */
export type Address = PlainPath | `${PlainPath}?${string}` | CheckedAddress

type QueryValue = string | number | boolean | null | undefined

/**
 * Fills a path's parameters; the other values become the query, except empty ones. Everything is encoded.
 *
 *     addressOf('/merchant/orders/:id', { id, tab: 'items' }) // "/merchant/orders/7?tab=items"
 */
export function addressOf<Path extends KnownPath>(
  pattern: Path,
  values: Record<ParamNames<Path>, Id> & Record<string, QueryValue>,
): Address {
  const rest = new Map<string, QueryValue>(Object.entries(values))
  const filled = pattern.replace(/:(\w+)/g, (_, name: string) => {
    const value = rest.get(name)
    rest.delete(name)
    return path`${String(value ?? '')}`
  })
  const query = new URLSearchParams()
  for (const [name, value] of rest) if (String(value ?? '').trim()) query.set(name, String(value))
  return (String(query) ? `${filled}?${query}` : filled) as CheckedAddress
}

/** True for an address inside the app: "/orders", not "//elsewhere" or "https://elsewhere". */
export const isInAppPath = (text: string): text is CheckedAddress => /^\/(?![/\\])\P{Cc}*$/u.test(text)

/**
 * The one door for addresses from outside (the server, a notification, `next`, `returnTo`): in the app, or nothing.
 *
 *     go(checkedAddress(banner.route) ?? '/marketplace')
 */
export const checkedAddress = (text: string | null | undefined): Address | null =>
  text && isInAppPath(text) ? text : null
