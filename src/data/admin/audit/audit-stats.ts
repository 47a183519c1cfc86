import { serverNow } from '@/core/time/server-now'
import { isSameLocalDay } from '@/core/time/time'
import type { AuditRecord } from './audit-record'
import type { AuditCategory, Severity } from './audit-rules'

const riskMessages: Record<Severity, string> = {
  CRITICAL: 'يوجد نشاط حساس يحتاج مراجعة فورية مثل حذف، تعطيل، تعديل صلاحيات أو عمليات مالية عالية.',
  HIGH: 'يوجد نشاط مهم يحتاج متابعة قريبة من الإدارة، خصوصاً الحسابات والمالية والطلبات.',
  MEDIUM: 'النشاط متوسط؛ راقب العمليات الجديدة وتأكد من عدم وجود تعديلات غير متوقعة.',
  LOW: 'الوضع مستقر ولا توجد مؤشرات خطورة عالية ضمن السجلات الظاهرة.',
}

function overallSeverityOf(criticalOrFailed: number, highRisk: number, score: number): Severity {
  if (criticalOrFailed || score >= 80) return 'CRITICAL'
  if (highRisk || score >= 55) return 'HIGH'
  return score >= 25 ? 'MEDIUM' : 'LOW'
}

export function auditStats(records: readonly AuditRecord[], now = serverNow()) {
  const count = (test: (record: AuditRecord) => boolean) => records.filter(test).length
  const inCategory = (category: AuditCategory) => count(record => record.category === category)
  const today = count(record => isSameLocalDay(record.createdAt, now))
  const highRisk = count(({ severity }) => severity === 'HIGH' || severity === 'CRITICAL')
  const criticalOrFailed = count(({ severity, result }) => severity === 'CRITICAL' || result === 'FAILED')
  const riskScore = Math.min(100, 18 * criticalOrFailed + 10 * highRisk + 2 * today)
  const overallSeverity = overallSeverityOf(criticalOrFailed, highRisk, riskScore)
  return {
    today,
    highRisk,
    auth: inCategory('AUTH'),
    finance: inCategory('FINANCE'),
    orders: inCategory('ORDERS'),
    accounts: inCategory('ACCOUNTS'),
    riskScore,
    overallSeverity,
    riskMessage: records.length ? riskMessages[overallSeverity] : 'لا توجد سجلات مطابقة للفلاتر الحالية.',
  }
}
