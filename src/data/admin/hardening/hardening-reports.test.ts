/*
 * Checks the scores from raw replies through to the readiness, and the reading of a module's
 * enabled flag.
 */
import { expect, test } from 'vitest'
import { hardeningScores, readHardeningOverview, readNamingReport, readSystemModule } from './hardening-reports'

/**
 * 37 of 40 rows are filled: 92.5 percent, which rounds to 93.
 */
const texts = Array.from({ length: 40 }, (_, n) => ({ value: n < 3 ? '' : 'نص' }))

test.each([
  [{}, {}, [], { securityScore: 100, analyticsScore: 82, readiness: 96 }],
  [
    {
      summary: { critical: '1', MEDIUM: 3 },
      findings: [{ level: 'high' }, { severity: 'HIGH' }, { severity: 'MEDIUM' }],
    },
    { violationCount: 5.9 },
    texts,
    { securityScore: 46, namingScore: 85, translationScore: 93, readiness: 80 },
  ],
  [{ summary: { CRITICAL: 5 } }, { violationCount: -5 }, [], { securityScore: 0, namingScore: 100 }],
])('scores %j', (overview, naming, rows, scores) => {
  const reports = { overview: readHardeningOverview(overview), naming: readNamingReport(naming) }
  expect(hardeningScores({ ...reports, snapshots: rows, translations: rows })).toMatchObject(scores)
})

test('a module is enabled unless it says otherwise', () => {
  const rows = [{}, { enabled: 'off' }, { isEnabled: false }, { isEnabled: 'Disabled' }]
  expect(rows.map(row => readSystemModule(row).enabled)).toEqual([true, true, false, false])
})
