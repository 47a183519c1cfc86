import { nothingLeft } from '@/core/http/body'
import { normalizeDigits } from '@/core/phone/yemen-phone'
import { labelIn } from '@/core/texts/labels'
import { referralStatuses } from '@/data/rewards/reward-labels'
import { referralDashboardQuery } from '@/data/rewards/rewards-queries'
import { walletLoyaltyRepository } from '@/data/rewards/wallet-loyalty-repository'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { useSave } from '@/shell/saving/use-save'
import { AppCopyButton } from '@/ui/buttons/app-copy-button'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppTile } from '@/ui/cards/app-tile'
import { AppCardSkeletonList } from '@/ui/feedback/skeletons'
import { AppTextField } from '@/ui/fields/app-text-field'
import { required } from '@/ui/fields/checks'
import { useFields } from '@/ui/fields/use-fields'
import { OneFieldForm } from './one-field-form'

export function ReferralDashboardContent() {
  const dashboard = usePageData(referralDashboardQuery())
  const form = useFields({ code: '' }, { code: required() })
  const save = useSave(
    form,
    ({ code, ...rest }) =>
      walletLoyaltyRepository.applyReferralCode({ ...nothingLeft(rest), code: normalizeDigits(code) }),
    {
      done: 'تم ربط كود الإحالة',
    },
  )
  return (
    <PageState of={dashboard} errorTitle="تعذر تحميل الإحالات" loading={<AppCardSkeletonList count={1} />}>
      {({ code, relationships }) => (
        <AppPanel
          stack
          title={`كودك: ${code || '-'}`}
          subtitle="شارك الكود مع أصدقائك. المكافأة تضاف بعد أول نشاط مؤهل."
          trailing={code && <AppCopyButton text={code} />}
        >
          <OneFieldForm outlined of={save} label="تطبيق كود الإحالة" busyLabel="جاري التنفيذ...">
            <AppTextField label="لديك كود إحالة؟" keyboard="reference" {...form.field('code')} />
          </OneFieldForm>
          <div>
            <h3 className="font-bold">الإحالات الخاصة بك</h3>
            <div className="divide-y divide-line">{relationships.map(referralRow)}</div>
            {!relationships.length && <p className="text-muted">لا توجد إحالات بعد.</p>}
          </div>
        </AppPanel>
      )}
    </PageState>
  )
}

const referralRow = ({ status, rewards }: { status: string; rewards: number }, key: number) => (
  <AppTile key={key} title={`الحالة: ${labelIn(referralStatuses, status || '-')}`} text={`المكافآت: ${rewards}`} />
)
