import type { Hono } from 'hono'
import { openAccount, rightsOfRoles, rolesIn } from '../../records/new-accounts'
import { deleteUser } from '../../records/organizations/office-changes'
import { changePerson, roleNames, setPersonStatus, userWithId } from '../../records/users'
import { people } from '../../seed/people'
import { inOffice } from '../../server/access'
import { invalid, numberIn, readBody, reply, textOf } from '../../server/reply'
import type { World } from '../../server/world'
import { adminUserViews } from '../../views/admin/user'

const statusIn = (sent: unknown) => (sent === 'ACTIVE' || sent === 'BLOCKED' ? sent : invalid('حالة الحساب غير معروفة'))

export function userAdminRoutes(app: Hono, world: World) {
  app.get('/admin/users', c => {
    inOffice(world, c, 'view_admin_panel')
    const newestFirst = people(world)
      .filter(person => person.status !== 'DELETED')
      .sort((one, other) => other.createdAt.localeCompare(one.createdAt))
    return reply(c, adminUserViews(world, newestFirst.slice(0, numberIn(c, 'take'))))
  })

  app.get('/admin/roles', c => {
    inOffice(world, c, 'manage_users')
    return reply(
      c,
      Object.entries(roleNames).map(([code, name]) => ({ code, name })),
    )
  })

  app.post('/admin/users', async c => {
    const by = inOffice(world, c, 'manage_users')
    const sent = await readBody(c, { phone: 'أدخل رقم الجوال' })
    const person = openAccount(world, sent, statusIn(sent.status ?? 'ACTIVE'), by)
    return reply(c, adminUserViews(world, [person])[0], 201)
  })

  app.patch('/admin/users/:id', async c => {
    const by = inOffice(world, c, 'manage_users')
    const person = userWithId(world, c.req.param('id'))
    const { phone, displayName, email, roleCodes, status } = await readBody(c)
    if (status !== undefined && status !== person.status) setPersonStatus(world, person, statusIn(status), by)
    const roles = Array.isArray(roleCodes) && rolesIn(roleCodes)
    const permissions = roles ? rightsOfRoles(world, roles) : person.permissions
    changePerson(world, person, {
      ...(phone !== undefined && { phone: textOf(phone) }),
      ...(displayName !== undefined && { name: textOf(displayName) }),
      ...(email !== undefined && { email: textOf(email) }),
      ...(roles && { roles }),
    })
    person.permissions = permissions
    return reply(c, {})
  })

  app.patch('/admin/users/:id/status', async c => {
    const by = inOffice(world, c, 'manage_users')
    setPersonStatus(world, userWithId(world, c.req.param('id')), statusIn((await readBody(c)).status), by)
    return reply(c, {})
  })

  app.delete('/admin/users/:id', c => {
    const by = inOffice(world, c, 'manage_users')
    deleteUser(world, userWithId(world, c.req.param('id')), by)
    return reply(c, {})
  })
}
