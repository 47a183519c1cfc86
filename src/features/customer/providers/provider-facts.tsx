import type { ReactNode } from 'react'
import { counted } from '@/core/format/counted'
import type { MarketplaceProviderProfile } from '@/data/providers/provider-profile'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardMetaList, type AppCardMetaProps } from '@/ui/cards/app-card-details'
import { cx } from '@/ui/cx'
import type { Icon } from '@/ui/icon'
import { isolate } from '@/ui/text/isolate'
import InstallationIcon from '~icons/material-symbols/build-outline-rounded'
import CapacityIcon from '~icons/material-symbols/calendar-month-outline-rounded'
import PhoneIcon from '~icons/material-symbols/call-outline-rounded'
import CheckIcon from '~icons/material-symbols/check-circle-outline-rounded'
import EmergencyIcon from '~icons/material-symbols/emergency-outline-rounded'
import InfoIcon from '~icons/material-symbols/info-outline-rounded'
import DeliveryIcon from '~icons/material-symbols/local-shipping-outline-rounded'
import ClockIcon from '~icons/material-symbols/schedule-outline-rounded'
import ShieldIcon from '~icons/material-symbols/shield-outline-rounded'
import BranchIcon from '~icons/material-symbols/store-outline-rounded'
import TimerIcon from '~icons/material-symbols/timer-outline-rounded'

function FactsCard({ icon: Icon, title, children }: { icon: Icon; title: string; children: ReactNode }) {
  return (
    <AppCard label={title} className="grid grid-cols-1 gap-3">
      <h2 className="flex items-center gap-2 text-lg font-bold">
        <Icon aria-hidden className="size-6 text-primary" />
        {title}
      </h2>
      {children}
    </AppCard>
  )
}

export function ProviderOverviewCard({ profile }: { profile: MarketplaceProviderProfile }) {
  const { phone, averagePreparationMinutes: minutes, capacityPerDay } = profile
  const meta: (AppCardMetaProps | false)[] = [
    phone !== '' && { icon: PhoneIcon, text: <bdi>{phone}</bdi> },
    minutes !== null && { icon: TimerIcon, text: `تجهيز تقريبي ${counted(minutes, 'دقيقة', 'دقائق')}` },
    capacityPerDay !== null && { icon: CapacityIcon, text: `سعة يومية ${counted(capacityPerDay, 'حجز', 'حجوزات')}` },
  ]
  const lines = meta.filter(line => line !== false)
  return (
    <FactsCard icon={InfoIcon} title="معلومات المزود">
      <div className="grid grid-cols-[repeat(auto-fit,minmax(min(100%,10.625rem),1fr))] gap-1.5 max-[30rem]:*:last:odd:col-span-full">
        <Capability icon={DeliveryIcon} title="التوصيل" has={profile.supportsDelivery} not="غير معلن" />
        <Capability icon={BranchIcon} title="الاستلام من الفرع" has={profile.supportsPickup} not="حسب العرض" />
        <Capability icon={InstallationIcon} title="التركيب" has={profile.supportsInstallation} not="غير متاح" />
        {profile.organizationType === 'WORKSHOP' && (
          <Capability
            icon={EmergencyIcon}
            title="خدمة طارئة"
            has={profile.supportsEmergencyService}
            yes="متاحة"
            not="غير معلنة"
          />
        )}
      </div>
      {lines.length > 0 && (
        <div className="border-t border-line pt-3">
          <AppCardMetaList lines={lines.map(line => ({ ...line, colour: 'text-primary-ink' }))} />
        </div>
      )}
    </FactsCard>
  )
}

interface CapabilityProps {
  icon: Icon
  title: string
  has: boolean
  yes?: string
  not: string
}

const Capability = ({ icon: Icon, title, has, yes = 'متاح', not }: CapabilityProps) => (
  <div
    className={cx(
      'flex items-center gap-2 rounded-field p-3',
      has ? 'bg-success-soft text-success' : 'bg-warning-soft text-warning',
    )}
  >
    <Icon aria-hidden className="size-6 shrink-0" />
    <div className="min-w-0">
      <div className="text-sm text-ink">{title}</div>
      <div className="font-bold">{has ? yes : not}</div>
    </div>
  </div>
)

function Lines({ icon: Icon, lines }: { icon: Icon; lines: readonly string[] }) {
  return (
    <ul className="grid grid-cols-1 gap-2">
      {lines.map(line => (
        <li key={line} className="flex items-start gap-2">
          <Icon aria-hidden className="mt-0.5 size-5 shrink-0 text-success" />
          <span className="min-w-0">{isolate(line)}</span>
        </li>
      ))}
    </ul>
  )
}

export const BusinessHoursCard = ({ lines }: { lines: readonly string[] }) => (
  <FactsCard icon={ClockIcon} title="ساعات العمل">
    <Lines icon={ClockIcon} lines={lines.slice(0, 7)} />
  </FactsCard>
)

export const TrustPolicyCard = ({ isWorkshop }: { isWorkshop: boolean }) => (
  <FactsCard icon={ShieldIcon} title="الثقة والحماية">
    <Lines
      icon={CheckIcon}
      lines={[
        'احتفظ بالتواصل والدفع داخل برنتوفا لحماية حقوقك.',
        'التقييمات الموثقة مرتبطة بطلبات مكتملة.',
        isWorkshop ? 'تأكيد الموعد والخدمة يتم من داخل التطبيق.' : 'السعر والتوفر النهائيان يظهران قبل تأكيد الطلب.',
      ]}
    />
  </FactsCard>
)
