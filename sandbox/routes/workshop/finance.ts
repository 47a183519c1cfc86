/*
 * Computes the workshop's invoice list and its activity report on each request, from the bookings
 * and repairs that the caller may see. Rows are narrowed by branch and day first, and the totals
 * are then summed from what is left. The report runs one calculation three times: for the dates
 * asked for, and for two periods of equal length that are compared. The branch filter is shared
 * with the review, warranty and chat routes.
 */
import type { Context, Hono } from 'hono'
import { appointmentsSeenBy, repairsSeenBy } from '../../records/maintenance/books'
import { dueOf, paidOf, type Repair, toCents } from '../../records/maintenance/repair'
import { sumOf } from '../../records/trade'
import { dayFromToday, dayOf } from '../../records/workshop/clock'
import { servicesSeenBy } from '../../records/workshop/services'
import { technicians } from '../../records/workshop/technicians'
import { type Access, inWorkshop } from '../../server/access'
import { reply } from '../../server/reply'
import { days, type World } from '../../server/world'
import { partiesOf } from '../../views/workshop/maintenance'
import { invoiceView } from '../../views/workshop/sections'

type Period = { from?: string; to?: string }

/**
 * Days are compared as text and both ends count: with to set to 2024-05-31, a moment on that day
 * is still inside. The default 9999 sorts after the days of any earlier year.
 */
const isWithin = ({ from = '', to = '9999' }: Period, moment: string) => from <= dayOf(moment) && dayOf(moment) <= to

/** Whether a record passes the request's branch filter. One without a branch belongs to all. */
export function branchFilter(c: Context, access: Access) {
  // Resolved once, when the filter is built. It also turns the query text into the branch's own
  // id, since the strict comparison below would fail on text.
  const wanted = c.req.query('branchId') && access.branch(c.req.query('branchId')).id
  return (branchId?: number | null) => !wanted || !branchId || branchId === wanted
}

/**
 * A cancelled repair counts as 0 even when it has an invoice. The report also uses this as a
 * yes-or-no test for orders with a value.
 */
const invoiced = ({ status, invoice }: Repair) => (status === 'CANCELLED' ? 0 : (invoice?.grandTotal ?? 0))
/**
 * Rounds to one decimal: 1 of 3 gives 333.3, then 333, then 33.3. A whole of 0 gives 0 instead of
 * a division by zero, so growth from nothing is reported as 0.
 */
const percent = (part: number, whole: number) => (whole ? Math.round((part / whole) * 1000) / 10 : 0)

/** One row a name, the most frequent first. */
function ranking<Row>(rows: Row[], nameOf: (row: Row) => string | undefined, amountOf?: (row: Row) => number) {
  const groups = new Map<string, Row[]>()
  for (const row of rows) {
    // Rows without a name are left out, so the counts can add up to less than the number of rows.
    const name = nameOf(row)
    if (name) groups.set(name, [...(groups.get(name) ?? []), row])
  }
  // Sorting is stable, so names with equal counts stay in the order they first appeared. Without
  // amountOf the value is undefined.
  return [...groups]
    .map(([name, own]) => ({ name, count: own.length, value: amountOf && toCents(sumOf(own, amountOf)) }))
    .sort((one, other) => other.count - one.count)
}

/** The period, and as many days just before it. Without a first day, the last thirty are compared. */
function comparedPeriods(world: World, { from = dayFromToday(world, -29), to = dayFromToday(world) }: Period) {
  // Both end days count, hence the extra day: 2024-06-08 to 2024-06-14 is seven days long, so the
  // earlier period is 2024-06-01 to 2024-06-07 and the two do not overlap.
  const length = Date.parse(to) - Date.parse(from) + days(1)
  const earlier = (day: string) => dayOf(new Date(Date.parse(day) - length))
  return [
    { from, to },
    { from: earlier(from), to: earlier(to) },
  ] as const
}

