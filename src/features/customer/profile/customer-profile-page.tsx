import { useEffect, useState } from 'react'
import { imageSource } from '@/core/images/image-source'
import { formatDate } from '@/core/time/time'
import { authController } from '@/data/auth/auth-controller'
import { visitDraft } from '@/data/auth/personal-draft'
import type { CustomerProfileModel } from '@/data/profile/customer-profile'
import { customerProfileQuery } from '@/data/profile/profile-queries'
import { type ProfileTexts, profileRepository } from '@/data/profile/profile-repository'
import { appLocaleController } from '@/data/translations/locale-controller'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { BrintovaSmartImage } from '@/shell/images/brintova-smart-image'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { SaveForm, useSave } from '@/shell/saving/use-save'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppTextField } from '@/ui/fields/app-text-field'
import { minLength, optional } from '@/ui/fields/checks'
import { useFields } from '@/ui/fields/use-fields'
import { isolate } from '@/ui/text/isolate'
import SecurityIcon from '~icons/material-symbols/security-rounded'
import VerifiedIcon from '~icons/material-symbols/verified-rounded'
import WarningIcon from '~icons/material-symbols/warning-outline-rounded'
import { AccountActions, Readiness, Services } from './profile-links'

type WithProfile = { profile: CustomerProfileModel }

const draft = visitDraft<{ displayName: string; avatarUrl: string }>('brintova.profile')

export function CustomerProfilePage() {
  const page = usePageData(customerProfileQuery())
  const [pulls, setPulls] = useState(0)
  async function refresh() {
    await page.reload()
    draft.keep({})
    setPulls(count => count + 1)
  }
  return (
    <AppScaffold title="الملف الشخصي" onRefresh={refresh}>
      <PageState of={page} errorTitle="تعذر تحميل الملف الشخصي">
        {profile => (
          <div className="@container grid grid-cols-1 gap-3">
            <ProfileHeader profile={profile} />
            {profile.deletionRequestedAt && <DeletionNotice profile={profile} />}
            <div className="grid grid-cols-1 items-start gap-3 @3xl:grid-cols-2">
              <div className="grid grid-cols-1 gap-3">
                <AccountForm key={pulls} profile={profile} />
                <Readiness profile={profile} />
              </div>
              <div className="grid grid-cols-1 gap-3">
                <Services />
                <AccountActions profile={profile} />
              </div>
            </div>
          </div>
        )}
      </PageState>
    </AppScaffold>
  )
}

function ProfileHeader({ profile }: WithProfile) {
  const initial = <span className="grid size-full place-items-center text-2xl font-bold">{profile.displayInitial}</span>
  return (
    <AppCard tone="dark" className="flex items-center gap-3">
      <div className="size-15 shrink-0 overflow-hidden rounded-full bg-white/15">
        {profile.avatarUrl ? (
          <BrintovaSmartImage eager source={profile.avatarUrl} errorView={initial} className="size-full" />
        ) : (
          initial
        )}
      </div>
      <div className="min-w-0 text-sm">
        <h2 className="truncate text-lg font-bold">{profile.displayName || 'عميل برنتوفا'}</h2>
        <p>{`${profile.accountStatusLabel} • ${profile.isPhoneVerified ? 'الجوال موثق' : 'الجوال غير موثق'}`}</p>
        <p>{isolate(profile.phone || profile.email)}</p>
      </div>
    </AppCard>
  )
}

function DeletionNotice({ profile: { deletionScheduledFor, deletionReason } }: WithProfile) {
  const when = deletionScheduledFor ? ` ومجدول في ${formatDate(deletionScheduledFor, 'yyyy-MM-dd')}` : ''
  return (
    <AppNotice tone="danger" actionLabel="إدارة" actionHref="/customer/account-deletion">
      {`لديك طلب حذف حساب قيد التنفيذ${when}. ${deletionReason && `السبب: ${deletionReason}`}`}
    </AppNotice>
  )
}

function AccountForm({ profile }: WithProfile) {
  const { displayName, avatarUrl } = profile
  const form = useFields<ProfileTexts>(
    { displayName, avatarUrl },
    {
      displayName: minLength(3, 'اكتب اسمًا لا يقل عن 3 أحرف'),
      avatarUrl: optional(text => !imageSource(text) && 'أدخل رابطًا كاملًا يبدأ بـ https://'),
    },
    { draft },
  )
  // biome-ignore lint/correctness/useExhaustiveDependencies: only news from the server refills the form
  useEffect(() => form.refill({ displayName, avatarUrl }), [displayName, avatarUrl])
  const save = useSave(
    form,
    async (_, changes) => {
      await profileRepository.updateCustomerProfile(changes)
      await appLocaleController.setLocale()
      // The menu shows the session's name.
      await authController.refreshCurrentUser()
    },
    { done: 'تم حفظ الملف الشخصي بنجاح', lookIn: 'ملفك الشخصي' },
  )
  const verified = <VerifiedIcon role="img" aria-label="موثق" className="m-2.5 size-6 text-success" />
  const unverified = <WarningIcon role="img" aria-label="غير موثق" className="m-2.5 size-6 text-warning" />
  return (
    <AppPanel stack title="بيانات الحساب" subtitle="هذه البيانات تظهر في الطلبات والمحادثات والدعم.">
      <SaveForm of={save}>
        <AppTextField label="الاسم الكامل" {...form.field('displayName')} />
        <AppTextField
          label="رقم الجوال"
          keyboard="phone"
          value={profile.phone}
          trailing={profile.isPhoneVerified && verified}
        />
        <AppTextField
          label="البريد الإلكتروني"
          keyboard="email"
          value={profile.email}
          trailing={profile.isEmailVerified ? verified : unverified}
        />
        <div className="-my-2 flex justify-end">
          <AppButton
            small
            tone="ghost"
            icon={SecurityIcon}
            label="توثيق أو تغيير بيانات الدخول"
            href="/customer/identity-security"
          />
        </div>
        <AppTextField label="رابط الصورة الشخصية" hint="https://..." keyboard="url" {...form.field('avatarUrl')} />
      </SaveForm>
      <AppButton label="حفظ التعديلات" busy={save.busy} onPress={save.submit} className="sm:justify-self-end" />
    </AppPanel>
  )
}
