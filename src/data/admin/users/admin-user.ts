import { firstCode, firstDate, firstMaps, firstText, isMap, type JsonMap, toText } from '@/core/read/read'
import { AdminStore } from '../stores/admin-store'

export type AdminRole = ReturnType<typeof readRole>

/** The server sends a role as its code, or as a record. */
function readRole(role: unknown) {
  const code = isMap(role) ? firstText(role, 'code', 'roleCode', 'role.code', 'name') : toText(role).trim()
  return { code, name: (isMap(role) && firstText(role, 'name', 'nameAr')) || code }
}

export const AdminRole = { from: readRole }

export type AdminUser = ReturnType<typeof readUser>

function readUser(raw: JsonMap) {
  const roles: unknown[] = Array.isArray(raw.roles) ? raw.roles : [raw.role]
  return {
    id: firstText(raw, 'id', 'publicId', 'userId'),
    name: firstText(raw, 'displayName', 'name', 'fullName'),
    phone: firstText(raw, 'phoneNormalized', 'phoneE164', 'phone'),
    email: firstText(raw, 'email'),
    status: firstCode(raw, 'status'),
    roles: roles.map(role => readRole(role).code).filter(Boolean),
    organizations: firstMaps(raw, 'organizationLinks', 'organizations').map(AdminStore.fromMap),
    createdAt: firstDate(raw, 'createdAt'),
    raw,
  }
}

export const AdminUser = { fromMap: readUser }

/** The server hands out no more users than this, and has no search. */
export const usersLimit = 300

/** "300+" where the list may have been cut. */
export const usersCountText = (count: number) => (count >= usersLimit ? `${usersLimit}+` : String(count))
