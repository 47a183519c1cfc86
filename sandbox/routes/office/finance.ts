/*
 * Serves the finance office: payments, proofs, refunds, settlements, the ledger and the payment
 * policy. Four small helpers register the routes and put the rights check in front of every
 * answer: read and list for GET, decision for a verdict on one record, write for a POST with a
 * body. The handlers fetch records from world on each request, let the records functions change
 * them and pass the result through views. Lists also go through narrowed, which applies the
 * query's provider and dates.
 */
import type { Context, Hono } from 'hono'
import { balanceOf, journal, ledgerAccounts } from '../../records/money/ledger'
import { changePaymentPolicy, paymentPolicy } from '../../records/money/policy'
import { approveProof, rejectProof } from '../../records/money/proofs'
import { approveRefund, payRefund, rejectRefund } from '../../records/money/refunds'
import {
  approveSettlement,
  createSettlement,
  paySettlement,
  runSettlements,
  settlementSuggestions,
  settlements,
} from '../../records/money/settlements'
import { commissionOf, netOf, totalOf } from '../../records/orders/order'
import { findIn, orders, proofs, refunds } from '../../records/orders/orders'
import { type Act, sumOf } from '../../records/trade'
import { inOffice } from '../../server/access'
import { isRecord, numberIn, readBody, reply, textOf } from '../../server/reply'
import type { World } from '../../server/world'
import * as views from '../../views/trade/finance'

/**
 * Reviewers may read everything here and decide on payment proofs. Refunds, settlements and
 * changes to the payment policy ask for the narrower set in pays.
 */
const reviews = ['finance.payments.review', 'manage_finance']
const pays = ['manage_finance']

type Row = ReturnType<typeof views.providerView> & { createdAt?: string }

/** The server narrows by provider and by day, in Yemen's time; the pages narrow further themselves. */
function narrowed(c: Context, rows: Row[]) {
  const { organizationId, from, to } = c.req.query()
  return rows.filter(({ organization, createdAt }) => {
    // Adding three hours before cutting the date gives the local day: 22:30 UTC on 1 May becomes
    // 01:30 on 2 May, so the row belongs to 2 May. Dates written as YYYY-MM-DD sort correctly as
    // plain strings.
    const day = createdAt && new Date(Date.parse(createdAt) + 3 * 3_600_000).toISOString().slice(0, 10)
    // Both ends are inclusive. A row without createdAt has no day and stays in whatever dates are
    // asked for.
    if (day && ((from && day < from) || (to && day > to))) return false
    // The query may name the provider by number or by public id, so both are compared as strings.
    return !organizationId || [String(organization.id), organization.publicId].includes(organizationId)
  })
}

export function financeRoutes(app: Hono, world: World) {
  const read = (path: string, answer: (c: Context) => unknown) =>
    app.get(`/finance/${path}`, c => {
      inOffice(world, c, ...reviews)
      return reply(c, answer(c))
    })
  // Takes a function and not an array, so the rows are built anew for each request and only after
  // the rights check in read has passed.
  const list = (path: string, rows: () => Row[]) => read(path, c => narrowed(c, rows()))

  const decision = (path: string, rights: string[], decide: (id: unknown, act: Act) => unknown) =>
    app.post(`/finance/${path}`, async c => {
      const by = inOffice(world, c, ...rights)
      // The body is optional here: a missing or malformed one becomes null and the note an empty
      // string, so approving needs no body at all.
      const body: unknown = await c.req.json().catch(() => null)
      const note = isRecord(body) ? textOf(body.note) : ''
      decide(c.req.param('id'), { as: 'FINANCE', by, note })
      return reply(c, {})
    })
  const write = (path: string, change: (sent: Record<string, unknown>) => unknown) =>
    app.post(`/finance/${path}`, async c => {
      inOffice(world, c, ...pays)
      return reply(c, change(await readBody(c)))
    })

  list('payments', () => orders(world).map(one => views.paymentView(world, one)))
  list('payment-proofs', () => proofs(world).map(one => views.proofView(world, one)))
  decision('payment-proofs/:id/approve', reviews, (id, act) => approveProof(world, findIn(proofs(world), id), act))
  decision('payment-proofs/:id/reject', reviews, (id, act) => rejectProof(world, findIn(proofs(world), id), act))

  list('refunds', () => refunds(world).map(one => views.refundView(world, one)))
  decision('refunds/:id/approve', pays, id => approveRefund(findIn(refunds(world), id)))
  decision('refunds/:id/reject', pays, (id, act) => rejectRefund(world, findIn(refunds(world), id), act))
  decision('refunds/:id/mark-refunded', pays, (id, act) => payRefund(world, findIn(refunds(world), id), act))

  list('settlements', () => settlements(world).map(one => views.settlementView(world, one)))
  write('settlements', sent => views.settlementView(world, createSettlement(world, sent)))
  write('settlements/auto-run', sent => runSettlements(world, sent).map(one => views.settlementView(world, one)))
  decision('settlements/:id/approve', pays, id => approveSettlement(world, findIn(settlements(world), id)))
  decision('settlements/:id/mark-paid', pays, id => paySettlement(world, findIn(settlements(world), id)))
  list('settlement-suggestions', () =>
    settlementSuggestions(world).map(({ organization, balance, amount, threshold, isDue }) => ({
      ...views.providerView(world, organization.id),
      organizationName: organization.name,
      suggestedAmount: amount,
      availableBalance: balance.available,
      platformProfit: balance.profit,
      threshold,
      isDue,
    })),
  )

  // The set leaves one row per organization however many entries it has. An organization without
  // any journal entry gets no row.
  list('accounting/merchant-balances', () =>
    [...new Set(journal(world).map(entry => entry.organizationId))].sort().map(id => views.balanceView(world, id)),
  )
  list('accounting/journal-entries', () => journal(world).map(one => views.journalEntryView(world, one)))
  // Balance releases are left out of this list, though journal-entries above still shows them.
  list('accounting/financial-transactions', () =>
    journal(world)
      .filter(one => one.sourceType !== 'BALANCE_RELEASE')
      .map(one => views.transactionView(world, one)),
  )
  read('accounting/accounts', () => Object.values(ledgerAccounts))

  read('dashboard', () => {
    // Unpaid orders count towards none of the sums below. The platform's profit is the exception
    // in its source: it comes from the ledger's balance and not from these orders.
    const paid = orders(world).filter(order => order.paidAt)
    return {
      totalPayments: sumOf(paid, totalOf),
      payments: {
        platformCommission: sumOf(paid, commissionOf),
        platformProfit: balanceOf(world).profit,
        discountAmount: sumOf(paid, order => order.discount),
        merchantNetAmount: sumOf(paid, netOf),
      },
    }
  })
  read('payment-flow-preview', c => {
    const customerPays = numberIn(c, 'amount') ?? 0
    // The rate is a percentage, and a missing one counts as 0. With an amount of 2,550 and a rate
    // of 5 the commission is 127.5, rounded to 128, and the merchant gets 2,422. Subtracting the
    // rounded figure keeps the two parts adding up to what the customer pays.
    const platformCommission = Math.round((customerPays * (paymentPolicy(world).commissionRates.MERCHANT ?? 0)) / 100)
    return { customerPays, platformCommission, merchantNetAmount: customerPays - platformCommission }
  })
  read('payment-policy', () => paymentPolicy(world))
  write('payment-policy', sent => changePaymentPolicy(world, sent))
}
