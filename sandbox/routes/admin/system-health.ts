import type { Hono } from 'hono'
import { orders } from '../../records/orders/orders'
import { people } from '../../seed/people'
import { organizations } from '../../seed/providers/organizations'
import {
  deployments,
  findings,
  namingViolations,
  qualityRuns,
  releaseChecklist,
  systemModules,
} from '../../seed/system-health'
import { inOffice } from '../../server/access'
import { reply } from '../../server/reply'
import { perWorld, type World } from '../../server/world'

const takeSnapshots = (world: World) =>
  (
    [
      ['orders', 'عدد الطلبات', 'المبيعات', orders(world)],
      ['users', 'عدد المستخدمين', 'النمو', people(world)],
      ['organizations', 'عدد المتاجر والورش', 'النمو', organizations(world)],
    ] as const
  ).map(([sourceModule, metricLabelAr, metricGroup, rows]) => ({
    metricKey: `${sourceModule}_total`,
    metricLabelAr,
    metricGroup,
    sourceModule,
    numericValue: rows.length,
  }))

/** As they were when last taken. */
const snapshots = perWorld(world => ({ rows: takeSnapshots(world) }))

/** What the server says of itself: hardening, release quality and the analytics' snapshots. */
export function systemHealthRoutes(app: Hono, world: World) {
  const report = (path: string, rights: string[], data: () => unknown) =>
    app.get(path, c => {
      inOffice(world, c, ...rights)
      return reply(c, data())
    })

  const hardening = ['manage_settings']
  report('/admin/system-hardening/overview', hardening, () => ({ database: { tableCount: 148 }, findings }))
  report('/admin/system-hardening/modules', hardening, () => systemModules)
  report('/admin/system-hardening/naming', hardening, () => ({
    violationCount: namingViolations.length,
    compatibilityPolicy: 'تُكتب أسماء الجداول والحقول بصيغة snake_case.',
    violations: namingViolations,
  }))

  report('/admin/analytics/snapshots', [...hardening, 'view_reports'], () => snapshots(world).rows)
  app.post('/admin/analytics/snapshots/refresh', c => {
    inOffice(world, c, ...hardening)
    snapshots(world).rows = takeSnapshots(world)
    return reply(c, snapshots(world).rows, 201)
  })

  const release = ['release.manage']
  report('/quality/readiness', release, () => ({ status: 'BLOCKED', blockers: 2, missingTables: ['campaign_clicks'] }))
  report('/quality/runs', release, () => qualityRuns)
  report('/quality/release-checklist', release, () => releaseChecklist)
  report('/quality/deployments', release, () => deployments)
}
