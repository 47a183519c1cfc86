import { go } from '@/core/routes/go'
import { authController } from '@/data/auth/auth-controller'
import {
  activeDevices,
  activeSessions,
  type SecurityDeviceModel,
  type SecuritySessionModel,
  type SessionSecurityOverview,
} from '@/data/session-security/session-models'
import { sessionSecurityQuery } from '@/data/session-security/session-security-queries'
import { sessionSecurityRepository } from '@/data/session-security/session-security-repository'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { ToldTransfer } from '@/shell/frame/sign-out'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { useAction } from '@/shell/saving/use-action'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppHeroFigures } from '@/ui/commerce/app-hero-figures'
import { confirm } from '@/ui/dialogs/confirm'
import { AppNotice } from '@/ui/feedback/app-notice'
import { showSnack } from '@/ui/feedback/snack'
import { SectionTitle } from '@/ui/layout/section-title'
import ShieldIcon from '~icons/material-symbols/shield-outline-rounded'
import { DeviceCard, SessionCard } from './session-cards'

export function SessionSecurityPage() {
  const overview = usePageData(sessionSecurityQuery())
  const change = useSessionChange()

  const endSession = async (session: SecuritySessionModel) => {
    const { id, isCurrent } = session
    const sure = isCurrent
      ? { title: 'إنهاء الجلسة الحالية؟', message: 'سيتم تسجيل خروجك من هذا الجهاز فورًا.' }
      : { title: 'إنهاء هذه الجلسة؟', message: `${placeOf(session)}\nلن يتمكن هذا الجهاز من استخدام الجلسة مرة أخرى.` }
    if (!(await confirm({ ...sure, dependents: isCurrent && <ToldTransfer />, danger: true }))) return
    change.run(`session:${id}`, () => sessionSecurityRepository.revokeSession(id), isCurrent, 'تم إنهاء الجلسة')
  }

  const removeDevice = async ({ id, isCurrent, name }: SecurityDeviceModel) => {
    const message = isCurrent
      ? 'سيتم تعطيل هذا الجهاز وإنهاء جلستك الحالية.'
      : `${name}\nسيتم تعطيل الجهاز وإنهاء كل جلساته النشطة.`
    const dependents = isCurrent && <ToldTransfer />
    if (!(await confirm({ title: 'إزالة الجهاز؟', message, dependents, danger: true }))) return
    change.run(`device:${id}`, () => sessionSecurityRepository.removeDevice(id), isCurrent, 'تمت إزالة الجهاز')
  }

  const endAll = async (keepCurrent: boolean) => {
    const others = overview.data?.sessions.filter(one => one.isActive && !one.isCurrent).map(placeOf) ?? []
    const dependents = (
      <>
        {others.length > 0 && (
          <AppNotice tone="warning">{`سيخرج من حسابك: ${[...new Set(others)].join('، ')}.`}</AppNotice>
        )}
        {!keepCurrent && <ToldTransfer />}
      </>
    )
    const sure = keepCurrent
      ? {
          title: 'إنهاء كل الجلسات الأخرى؟',
          message: 'ستبقى جلستك الحالية فقط، وسيتم تسجيل الخروج من جميع الأجهزة الأخرى.',
        }
      : {
          title: 'إنهاء جميع الجلسات؟',
          message: 'سيتم تسجيل الخروج من هذا الجهاز ومن جميع الأجهزة الأخرى.',
          danger: true,
        }
    if (!(await confirm({ ...sure, dependents }))) return
    const work = () => sessionSecurityRepository.revokeAll({ keepCurrent })
    change.run(keepCurrent ? 'others' : 'all', work, !keepCurrent, 'تم تحديث الجلسات بنجاح')
  }

  return (
    <AppScaffold title="الأجهزة والجلسات" bottomNavigation={false} onRefresh={overview.reload}>
      <PageState of={overview} errorTitle="تعذر تحميل الأجهزة والجلسات">
        {({ sessions, devices }) => (
          <div className="grid gap-4">
            <Summary overview={{ sessions, devices }} />
            <div className="flex flex-wrap gap-2 max-sm:*:grow">
              <AppButton
                small
                outlined
                label="إنهاء الجلسات الأخرى"
                busy={change.busyWith('others')}
                onPress={change.busy ? undefined : () => endAll(true)}
                tone="danger"
              />
              <AppButton
                small
                outlined
                label="إنهاء جميع الجلسات"
                busy={change.busyWith('all')}
                onPress={change.busy ? undefined : () => endAll(false)}
                tone="danger"
              />
            </div>

            <SectionTitle title="الجلسات" />
            {sessions.length === 0 && <AppCard>لا توجد جلسات مسجلة.</AppCard>}
            <div className="grid gap-4 md:grid-cols-2">
              {sessions.map(session => (
                <SessionCard
                  key={session.id}
                  session={session}
                  busy={change.busyWith(`session:${session.id}`)}
                  onEnd={() => endSession(session)}
                />
              ))}
            </div>

            <SectionTitle title="الأجهزة المعروفة" />
            {devices.length === 0 && <AppCard>لم يتم تسجيل أجهزة لهذا الحساب.</AppCard>}
            <div className="grid gap-4 md:grid-cols-2">
              {devices.map(device => (
                <DeviceCard
                  key={device.id}
                  device={device}
                  busy={change.busyWith(`device:${device.id}`)}
                  onRemove={() => removeDevice(device)}
                />
              ))}
            </div>
          </div>
        )}
      </PageState>
    </AppScaffold>
  )
}

/** The device, and the store or workshop for which somebody works on it. */
const placeOf = ({ device, workspaceName }: SecuritySessionModel) =>
  workspaceName ? `${device.name} (${workspaceName})` : device.name

/** Ends sessions, and leaves for the sign-in when the one that was ended is this device's own. */
function useSessionChange() {
  return useAction(async (_what: string, work: () => Promise<boolean>, endsOwnSession: boolean, done: string) => {
    const ended = await work()
    if (!ended && !endsOwnSession) return showSnack(done, { tone: 'success' })
    await authController.clearAuthSession()
    go('/login', { replace: true })
  })
}

function Summary({ overview }: { overview: SessionSecurityOverview }) {
  const figures: [number, string][] = [
    [activeSessions(overview), 'جلسة نشطة'],
    [activeDevices(overview), 'جهاز معروف'],
    [overview.sessions.length, 'إجمالي السجل'],
  ]
  return (
    <AppCommerceHero
      icon={ShieldIcon}
      title="حماية حسابك"
      subtitle="راجع الأجهزة بانتظام، وأنهِ أي جلسة لا تعرفها. الموقع المعروض تقريبي فقط."
    >
      <AppHeroFigures figures={figures} />
    </AppCommerceHero>
  )
}
