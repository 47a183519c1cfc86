import { toCode } from '@/core/read/read'
import { useAuth } from '@/data/auth/auth-controller'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { AppCard } from '@/ui/cards/app-card'
import { AppEmptyState } from '@/ui/feedback/states'
import RejectedIcon from '~icons/material-symbols/cancel-rounded'
import WaitingIcon from '~icons/material-symbols/hourglass-top-rounded'
import VerifiedIcon from '~icons/material-symbols/verified-rounded'

const waiting = { icon: WaitingIcon, title: 'حسابك كتاجر قيد المراجعة من الإدارة' }
const decided: Record<string, typeof waiting> = {
  APPROVED: { icon: VerifiedIcon, title: 'المتجر موثق ومعتمد' },
  REJECTED: { icon: RejectedIcon, title: 'تم رفض طلب التاجر، يرجى التواصل مع الإدارة' },
  SUSPENDED: { icon: RejectedIcon, title: 'تم تعليق الحساب مؤقتًا من الإدارة' },
}

/** Not behind the plan: it is mostly read by those who have none yet. */
export function MerchantStatusPage() {
  const status = useAuth(state => toCode(state.organizationStatus('MERCHANT')))
  return (
    <AppScaffold title="حالة حساب التاجر">
      <p className="mb-3 text-sm text-muted">متابعة حالة اعتماد متجرك</p>
      <AppCard>
        <AppEmptyState
          {...(decided[status] ?? waiting)}
          actionLabel={status === 'APPROVED' ? undefined : 'الانتقال إلى حالة الاعتماد'}
          actionHref="/provider-onboarding/status"
        />
      </AppCard>
    </AppScaffold>
  )
}
