import { formatDate } from '@/core/time/time'
import type { CustomerIdentityModel } from '@/data/profile/account-models'
import { accountStatusLabel } from '@/data/profile/customer-profile'
import { identityQuery } from '@/data/profile/profile-queries'
import type { Identity } from '@/data/profile/profile-repository'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppTile } from '@/ui/cards/app-tile'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { ask } from '@/ui/dialogs/ask'
import { isolate } from '@/ui/text/isolate'
import PhoneIcon from '~icons/material-symbols/call-outline-rounded'
import DevicesIcon from '~icons/material-symbols/devices-outline-rounded'
import MailIcon from '~icons/material-symbols/mail-outline-rounded'
import { IdentityDialog } from './identity-dialog'
import { PasswordDialog } from './password-dialog'

const day = (time: Date) => formatDate(time, 'yyyy/MM/dd')

export function IdentitySecurityPage() {
  const page = usePageData(identityQuery())
  return (
    <AppScaffold title="الهوية والأمان" onRefresh={page.reload}>
      <PageState of={page} errorTitle="تعذر تحميل بيانات الهوية">
        {identity => (
          <div className="mx-auto grid max-w-3xl grid-cols-1 gap-3">
            <AppCommerceHero
              title="هوية حساب واحدة وآمنة"
              subtitle={`إصدار الهوية ${identity.identityVersion} • ${accountStatusLabel(identity.status)}`}
            >
              {identity.lastLoginAt && (
                <p className="text-sm text-white/80">{isolate(`آخر دخول: ${day(identity.lastLoginAt)}`)}</p>
              )}
            </AppCommerceHero>
            <IdentityCard
              type="PHONE"
              value={identity.phone}
              verified={identity.isPhoneVerified}
              at={identity.phoneVerifiedAt}
            />
            <IdentityCard
              type="EMAIL"
              value={identity.email}
              verified={identity.isEmailVerified}
              at={identity.emailVerifiedAt}
            />
            <SecurityCard identity={identity} />
          </div>
        )}
      </PageState>
    </AppScaffold>
  )
}

interface IdentityCardProps {
  type: Identity['type']
  value: string
  verified: boolean
  at: Date | null
}

function IdentityCard({ type, value, verified, at }: IdentityCardProps) {
  const title = type === 'EMAIL' ? 'البريد الإلكتروني' : 'رقم الجوال'
  return (
    <AppCard label={title} padding="px-4 py-1">
      <AppTile
        icon={type === 'EMAIL' ? MailIcon : PhoneIcon}
        title={title}
        text={
          <>
            <bdi className="break-all">{value || 'غير مضاف'}</bdi>
            <div className={verified ? 'text-success' : 'text-danger'}>
              {verified ? isolate(`موثق${at ? ` في ${day(at)}` : ''}`) : 'غير موثق'}
            </div>
          </>
        }
        trailing={<AppButton small outlined label="إدارة" onPress={() => ask(IdentityDialog, { type, value })} />}
      />
    </AppCard>
  )
}

function SecurityCard({ identity }: { identity: CustomerIdentityModel }) {
  const note = identity.passwordEnabled
    ? 'كلمة المرور مفعلة. تغييرها ينهي جميع الجلسات لحماية الحساب.'
    : 'كلمة المرور اختيارية، فأنت تدخل برقم جوالك ورمز يصلك.'
  return (
    <AppPanel stack title="كلمة المرور والجلسات" subtitle={note}>
      <div className="flex flex-wrap gap-2 max-sm:*:grow">
        <AppButton
          label={identity.passwordEnabled ? 'تغيير كلمة المرور' : 'إنشاء كلمة مرور'}
          onPress={() => ask(PasswordDialog, { identity })}
        />
        <AppButton outlined icon={DevicesIcon} label="إدارة الأجهزة والجلسات" href="/security/sessions" />
      </div>
    </AppPanel>
  )
}
