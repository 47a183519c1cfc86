/*
 * Reads the system reports from loosely keyed maps and condenses them into scores. The readers
 * fill gaps with defaults, so `hardeningScores` can calculate without checking for missing fields.
 * It combines the overview's severity counts and the naming count with the loaded snapshots and
 * translations.
 */
import { firstCode, firstMap, firstMaps, firstText, type JsonMap, wholePart } from '@/core/read/read'
import { firstCount } from '@/core/read/records'

export type SystemModule = ReturnType<typeof readSystemModule>

/**
 * Only "false", "0" and "disabled" switch a module off, in either letter case. A missing flag or
 * another word, such as "off", leaves it enabled.
 */
export const readSystemModule = (raw: JsonMap) => ({
  title: firstText(raw, 'title', 'nameAr', 'nameEn', 'code') || 'Module',
  code: firstText(raw, 'code'),
  group: firstText(raw, 'groupCode', 'group'),
  permission: firstText(raw, 'permissionCode', 'permission'),
  enabled: !['false', '0', 'disabled'].includes(firstText(raw, 'isEnabled', 'enabled').toLowerCase()),
})

export type NamingReport = ReturnType<typeof readNamingReport>

export function readNamingReport(raw: JsonMap) {
  const violations = firstMaps(raw, 'violations', 'items').map(one => ({
    name: firstText(one, 'name', 'table', 'column') || 'Violation',
    reason: firstText(one, 'reason', 'message', 'description'),
  }))
  // `violationCount` is the number that the score uses; the length of the list serves only as a
  // fallback for the text.
  return {
    violationCount: firstCount(raw, 'violationCount'),
    /** The count as the server wrote it, else how many it listed. */
    countText: firstText(raw, 'violationCount') || String(violations.length),
    policy: firstText(raw, 'compatibilityPolicy', 'policy'),
    violations,
  }
}

export type Finding = ReturnType<typeof readFinding>

/**
 * A finding without a severity becomes INFO, which none of the three counts includes.
 */
const readFinding = (raw: JsonMap) => ({
  severity: firstCode(raw, 'severity', 'level') || 'INFO',
  category: firstText(raw, 'category', 'type'),
  title: firstText(raw, 'title', 'code', 'category', 'type') || 'ملاحظة نظام',
  description: firstText(raw, 'description', 'message'),
  suggestion: firstText(raw, 'suggestion', 'recommendation', 'fix'),
})

export type HardeningOverview = ReturnType<typeof readHardeningOverview>

export function readHardeningOverview(raw: JsonMap) {
  const findings = firstMaps(raw, 'findings').map(readFinding)
  const summary = firstMap(raw, 'summary')
  // The list may be only a part of the findings, so the summary's count holds where there is one.
  const summaryCount = (level: string) => {
    // The level is looked up in upper case, then in lower case; mixed case is not found.
    const stated = summary[level] ?? summary[level.toLowerCase()]
    // A stated 0 holds even if the list has such findings. A stated value that cannot be read as a
    // number counts as 0 and does not fall back to the list.
    return stated == null ? findings.filter(one => one.severity === level).length : (wholePart(stated) ?? 0)
  }
  return {
    critical: summaryCount('CRITICAL'),
    high: summaryCount('HIGH'),
    medium: summaryCount('MEDIUM'),
    tableCount: firstCount(raw, 'database.tableCount', 'database.tables'),
    findings,
  }
}

/**
 * Rounds, then clamps, so large deductions end at 0 and not below.
 */
const score = (value: number) => Math.min(100, Math.max(0, Math.round(value)))

/**
 * Only the number of snapshots matters, so their shape is left open; of a translation only its
 * text is read.
 */
interface Reports {
  overview: HardeningOverview
  naming: NamingReport
  snapshots: readonly unknown[]
  translations: readonly { value: string }[]
}

/** Four scores from 0 to 100, and the readiness, which is their mean. */
export function hardeningScores({ overview, naming, snapshots, translations }: Reports) {
  // One critical and one high finding give 100 - 22 - 10 = 68; five critical ones would give -10
  // and end at 0.
  const securityScore = score(100 - 22 * overview.critical - 10 * overview.high - 4 * overview.medium)
  const namingScore = score(100 - 3 * naming.violationCount)
  const complete = translations.filter(row => row.value).length
  // Without rows the division would be 0 / 0, so an empty list scores full marks.
  const translationScore = translations.length ? score((complete / translations.length) * 100) : 100
  // Depends only on whether there are snapshots at all, not on how many or what they hold.
  const analyticsScore = snapshots.length ? 95 : 82
  // Averages the scores after their rounding: 100, 100, 100 and 82 make 95.5, shown as 96.
  const readiness = score((securityScore + namingScore + translationScore + analyticsScore) / 4)
  return { securityScore, namingScore, translationScore, analyticsScore, readiness }
}
