import type { ReactNode } from 'react'
import { counted } from '@/core/format/counted'
import type { Snapshot } from '@/data/admin/analytics/admin-analytics-repository'
import {
  type Finding,
  hardeningScores,
  type NamingReport,
  type SystemModule,
} from '@/data/admin/hardening/hardening-reports'
import type { Translation } from '@/data/admin/translations/admin-translations-repository'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { AppProgressBar } from '@/ui/feedback/app-progress-bar'
import { AppEmptyState } from '@/ui/feedback/states'
import { SectionTitle } from '@/ui/layout/section-title'
import { AppList } from '@/ui/lists/app-list'
import type { Columns } from '@/ui/lists/columns'
import { Code } from '@/ui/text/code'
import { isolate } from '@/ui/text/isolate'
import { Joined } from '@/ui/text/joined'
import CheckIcon from '~icons/material-symbols/check-circle-outline-rounded'
import { SeverityBadge, severityLook } from '../audit/severity'
import type { HardeningData } from './use-hardening'

export const scoreColour = (score: number) =>
  score >= 85 ? 'text-success' : score >= 65 ? 'text-warning' : 'text-danger'

interface SectionProps<Row> {
  title: string
  subtitle: string
  rows: readonly Row[]
  columns?: Columns<Row>
  card?: (row: Row) => ReactNode
  empty: ReactNode
  /** Above the rows. */
  children?: ReactNode
}

function Section<Row extends object>({ title, subtitle, children, ...list }: SectionProps<Row>) {
  return (
    <>
      <SectionTitle title={title} subtitle={subtitle} />
      {children}
      <AppList label={title} keyOf={row => list.rows.indexOf(row)} {...list} />
    </>
  )
}

export function OverviewSection({ data }: { data: HardeningData }) {
  const scores = hardeningScores(data)
  const breakdown = {
    'سلامة البنية': scores.securityScore,
    'جاهزية البيانات': scores.namingScore,
    'سلامة الترجمة': scores.translationScore,
    'سلامة التدقيق': scores.analyticsScore,
  }
  const worst = data.overview.findings.filter(({ severity }) => severity === 'CRITICAL' || severity === 'HIGH')
  return (
    <>
      <Section
        title="أهم المخاطر المفتوحة"
        subtitle={worst.length ? 'الأولوية للحرجة والعالية قبل أي إطلاق إنتاجي.' : 'لا توجد مخاطر حرجة أو عالية حالياً.'}
        rows={worst.slice(0, 3)}
        card={findingCard}
        empty={
          <AppEmptyState
            icon={CheckIcon}
            title="الوضع مستقر"
            message="لا توجد مخاطر حرجة أو عالية في التقرير الحالي."
          />
        }
      />
      <SectionTitle title="مراقبة سلامة النظام" subtitle="ملخص تنفيذي لأهم مؤشرات سلامة النظام وقابلية التشغيل." />
      <AppCard className="grid grid-cols-2 gap-4 @2xl:grid-cols-4">
        {Object.entries(breakdown).map(([label, score]) => (
          <div key={label}>
            <div className="mb-1 flex flex-wrap justify-between gap-x-2 text-sm font-bold">
              {label}
              <span className={scoreColour(score)}>{isolate(`${score}%`)}</span>
            </div>
            <AppProgressBar label={label} value={score} className={`h-1.5 ${scoreColour(score)}`} />
          </div>
        ))}
      </AppCard>
    </>
  )
}

const findingCard = ({ severity, category, title, description, suggestion }: Finding) => (
  <AppCard edge={severityLook(severity).tone} padding="p-3" className="flex flex-col gap-1.5">
    <div className="flex flex-wrap gap-1.5">
      <SeverityBadge severity={severity} />
      {category && <AppCardStatus label={category} />}
    </div>
    <h3 className="font-bold">{isolate(title)}</h3>
    {description && <p className="text-sm text-muted">{isolate(description)}</p>}
    {suggestion && <p className="rounded-field bg-sunken p-2 text-sm">{isolate(`الإجراء المقترح: ${suggestion}`)}</p>}
  </AppCard>
)

