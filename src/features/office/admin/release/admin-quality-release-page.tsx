import type { ReactNode } from 'react'
import { lookUp } from '@/core/texts/labels'
import { tr } from '@/core/texts/texts'
import {
  deploymentRunsQuery,
  qualityReadinessQuery,
  qualityRunsQuery,
  releaseChecklistQuery,
} from '@/data/admin/release/admin-release-queries'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { useSources } from '@/shell/page/use-sources'
import { AppCardStatus, type AppCardStatusTone, AppIconContainer } from '@/ui/cards/app-card-details'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppTile } from '@/ui/cards/app-tile'
import { DashboardMetricCard, EnterpriseResponsiveGrid } from '@/ui/dashboard/metrics'
import { AppCardSkeletonList } from '@/ui/feedback/skeletons'
import type { Icon } from '@/ui/icon'
import { Code } from '@/ui/text/code'
import { Joined } from '@/ui/text/joined'
import BlockIcon from '~icons/material-symbols/block-outline'
import PassedIcon from '~icons/material-symbols/check-circle-outline-rounded'
import FailedIcon from '~icons/material-symbols/error-outline-rounded'
import RunIcon from '~icons/material-symbols/fact-check-outline-rounded'
import WaivedIcon from '~icons/material-symbols/info-outline-rounded'
import PendingIcon from '~icons/material-symbols/pending-actions-rounded'
import RocketIcon from '~icons/material-symbols/rocket-launch-outline-rounded'
import VerifiedIcon from '~icons/material-symbols/verified-outline-rounded'

const statuses: Record<string, [label: string, tone: AppCardStatusTone]> = {
  READY: ['جاهز', 'success'],
  BLOCKED: ['غير جاهز', 'error'],
  PASSED: ['ناجح', 'success'],
  SUCCEEDED: ['ناجح', 'success'],
  FAILED: ['فاشل', 'error'],
  WAIVED: ['مستثنى', 'info'],
  PENDING: ['قيد الانتظار', 'warning'],
  RUNNING: ['قيد التنفيذ', 'info'],
  ROLLED_BACK: ['تم التراجع عنه', 'warning'],
}

const statusLabel = (status: string) => statuses[status]?.[0] ?? <Code>{status}</Code>
const statusTone = (status: string) => statuses[status]?.[1] ?? 'neutral'

const checklistIcons: Record<string, Icon> = { PASSED: PassedIcon, FAILED: FailedIcon, WAIVED: WaivedIcon }
const latest = 10

/** A text of the catalogue with the line under it. */
const titled = (key: string) => ({ title: tr(key), subtitle: tr(`${key}.subtitle`) })
const labelled = (key: string) => ({ label: tr(key), note: tr(`${key}.subtitle`) })

export function AdminQualityReleasePage() {
  const page = useSources(
    {
      readiness: qualityReadinessQuery(),
      runs: qualityRunsQuery(),
      checklist: releaseChecklistQuery(),
      deployments: deploymentRunsQuery(),
    },
    { needs: ['readiness', 'runs', 'checklist', 'deployments'] },
  )
  return (
    <AppScaffold title={tr('admin.quality_release')} onRefresh={page.reload}>
      <PageState of={page} loading={<AppCardSkeletonList count={5} />}>
        {({ readiness, runs, checklist, deployments }) => (
          <div className="@container grid grid-cols-1 gap-3">
            <p className="text-sm text-muted">{tr('admin.quality_release.subtitle')}</p>
            <EnterpriseResponsiveGrid>
              <DashboardMetricCard
                {...labelled('admin.release_status')}
                value={statusLabel(readiness.status)}
                icon={VerifiedIcon}
                tone={statusTone(readiness.status)}
              />
              <DashboardMetricCard
                {...labelled('admin.release_blockers')}
                value={readiness.blockers}
                icon={BlockIcon}
                tone={readiness.blockers === '0' ? 'success' : 'error'}
              />
              <DashboardMetricCard {...labelled('admin.qa_runs')} value={runs.length} icon={RunIcon} />
              <DashboardMetricCard {...labelled('admin.deployments')} value={deployments.length} icon={RocketIcon} />
            </EnterpriseResponsiveGrid>
            <div className="grid grid-cols-1 items-start gap-3 @3xl:grid-cols-2">
              <Rows name="admin.release_checklist">
                {checklist.map(item => (
                  <Row
                    key={item.itemKey || item.title}
                    icon={lookUp(checklistIcons, item.status) ?? PendingIcon}
                    title={item.title}
                    notes={[item.moduleCode, item.description]}
                    status={item.status}
                  />
                ))}
              </Rows>
              <Rows name="admin.latest_qa_runs">
                {runs.slice(0, latest).map(run => (
                  <Row
                    key={run.runKey || run.title}
                    icon={RunIcon}
                    title={run.title}
                    notes={[run.environment, run.scope]}
                    status={run.status}
                  />
                ))}
              </Rows>
              <Rows name="admin.deployments">
                {deployments.slice(0, latest).map(({ deploymentKey, version, environment, status }) => (
                  <Row
                    key={deploymentKey || version}
                    icon={RocketIcon}
                    title={`${version} • ${environment}`}
                    notes={[deploymentKey]}
                    status={status}
                  />
                ))}
              </Rows>
              {readiness.missingTables.length > 0 && (
                <Rows name="admin.missing_tables">
                  {readiness.missingTables.map(table => (
                    <p key={table} className="py-3">
                      <Code>{table}</Code>
                    </p>
                  ))}
                </Rows>
              )}
            </div>
          </div>
        )}
      </PageState>
    </AppScaffold>
  )
}

function Rows({ name, children }: { name: string; children: ReactNode[] }) {
  return (
    <AppPanel {...titled(name)}>
      {children.length ? (
        <div className="divide-y divide-line">{children}</div>
      ) : (
        <p className="py-3 text-muted">{tr('common.empty')}</p>
      )}
    </AppPanel>
  )
}

function Row({ icon, title, notes, status }: { icon: Icon; title: string; notes: string[]; status: string }) {
  const tone = statusTone(status)
  return (
    <AppTile
      leading={<AppIconContainer icon={icon} tone={tone} size="size-9" />}
      title={title}
      text={<Joined parts={notes} />}
      trailing={status && <AppCardStatus label={statusLabel(status)} tone={tone} />}
    />
  )
}
