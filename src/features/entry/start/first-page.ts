import { YemenPhoneValidator } from '@/core/phone/yemen-phone'
import { type JsonMap, toText } from '@/core/read/read'
import { type Address, addressOf } from '@/core/routes/address'
import type { AuthState } from '@/data/auth/auth-state'
import { AppRouteResolver } from '@/shell/navigation/route-resolver'

/**
 * Where the app opens. A page named by the address (a reload, a shared link) is opened as it stands; the redirect then
 * sees to it that the person may be there. Otherwise an unfinished application of a provider comes before all else.
 */
export function firstPage(state: AuthState, draft: JsonMap | null, requested: Address): Address {
  const named = !['/', '/splash', '/entry'].includes(requested.replace(/[?#].*/, ''))
  const signedIn = state.status === 'authenticated'
  if (named) {
    const open = signedIn || AppRouteResolver.isAuthEntryPath(pathOf(requested))
    if (open) return requested
    if (state.status === 'guest') {
      return AppRouteResolver.isGuestAccessiblePath(requested)
        ? requested
        : AppRouteResolver.loginRouteForNext(requested)
    }
    return AppRouteResolver.loginRouteForNext(requested)
  }
  if (signedIn) return draftPage(state, draft) ?? AppRouteResolver.resolvePostAuthRoute(state)
  const type = draftType(draft)
  // With a stage the account exists already, and its owner only has to sign in.
  if (type && !toText(draft?.stage).trim()) return `/register?accountType=${type}`
  return state.status === 'guest' ? '/marketplace' : '/login'
}

const pathOf = (location: string) => location.replace(/[?#].*/, '')

function draftType(draft: JsonMap | null) {
  const type = toText(draft?.accountType).trim().toLowerCase()
  return type === 'merchant' || type === 'workshop' ? type : null
}

/** Leads a provider back to the subscription that still has to be chosen or approved. */
function draftPage(state: AuthState, draft: JsonMap | null): Address | null {
  const type = draftType(draft)
  const owner = toText(draft?.phone).trim()
  if (!type || (owner && !samePhone(owner, state.phone))) return null
  const stage = toText(draft?.stage).trim().toLowerCase()
  const page = stage === 'subscription' ? 'subscription' : stage === 'approval_pending' ? 'status' : null
  if (!page) return null
  const organizationId = toText(draft?.organizationId).trim()
  return addressOf(`/provider-onboarding/${page}`, { organizationId, targetType: type.toUpperCase() })
}

const samePhone = (one: string, other: string) =>
  YemenPhoneValidator.tryParse(one)?.e164 === YemenPhoneValidator.tryParse(other)?.e164