export const FindingsSection = ({ findings }: { findings: readonly Finding[] }) => (
  <Section
    title="المخاطر والملاحظات"
    subtitle={`${counted(findings.length, 'نتيجة', 'نتائج')} حسب الفلاتر الحالية`}
    rows={findings}
    card={findingCard}
    empty={<AppEmptyState icon={CheckIcon} title="لا توجد نتائج" message="غيّر البحث أو الفلاتر لعرض نتائج أخرى." />}
  />
)

export const ModulesSection = ({ modules }: { modules: readonly SystemModule[] }) => (
  <Section
    title="سجل وحدات الإدارة"
    subtitle={`${counted(modules.length, 'وحدة ظاهرة', 'وحدات ظاهرة')} حسب الصلاحيات والمجموعة`}
    rows={modules}
    columns={[
      { title: 'الوحدة', cell: one => one.title, note: one => <Code>{`${one.code} • ${one.permission}`}</Code> },
      { title: 'المجموعة', cell: one => <AppCardStatus label={one.group || 'عام'} tone="info" />, onCard: 'corner' },
      {
        title: 'الحالة',
        cell: one => (one.enabled ? <AppCardStatus label="مفعل" tone="success" /> : <AppCardStatus label="معطل" />),
        onCard: 'corner',
      },
    ]}
    empty={<AppEmptyState title="لا توجد وحدات" message="غيّر البحث أو فلتر المجموعة." />}
  />
)

export const NamingSection = ({ naming }: { naming: NamingReport }) => (
  <Section
    title="تقرير تسمية قاعدة البيانات"
    subtitle="فحص قواعد الجداول والحقول والتوافق مع snake_case."
    rows={naming.violations.slice(0, 30)}
    columns={[
      { title: 'الاسم', cell: one => <Code>{one.name}</Code> },
      { title: 'السبب', cell: one => one.reason },
    ]}
    empty={
      <AppEmptyState
        icon={CheckIcon}
        title="لا توجد مخالفات تسمية"
        message="تقرير التسمية الحالي لا يحتوي على عناصر تحتاج تعديل."
      />
    }
  >
    <AppCard tone="accent" padding="p-3">
      <p className="font-bold">المخالفات: {naming.countText}</p>
      {naming.policy && <p className="text-sm">{isolate(naming.policy)}</p>}
    </AppCard>
  </Section>
)

export const AnalyticsSection = ({ snapshots }: { snapshots: readonly Snapshot[] }) => (
  <Section
    title="لقطات التحليلات"
    subtitle={`${counted(snapshots.length, 'مؤشر جاهز', 'مؤشرات جاهزة')} للوحات التحكم`}
    rows={snapshots.slice(0, 80)}
    columns={[
      { title: 'المؤشر', cell: one => one.label, note: one => <Joined parts={[one.group, one.sourceModule]} /> },
      { title: 'القيمة', cell: one => <b className="text-primary-ink">{isolate(one.value)}</b>, onCard: 'corner' },
    ]}
    empty={<AppEmptyState title="لا توجد مؤشرات" message="استخدم زر تحديث المؤشرات لتوليد اللقطات." />}
  />
)

export const TranslationsSection = ({ rows }: { rows: readonly Translation[] }) => (
  <Section
    title="سلامة كتالوج الترجمة"
    subtitle={`${counted(rows.length, 'صف ترجمة', 'صفوف ترجمة')} حسب البحث الحالي`}
    rows={rows.slice(0, 80)}
    columns={[
      {
        title: 'المفتاح',
        cell: row => <Code>{row.key}</Code>,
        note: row => row.value || <span className="text-warning">قيمة الترجمة غير مكتملة</span>,
      },
      {
        title: 'اللغة',
        cell: row => <AppCardStatus label={row.locale} tone={row.value ? 'success' : 'warning'} />,
        onCard: 'corner',
      },
    ]}
    empty={<AppEmptyState title="لا توجد ترجمات" message="غيّر البحث أو افتح صفحة كتالوج الترجمة للإضافة." />}
  />
)
