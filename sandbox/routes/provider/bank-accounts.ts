/*
 * Serves two sets of bank accounts with the same four routes: the store's own under the ORDERS
 * purpose and an organization's under PAYOUT. Each call of serve fixes the path, the purpose and
 * the guard, and every handler goes through that guard before it touches an account.
 */
import type { Context, Hono } from 'hono'
import {
  accountAmong,
  accountFields,
  accountsOf,
  addAccount,
  changeAccount,
  removeAccount,
} from '../../records/organizations/bank-accounts'
import type { AccountPurpose } from '../../seed/providers/bank-accounts'
import { type Access, inOrganization, inStore } from '../../server/access'
import { readBody, reply } from '../../server/reply'
import type { World } from '../../server/world'
import { accountView } from '../../views/trade/payment-account'

const accountRights = ['manage_bank_accounts', 'merchant.finance.manage']

export function bankAccountRoutes(app: Hono, world: World) {
  serve('/merchant/payment-accounts', 'ORDERS', c => inStore(world, c, ...accountRights))
  serve('/organizations/:org/bank-accounts', 'PAYOUT', c =>
    inOrganization(world, c, c.req.param('org'), ...accountRights),
  )

  function serve(path: string, purpose: AccountPurpose, guard: (c: Context) => Access) {
    const own = (c: Context) => accountsOf(world, guard(c).organization.id, purpose)
    // The id is looked up only among accounts of the guarded organization and this purpose, so a
    // PAYOUT account cannot be reached through the ORDERS path.
    const named = (c: Context) => accountAmong(own(c), c.req.param('id') ?? '')

    app.get(path, c => reply(c, own(c).map(accountView)))

    app.post(path, async c => {
      const { id } = guard(c).organization
      return reply(c, accountView(addAccount(world, id, purpose, await readBody(c, accountFields))), 201)
    })

    // Arguments are evaluated in order, so the guard and the lookup run before the body is read.
    app.patch(`${path}/:id`, async c => reply(c, accountView(changeAccount(world, named(c), await readBody(c)))))

    app.delete(`${path}/:id`, c => {
      removeAccount(world, named(c))
      return reply(c, {})
    })
  }
}
