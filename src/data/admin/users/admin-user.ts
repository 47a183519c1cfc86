import { firstCode, firstDate, firstText, isMap, type JsonMap, toText } from '@/core/read/read'
import { AdminStore } from '../stores/admin-store'
import { providerFactsOf } from './provider-facts'
import { segmentsOf } from './user-segments'

export type AdminRole = ReturnType<typeof readRole>

/** The server sends a role as its code, or as a record. */
function readRole(role: unknown) {
  const code = isMap(role) ? firstText(role, 'code', 'roleCode', 'role.code', 'role.name', 'name') : toText(role).trim()
  return { code, name: (isMap(role) && firstText(role, 'name', 'nameAr')) || code }
}

export const AdminRole = { from: readRole }

export type AdminUser = ReturnType<typeof readUser>

function readUser(raw: JsonMap) {
  const roles =
    [raw.roles, raw.userRoles, raw.role]
      .map(given =>
        [given]
          .flat()
          .map(role => readRole(role).code)
          .filter(Boolean),
      )
      .find(codes => codes.length) ?? []
  const { links, primaryLink, ...provider } = providerFactsOf(raw)
  return {
    id: firstText(raw, 'id', 'publicId', 'userId'),
    name: firstText(raw, 'displayName', 'name', 'fullName'),
    phone: firstText(raw, 'phoneNormalized', 'phoneE164', 'phone'),
    email: firstText(raw, 'email'),
    status: firstCode(raw, 'status'),
    locale: firstText(raw, 'locale') || 'ar',
    roles,
    ...segmentsOf(raw, roles, primaryLink),
    ...provider,
    organizations: links.map(AdminStore.fromMap),
    createdAt: firstDate(raw, 'createdAt'),
    raw,
  }
}

export const AdminUser = { fromMap: readUser }

/** Of a user's stores: whether it is the user's own, and not one that they work in. */
export const ownsIt = ({ raw }: AdminStore) => /owner|^$/i.test(firstText(raw, 'memberRole', 'role'))

/** The server hands out no more users than this, and has no search. */
export const usersLimit = 300

/** Said where a search finds nothing or too little: the account may be an older one. */
export const usersCutText = `يشمل البحث ${usersLimit} مستخدم فقط.`

/** "300+" where the list may have been cut. */
export const usersCountText = (count: number) => (count === usersLimit ? `${usersLimit}+` : String(count))
