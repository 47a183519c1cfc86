import { UserFacingError } from '@/core/http/api-exception'
import { merchantVerificationQuery } from '@/data/merchant/verification/verification-repository'
import { friendlyError, showSubmitPanel } from '@/data/merchant/verification/verification-rules'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppNotice } from '@/ui/feedback/app-notice'
import { DocumentsPanel, SubmitPanel } from './verification-forms'
import { HistoryPanel, OverviewCard, ReadinessChecklist } from './verification-panels'

/** Not behind the plan: a store needs this page before it has one. */
export function MerchantVerificationPage() {
  const verification = usePageData(merchantVerificationQuery())
  const { error, reload, reloading } = verification
  return (
    <AppScaffold title="التوثيق والاعتماد" onRefresh={reload}>
      <div className="grid grid-cols-1 gap-4">
        <p className="text-sm text-muted">رفع مستندات المتجر ومتابعة حالة اعتماد الإدارة</p>
        <PageState
          of={{ ...verification, error: error && new Error(friendlyError(UserFacingError.message(error), error)) }}
          errorTitle="تعذر تحميل حالة التوثيق"
        >
          {bundle => (
            <>
              <OverviewCard bundle={bundle} />
              {bundle.request && !bundle.hasDetails && (
                <AppNotice tone="warning" actionLabel="إعادة المحاولة" onAction={reload} busy={reloading}>
                  تعذر تحميل مستندات الطلب وسجل مراجعته.
                </AppNotice>
              )}
              <ReadinessChecklist bundle={bundle} />
              {showSubmitPanel(bundle) && <SubmitPanel bundle={bundle} />}
              {bundle.request && bundle.hasDetails && (
                <div className="grid grid-cols-[repeat(auto-fit,minmax(min(100%,22rem),1fr))] items-start gap-4">
                  <DocumentsPanel bundle={bundle} request={bundle.request} />
                  <HistoryPanel request={bundle.request} />
                </div>
              )}
            </>
          )}
        </PageState>
      </div>
    </AppScaffold>
  )
}
