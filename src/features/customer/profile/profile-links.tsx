import type { ComponentProps } from 'react'
import { counted } from '@/core/format/counted'
import type { CustomerProfileModel } from '@/data/profile/customer-profile'
import { askSignOut } from '@/shell/frame/sign-out'
import { copyAndSay } from '@/ui/buttons/app-copy-button'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppTile } from '@/ui/cards/app-tile'
import { cx } from '@/ui/cx'
import WalletIcon from '~icons/material-symbols/account-balance-wallet-outline-rounded'
import ReturnIcon from '~icons/material-symbols/assignment-return-outline-rounded'
import CopyIcon from '~icons/material-symbols/content-copy-outline-rounded'
import DeleteIcon from '~icons/material-symbols/delete-outline-rounded'
import CarIcon from '~icons/material-symbols/directions-car-outline-rounded'
import HeartIcon from '~icons/material-symbols/favorite-outline-rounded'
import PlaceIcon from '~icons/material-symbols/location-on-outline-rounded'
import LogoutIcon from '~icons/material-symbols/logout-rounded'
import PrivacyIcon from '~icons/material-symbols/privacy-tip-outline-rounded'
import SecurityIcon from '~icons/material-symbols/security-rounded'
import SettingsIcon from '~icons/material-symbols/settings-outline-rounded'
import SupportIcon from '~icons/material-symbols/support-agent-rounded'

/** A row that names what a press on it does. */
function InfoTile({ action, ...tile }: ComponentProps<typeof AppTile> & { action: string }) {
  const colour = !tile.href && !tile.onPress ? 'text-muted' : !tile.danger && 'text-primary-ink'
  return <AppTile {...tile} trailing={<span className={cx('text-sm font-bold', colour)}>{action}</span>} />
}

export function Readiness({ profile: { location, vehicles } }: { profile: CustomerProfileModel }) {
  const vehicle = vehicles.find(one => one.isDefault) ?? vehicles[0]
  const cars = vehicle ? `${counted(vehicles.length, 'مركبة', 'مركبات')} • ${vehicle.label}` : 'لم يتم إضافة مركبة'
  return (
    <AppPanel title="جاهزية حسابك" subtitle="اكتمال هذه العناصر يجعل الشراء والتوصيل أسرع.">
      <div className="divide-y divide-line">
        <InfoTile
          icon={PlaceIcon}
          title="الموقع الحالي"
          text={location.label}
          action="تحديث"
          href="/location-selection"
        />
        <InfoTile icon={CarIcon} title="المركبات" text={cars} action="إدارة" href="/customer/vehicles" />
      </div>
    </AppPanel>
  )
}

const services = [
  [HeartIcon, 'المفضلة', 'القطع والمزودون الذين حفظتهم للرجوع إليهم', '/marketplace/favorites'],
  [WalletIcon, 'المحفظة والمكافآت', 'الرصيد والنقاط والإحالات وسجل العمليات', '/customer/rewards'],
  [ReturnIcon, 'ما بعد البيع', 'الإرجاعات والاستردادات والنزاعات', '/customer/after-sales'],
  [SupportIcon, 'المساعدة والدعم', 'الأسئلة الشائعة والتذاكر والشكاوى', '/customer/support'],
] as const

export function Services() {
  return (
    <AppPanel title="خدماتي" subtitle="أهم ما تحتاجه في حسابك.">
      <div className="divide-y divide-line">
        {services.map(([icon, title, text, href]) => (
          <InfoTile key={href} icon={icon} title={title} text={text} action="فتح" href={href} />
        ))}
      </div>
    </AppPanel>
  )
}

const accountPages = [
  [
    SecurityIcon,
    'الهوية والأمان',
    'توثيق الهاتف والبريد، تغيير بيانات الدخول وكلمة المرور',
    'إدارة',
    '/customer/identity-security',
  ],
  [SettingsIcon, 'إعدادات العميل', 'اللغة، المظهر، الإشعارات، الخصوصية، والجلسات', 'فتح', '/customer/settings'],
  [PlaceIcon, 'عناوين التوصيل', 'إضافة، تعديل، حذف، وتحديد العنوان الافتراضي', 'إدارة', '/customer/addresses'],
  [
    PrivacyIcon,
    'سياسة الخصوصية',
    'عرض النسخة الحالية، تاريخ النفاذ، والاحتفاظ بالبيانات',
    'عرض',
    '/customer/privacy-policy',
  ],
] as const

export function AccountActions({ profile: { id, deletionRequestedAt } }: { profile: CustomerProfileModel }) {
  const deletion = deletionRequestedAt
    ? { text: 'تم إرسال طلب الحذف وجدولته بعد فترة السماح', action: 'قيد التنفيذ' }
    : ({
        text: 'يمكنك التراجع خلال فترة السماح',
        action: 'إدارة',
        href: '/customer/account-deletion',
      } as const)
  return (
    <AppPanel title="الأمان والحساب" subtitle="إجراءات مهمة لإدارة الجلسة والحساب.">
      <div className="divide-y divide-line">
        <InfoTile
          icon={CopyIcon}
          title="معرّف الحساب"
          text={id || 'غير متاح'}
          action="نسخ"
          onPress={id ? () => copyAndSay(id, 'تم نسخ معرّف الحساب') : undefined}
        />
        {accountPages.map(([icon, title, text, action, href]) => (
          <InfoTile key={href} icon={icon} title={title} text={text} action={action} href={href} />
        ))}
        <InfoTile
          icon={LogoutIcon}
          title="تسجيل الخروج"
          text="الخروج من حسابك على هذا الجهاز"
          action="خروج"
          onPress={() => askSignOut()}
        />
        <InfoTile danger icon={DeleteIcon} title="حذف الحساب" {...deletion} />
      </div>
    </AppPanel>
  )
}
