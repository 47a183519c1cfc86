/*
 * Lets the office list, add and change bank accounts, both the platform's own and those of single
 * organisations. Two small builders register the routes for a path; what differs is the purpose
 * and how the owner is found, with null standing for the platform. Reading accepts a review right
 * that writing does not.
 */
import type { Context, Hono } from 'hono'
import {
  accountAmong,
  accountFields,
  accountsOf,
  addAccount,
  changeAccount,
} from '../../records/organizations/bank-accounts'
import { type PaymentAccount, paymentAccounts } from '../../seed/providers/bank-accounts'
import { findOrganization } from '../../seed/providers/organizations'
import { inOffice } from '../../server/access'
import { readBody, refuse, reply } from '../../server/reply'
import type { World } from '../../server/world'
import { accountView } from '../../views/trade/payment-account'

/** The platform's receiving accounts, and the accounts that providers are paid out to. */
export function bankAccountAdminRoutes(app: Hono, world: World) {
  // The scope is derived from the owner lookup, so an account whose organisation cannot be found
  // is shown as the platform's.
  const view = (account: PaymentAccount) => {
    const owner = account.organizationId && findOrganization(world, account.organizationId)
    return {
      ...accountView(account),
      scope: owner ? 'ORGANIZATION' : 'PLATFORM',
      organization: owner ? { id: owner.id, publicId: owner.publicId, name: owner.name, type: owner.type } : null,
      createdAt: account.createdAt,
      updatedAt: account.updatedAt,
    }
  }
  const organizationIn = (c: Context) =>
    (findOrganization(world, c.req.param('org')) ?? refuse(404, 'ORGANIZATION_NOT_FOUND', 'المنشأة غير موجودة')).id

  const list = (path: string, accounts: (c: Context) => PaymentAccount[]) =>
    app.get(path, c => {
      inOffice(world, c, 'finance.payments.review', 'manage_finance')
      return reply(c, accounts(c).map(view))
    })

  function writes(path: string, purpose: 'ORDERS' | 'PAYOUT', ownerIn: (c: Context) => number | null) {
    app.post(path, async c => {
      inOffice(world, c, 'manage_finance')
      return reply(c, view(addAccount(world, ownerIn(c), purpose, await readBody(c, accountFields))), 201)
    })
    app.patch(`${path}/:id`, async c => {
      inOffice(world, c, 'manage_finance')
      // The id is searched among the accounts of this owner and purpose, not among all accounts.
      const account = accountAmong(accountsOf(world, ownerIn(c), purpose), c.req.param('id') ?? '')
      // No required fields are passed here, unlike on adding, so a change may send part of an
      // account.
      return reply(c, view(changeAccount(world, account, await readBody(c))))
    })
  }

  // Payout accounts of the organisations appear here too, but the writes on this path work with
  // the platform's ORDERS accounts.
  list('/admin/bank-accounts', () => [
    ...accountsOf(world, null, 'ORDERS'),
    ...paymentAccounts(world).filter(one => one.purpose === 'PAYOUT'),
  ])
  writes('/admin/bank-accounts', 'ORDERS', () => null)
  list('/admin/organizations/:org/bank-accounts', c => accountsOf(world, organizationIn(c), 'PAYOUT'))
  writes('/admin/organizations/:org/bank-accounts', 'PAYOUT', organizationIn)
}
