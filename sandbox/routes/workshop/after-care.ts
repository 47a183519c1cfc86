/*
 * Serves what follows finished work: customer reviews with their replies, and warranties with the
 * rework done under them. Both sides work from the caller's access, which decides the records that
 * can be seen; changing a warranty also takes the right to manage the repair's branch. A rework
 * lives on the repair itself and moves between OPEN and CLOSED, and each move is noted in the
 * repair as well.
 */
import type { Context, Hono } from 'hono'
import { repairAmong, repairsSeenBy } from '../../records/maintenance/books'
import { warrantyEndOf } from '../../records/maintenance/repair'
import { noteInRepair } from '../../records/maintenance/repair-steps'
import { replyToReview, reviewWithId } from '../../records/reviews'
import { type Review, reviews } from '../../seed/messages/reviews'
import { type Access, forbid, inWorkshop } from '../../server/access'
import { numberIn, readBody, refuse, reply } from '../../server/reply'
import type { World } from '../../server/world'
import { repairWithId, warrantyView, workshopReviewView } from '../../views/workshop/sections'
import { branchFilter } from './finance'

export function workshopReviewRoutes(app: Hono, world: World) {
  const asStaff = (c: Context) => inWorkshop(world, c, 'workshop.reviews.manage')
  // The branch of a review is that of the repair it was written for, found through the service
  // order id.
  const branchOf = (review: Review) => repairWithId(world, review.serviceOrderId)?.booking.branchId
  const isSeen = (access: Access, review: Review) =>
    review.organizationId === access.organization.id && review.status === 'PUBLISHED' && access.sees(branchOf(review))
  // Posting and deleting a reply both end here and differ just in the text. There is no return
  // after forbid(), so it has to throw to keep replyToReview from running on an unseen review.
  function answer(c: Context, text: string) {
    const [access, review] = [asStaff(c), reviewWithId(world, c.req.param('id'))]
    if (!isSeen(access, review)) forbid()
    replyToReview(world, review, access.person, text)
    return reply(c, {})
  }

  app.get('/workshop/reviews', c => {
    const access = asStaff(c)
    const [inBranch, rating] = [branchFilter(c, access), numberIn(c, 'rating')]
    // filter builds a new array, so sorting it leaves the order of the stored reviews alone.
    const items = reviews(world)
      .filter(one => isSeen(access, one) && inBranch(branchOf(one)) && (!rating || one.rating === rating))
      .sort((one, other) => other.createdAt.localeCompare(one.createdAt))
    return reply(c, { items: items.map(one => workshopReviewView(world, one)) })
  })

  app.post('/workshop/reviews/:id/reply', async c => answer(c, (await readBody(c, { body: 'اكتب الرد' })).body))
  app.delete('/workshop/reviews/:id/reply', c => answer(c, ''))
}

export function warrantyRoutes(app: Hono, world: World) {
  const asStaff = (c: Context) => inWorkshop(world, c, 'workshop.warranties.manage')
  const covered = (c: Context) =>
    repairsSeenBy(world, asStaff(c)).filter(one => one.status === 'COMPLETED' && one.warranty)
  // The repair is picked from covered(), so one that is unfinished or has no warranty is no
  // candidate.
  function managed(c: Context) {
    const repair = repairAmong(covered(c), c.req.param('id'))
    return asStaff(c).manages(repair.booking.branchId) ? repair : forbid()
  }

  app.get('/workshop/warranties', c => {
    const inBranch = branchFilter(c, asStaff(c))
    const items = covered(c).filter(one => inBranch(one.booking.branchId))
    return reply(c, { items: items.map(one => warrantyView(world, one)) })
  })

  app.post('/workshop/warranties/:id/reopen', async c => {
    const repair = managed(c)
    const { reason } = await readBody(c, { reason: 'اكتب سبب إعادة الصيانة' })
    // A CLOSED rework passes, and the new one then replaces its reason. This test and the write
    // below both come after the last await, so no other request can slip in between them.
    if (repair.rework?.status === 'OPEN') refuse(409, 'REWORK_OPEN', 'توجد إعادة صيانة مفتوحة لهذا الأمر')
    // Both moments are compared as text, which follows time for ISO strings of one format. The
    // test is strict, so an end equal to the current moment still passes.
    if ((warrantyEndOf(repair) ?? '') < world.now().toISOString()) refuse(409, 'WARRANTY_ENDED', 'انتهت مدة الضمان')
    repair.rework = { status: 'OPEN', reason, resolution: '' }
    noteInRepair(world, repair, 'WARRANTY_REOPENED', asStaff(c).person, reason)
    return reply(c, {})
  })

  app.post('/workshop/warranties/:id/close-rework', async c => {
    const repair = managed(c)
    const { resolution } = await readBody(c, { resolution: 'اكتب النتيجة' })
    if (repair.rework?.status !== 'OPEN') refuse(409, 'NO_REWORK', 'لا توجد إعادة صيانة مفتوحة لهذا الأمر')
    // The spread keeps the reason given on reopening, while status and resolution are overwritten.
    repair.rework = { ...repair.rework, status: 'CLOSED', resolution }
    noteInRepair(world, repair, 'REWORK_CLOSED', asStaff(c).person, resolution)
    return reply(c, {})
  })
}