export function workshopFinanceRoutes(app: Hono, world: World) {
  app.get('/workshop/finance', c => {
    const access = inWorkshop(world, c, 'workshop.finance.view')
    const { status, q = '', ...period } = c.req.query()
    const inBranch = branchFilter(c, access)
    // The invoice test comes first because the date test reads the invoice. Status and search come
    // after the mapping because they read the view.
    const found = repairsSeenBy(world, access)
      .filter(one => one.invoice && inBranch(one.booking.branchId) && isWithin(period, one.invoice.issuedAt))
      .map(repair => ({ repair, view: invoiceView(world, repair) }))
      .filter(({ view }) => !status || view.status === status)
      .filter(({ view }) =>
        `${view.invoiceNumber} ${view.customer.displayName}`.toLowerCase().includes(q.toLowerCase()),
      )
    // Counts what is left after all the filters, so asking for PAID makes the issued count 0.
    const count = (wanted: string) => found.filter(({ view }) => view.status === wanted).length
    const summary = {
      total: found.length,
      paid: count('PAID'),
      issued: count('ISSUED'),
      collected: toCents(sumOf(found, one => paidOf(one.repair))),
      outstanding: toCents(sumOf(found, one => dueOf(one.repair))),
    }
    return reply(c, { summary, items: found.map(one => one.view) })
  })

  app.get('/workshop/reports', c => {
    const access = inWorkshop(world, c, 'workshop.reports.view')
    const inBranch = branchFilter(c, access)
    // Bookings fall in a period by their start and orders by their opening. Revenue therefore
    // belongs to the day the order was opened, not to the day of the invoice as in the finance
    // list.
    function workIn(period: Period) {
      const bookings = appointmentsSeenBy(world, access).filter(
        one => inBranch(one.branchId) && isWithin(period, one.startsAt),
      )
      const orders = repairsSeenBy(world, access).filter(
        one => inBranch(one.booking.branchId) && isWithin(period, one.openedAt),
      )
      const completed = orders.filter(one => one.status === 'COMPLETED').length
      const revenue = toCents(sumOf(orders, invoiced))
      return { bookings, orders, figures: { bookings: bookings.length, orders: orders.length, completed, revenue } }
    }
    // These figures use the dates just as asked, so without dates they are not limited in time,
    // while the comparison falls back to thirty days. The two can differ.
    const { bookings, orders, figures } = workIn(c.req.query())
    const [now, before] = comparedPeriods(world, c.req.query())
    const [current, previous] = [workIn(now).figures, workIn(before).figures]
    const cancelled = orders.filter(one => one.status === 'CANCELLED').length
    // The branch filter is left to isActive below; this wider list also supplies the names for the
    // technician ranking.
    const staff = technicians(world).filter(
      one => one.organizationId === access.organization.id && access.sees(one.branchId),
    )
    const isActive = (one: { status: string; branchId: number | null }) =>
      one.status === 'ACTIVE' && inBranch(one.branchId)
    // The average divides by the orders whose invoiced amount is not 0: revenue of 900 over four
    // orders, one of them cancelled, gives 300. The || 1 covers a period without such orders. An
    // order is credited to its first technician alone, and services are ranked by bookings,
    // without a value.
    return reply(c, {
      ...figures,
      cancelled,
      activeServices: servicesSeenBy(world, access).filter(isActive).length,
      activeTechnicians: staff.filter(isActive).length,
      paidRevenue: toCents(sumOf(orders, paidOf)),
      averageOrderValue: Math.round(figures.revenue / (orders.filter(invoiced).length || 1)),
      completionRate: percent(figures.completed, orders.length),
      cancellationRate: percent(cancelled, orders.length),
      comparison: Object.fromEntries(
        (['bookings', 'orders', 'completed', 'revenue'] as const).map(key => [
          key,
          {
            current: current[key],
            previous: previous[key],
            changePercent: percent(current[key] - previous[key], previous[key]),
          },
        ]),
      ),
      byBranch: ranking(orders, one => access.branch(one.booking.branchId).name, invoiced),
      byTechnician: ranking(orders, one => staff.find(({ id }) => id === one.technicianIds[0])?.name, invoiced),
      byService: ranking(bookings, one => partiesOf(world, one).service?.name),
      bookingStatus: ranking(bookings, one => one.status).map(({ name, count }) => ({ status: name, count })),
    })
  })
}
