import { Hono } from 'hono'
import { test } from 'vitest'
import { writeFileSync } from 'node:fs'
import { resources } from '../../../../sandbox/routes'
import { describeWrite, sentenceOf } from '../../../../sandbox/records/audit/audit-words'
import { AuditEntry } from './audit-entry'
import { describeAudit } from './audit-record'
test('x', () => {
  const app = new Hono(); for (const r of resources) r(app, { name: 'x', now: () => new Date() })
  const out = new Set<string>()
  for (const { method, path } of app.routes) {
    if (method === 'GET' || /^\/(auth|cart|files|notifications)\b|\/(read|read-all|preview|quote)$/.test(path)) continue
    const p = path.replace(/:\w+(\{[^}]*\})?/g, '7'); const w = describeWrite(method, p)
    const d = describeAudit(AuditEntry.fromMap({ ...w, method, path: p, actorName: 'س', messageAr: sentenceOf('س', w) }))
    out.add(`${w.entityType} | ${w.action} ${p} | ${d.title} | ${d.entityLabel}`)
  }
  writeFileSync('/tmp/b23-writes.txt', [...out].sort().join('\n'))
})
