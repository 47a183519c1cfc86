import type { ReactNode } from 'react'
import { formatDate } from '@/core/time/time'
import { authMethodLabel, revocationReasonLabel, workspaceLabel } from '@/data/session-security/session-labels'
import type {
  SecurityDeviceModel,
  SecuritySessionModel,
  SessionDeviceSummary,
} from '@/data/session-security/session-models'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardStatus, AppIconContainer } from '@/ui/cards/app-card-details'
import { AppFacts } from '@/ui/layout/app-facts'
import AndroidIcon from '~icons/material-symbols/android'
import DesktopIcon from '~icons/material-symbols/desktop-windows-outline-rounded'
import DevicesIcon from '~icons/material-symbols/devices-outline-rounded'
import GlobeIcon from '~icons/material-symbols/language'
import PhoneIcon from '~icons/material-symbols/smartphone-outline'

const platformIcons = {
  ANDROID: AndroidIcon,
  IOS: PhoneIcon,
  WINDOWS: DesktopIcon,
  MACOS: DesktopIcon,
  LINUX: DesktopIcon,
  WEB: GlobeIcon,
}

const writeTime = (time: Date | null) => formatDate(time, 'yyyy/MM/dd – HH:mm')

function DeviceHeading({ device, badges }: { device: SessionDeviceSummary; badges: ReactNode }) {
  const icon = platformIcons[device.platform.toUpperCase() as keyof typeof platformIcons] ?? DevicesIcon
  const details = [device.model, device.osName, device.osVersion].filter(Boolean).join(' • ')
  return (
    <div className="flex items-start gap-3">
      <AppIconContainer icon={icon} />
      <div className="min-w-0 flex-1">
        <h3 className="font-bold">{device.name}</h3>
        {details && (
          <p className="truncate text-sm text-muted">
            <bdi>{details}</bdi>
          </p>
        )}
        <div className="mt-2 flex flex-wrap gap-1.5 empty:hidden">{badges}</div>
      </div>
    </div>
  )
}

interface SessionCardProps {
  session: SecuritySessionModel
  busy: boolean
  onEnd: () => void
}

export function SessionCard({ session, busy, onEnd }: SessionCardProps) {
  const { device, isActive, revocationReason } = session
  return (
    <AppCard label={device.name} className="flex flex-col gap-3">
      <DeviceHeading
        device={device}
        badges={
          <>
            {session.isCurrent && <AppCardStatus tone="success" label="هذا الجهاز" />}
            <AppCardStatus tone={isActive ? 'success' : 'neutral'} label={isActive ? 'نشطة' : 'منتهية'} />
            {session.twoFactorVerifiedAt && <AppCardStatus tone="success" label="2FA" />}
          </>
        }
      />
      <AppFacts
        dense
        facts={[
          ['آخر استخدام', writeTime(session.lastSeenAt)],
          ['الموقع التقريبي', session.approximateLocation],
          ['عنوان IP', session.ipAddress],
          ['طريقة الدخول', authMethodLabel(session.authenticationMethod)],
          ['نسخة التطبيق', device.appVersion || '-'],
          ['مساحة العمل', workspaceLabel(session)],
          ['بدأت', writeTime(session.createdAt)],
          ['تنتهي', writeTime(session.absoluteExpiresAt ?? session.expiresAt)],
        ]}
      />
      {!isActive && revocationReason && (
        <p className="text-sm text-muted">سبب الإنهاء: {revocationReasonLabel(revocationReason)}</p>
      )}
      {isActive && (
        <AppButton
          small
          outlined
          tone="danger"
          className="sm:self-start"
          label={busy ? 'جاري الإنهاء...' : 'إنهاء'}
          onPress={busy ? undefined : onEnd}
        />
      )}
    </AppCard>
  )
}

interface DeviceCardProps {
  device: SecurityDeviceModel
  busy: boolean
  onRemove: () => void
}

export function DeviceCard({ device, busy, onRemove }: DeviceCardProps) {
  const label = device.disabledAt ? 'الجهاز معطّل' : busy ? 'جاري الإزالة...' : 'إزالة الجهاز'
  return (
    <AppCard label={device.name} className="flex flex-col gap-3">
      <DeviceHeading device={device} badges={device.isCurrent && <AppCardStatus tone="success" label="حالي" />} />
      <AppFacts
        dense
        facts={[
          ['جلسات نشطة', device.activeSessionCount],
          ['آخر دخول', writeTime(device.lastLoginAt)],
          ['آخر استخدام', writeTime(device.lastSeenAt)],
          ['الموقع التقريبي', device.approximateLocation],
          ['آخر IP', device.lastIpAddress],
          ['نسخة التطبيق', device.appVersion || '-'],
        ]}
      />
      <AppButton
        tone="ghost"
        label={label}
        onPress={device.disabledAt || busy ? undefined : onRemove}
        className="mt-auto text-danger hover:bg-danger-soft"
      />
    </AppCard>
  )
}
