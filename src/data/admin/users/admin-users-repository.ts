import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { passWhenGone } from '@/core/http/api-exception'
import { dataOf } from '@/core/http/reply'
import { isSamePhone } from '@/core/phone/yemen-phone'
import type { JsonMap } from '@/core/read/read'
import { MovedOn } from '@/core/saving/until-answered'
import { createNew, writeOrConfirm } from '@/core/saving/write-or-confirm'
import { changesAlone, hasAllSent, isUnchanged } from '@/data/edits'
import { listIn, readWithin, rowsAnywhere, seconds } from '../admin-requests'
import { AdminRole, AdminUser, usersLimit } from './admin-user'
import { accountStatus } from './user-labels'

const editableUserKeys = ['phone', 'displayName', 'email', 'status', 'locale', 'roles', 'roleCodes']

export class AdminUsersRepository {
  constructor(private readonly api: ApiClient) {}

  async users() {
    const reply = await readWithin(this.api, ApiEndpoints.adminUsers, { patience: 6, query: { take: usersLimit } })
    return rowsAnywhere(reply, 'users').map(AdminUser.fromMap)
  }

  async roles() {
    const roles = listIn(await readWithin(this.api, ApiEndpoints.adminRoles)).map(AdminRole.from)
    return roles.filter(role => role.code)
  }

  async createUser(payload: JsonMap) {
    const data = Object.fromEntries(filledEntries(payload).filter(([, value]) => value !== null))
    // Proofs and documents travel inside this request, which takes minutes on a slow line.
    const hasFiles = 'paymentProof' in data || 'verificationDocuments' in data
    const receiveTimeout = seconds(hasFiles ? 180 : 12)
    return createNew(
      async () => AdminUser.fromMap(dataOf(await this.api.post(ApiEndpoints.adminUsers, { data, receiveTimeout }))),
      () => this.users(),
      user => hasAllSent(newUserOf(user, data), data),
      ({ name, phone }) => [name, phone].filter(Boolean).join(' '),
    )
  }

  /** Null empties a field; one that is missing or blank keeps its value. `before` is the user that the person saw. */
  async updateUser(id: string, payload: JsonMap, before?: AdminUser) {
    const data = Object.fromEntries(filledEntries(payload).filter(([key]) => editableUserKeys.includes(key)))
    if (isUnchanged(data)) return
    await this.api.patch(ApiEndpoints.adminUser(id), {
      data: changesAlone(data, before && fieldsOf(before, data), async () => {
        const held = (await this.users()).find(one => one.id === id)
        return held && fieldsOf(held, data)
      }),
      receiveTimeout: seconds(12),
    })
  }

  /** `from` is the status that the person saw. */
  async updateUserStatus(userId: string, status: string, from: string) {
    await writeOrConfirm(
      () => this.api.patch(ApiEndpoints.adminUserStatus(userId), { data: { status }, receiveTimeout: seconds(8) }),
      async () => {
        const now = (await this.users()).find(one => one.id === userId)?.status
        if (now && now !== status && now !== from)
          throw new MovedOn(`غيّر شخص آخر حالة المستخدم إلى «${accountStatus(now).label}».`)
        return now === status
      },
    )
  }

  async deleteUser(userId: string) {
    if (!userId.trim()) throw new Error('تعذر تحديد المستخدم')
    await this.api.delete(ApiEndpoints.adminUser(userId), { receiveTimeout: seconds(10) }).catch(passWhenGone)
  }
}

/** What a colleague may change too, as it is sent. */
const fieldsOf = ({ phone, name, email, status, roles }: AdminUser, sent: JsonMap) => ({
  phone: isSamePhone(phone, sent.phone) ? sent.phone : phone,
  displayName: name,
  email,
  status,
  roles,
})

/** A new account as it was sent. The server has longer words for some roles, and papers have lists of their own. */
function newUserOf(user: AdminUser, sent: JsonMap) {
  const { roles: _, ...own } = fieldsOf(user, sent)
  const [organization] = user.organizations
  return { ...own, organizationName: organization?.name, organizationType: organization?.type }
}

function filledEntries(payload: JsonMap) {
  const roleCodes = Array.isArray(payload.roles) ? payload.roles : undefined
  return Object.entries<unknown>({ roleCodes, ...payload }).filter(([, value]) =>
    typeof value === 'string' ? value.trim() : value !== undefined,
  )
}

export const adminUsersRepository = new AdminUsersRepository(apiClient)
