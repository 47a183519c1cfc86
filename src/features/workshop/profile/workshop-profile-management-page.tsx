import { useLayoutEffect } from 'react'
import { MerchantOrganizationModel } from '@/data/organizations/models/organization'
import { organizationQuery } from '@/data/organizations/organizations-queries'
import { serviceModes } from '@/data/organizations/service-modes'
import { type ProfileValues, profileValues, workshopProfileRepository } from '@/data/workshop/profile-repository'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { SaveForm, useSave } from '@/shell/saving/use-save'
import { AppButton } from '@/ui/buttons/app-button'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppTextField } from '@/ui/fields/app-text-field'
import { allOf, minLength, number, optional, required } from '@/ui/fields/checks'
import { AppSwitchRow } from '@/ui/fields/toggles'
import { type Fields, useFields } from '@/ui/fields/use-fields'
import SaveIcon from '~icons/material-symbols/save-outline-rounded'
import { emailAddress, keepsText, phoneLength, webLink } from '../contact-checks'
import { noWorkshopText, useOwnsWorkshop, useWorkshopId } from '../own-workshop'
import { WorkshopPermissionGate } from '../workshop-permission-gate'

const noWorkshop = MerchantOrganizationModel.fromMap({})

export function WorkshopProfileManagementPage() {
  const workshopId = useWorkshopId()
  const workshop = usePageData({ ...organizationQuery(workshopId), enabled: workshopId !== '' })
  const mayEdit = useOwnsWorkshop()
  const form = useFields(profileValues(workshop.data ?? noWorkshop), {
    displayName: minLength(2, 'اسم الورشة مطلوب'),
    legalName: keepsText(workshop.data?.legalName, 'أدخل الاسم القانوني'),
    primaryPhone: allOf(required('أدخل رقم التواصل'), phoneLength('رقم التواصل يجب أن يكون بين 9 و20 خانة')),
    email: emailAddress,
    websiteUrl: webLink('رابط الموقع الإلكتروني يجب أن يبدأ بـ http أو https'),
    logoUrl: webLink('رابط الشعار يجب أن يبدأ بـ http أو https'),
    capacityPerDay: optional(
      number({ min: 0, max: 500, whole: true, message: 'الطاقة اليومية يجب أن تكون بين 0 و500' }),
    ),
    defaultDiagnosisFee: optional(number({ min: 0, message: 'رسوم التشخيص غير صحيحة' })),
  })
  async function send(values: ProfileValues, changes: Partial<ProfileValues>) {
    const changed = Object.keys(changes) as (keyof ProfileValues)[]
    if (workshop.data) await workshopProfileRepository.save(workshop.data, values, changed)
  }
  const save = useSave(form, send, {
    done: 'تم حفظ بيانات الورشة',
    lookIn: 'ملف الورشة',
  })

  // biome-ignore lint/correctness/useExhaustiveDependencies: only a new answer of the server refills the form
  useLayoutEffect(() => workshop.data && form.refill(profileValues(workshop.data)), [workshop.data])

  return (
    <DashboardShell
      title="ملف الورشة"
      subtitle="إدارة بيانات الورشة التشغيلية. تعديل هوية الورشة مقصور على المالك."
      onRefresh={workshop.reload}
      footer={
        mayEdit && workshop.data ? (
          <WorkshopPermissionGate capability="profile">
            <AppButton
              wide
              icon={SaveIcon}
              label="حفظ"
              className="sm:max-w-xs"
              busy={save.busy}
              onPress={save.submit}
            />
          </WorkshopPermissionGate>
        ) : undefined
      }
    >
      {workshopId ? (
        <PageState of={workshop}>
          {() => (
            <SaveForm of={save}>
              <ProfileFields form={form} mayEdit={mayEdit} />
            </SaveForm>
          )}
        </PageState>
      ) : (
        <AppEmptyState title={noWorkshopText} />
      )}
    </DashboardShell>
  )
}

interface ProfileFieldsProps {
  form: Fields<ProfileValues>
  mayEdit: boolean
}

function ProfileFields({ form, mayEdit }: ProfileFieldsProps) {
  return (
    <div className="grid max-w-5xl grid-cols-1 gap-4">
      {!mayEdit && (
        <AppNotice>يمكنك مشاهدة هذه البيانات، لكن تعديل ملف الورشة الأساسي متاح لمالك الورشة فقط.</AppNotice>
      )}
      <fieldset disabled={!mayEdit} className="grid min-w-0 grid-cols-1 items-start gap-4 md:grid-cols-2">
        <AppPanel stack title="هوية الورشة">
          <AppTextField label="اسم الورشة" {...form.field('displayName')} />
          <AppTextField label="الاسم القانوني" {...form.field('legalName')} />
          <AppTextField label="رقم التواصل" keyboard="phone" {...form.field('primaryPhone')} />
          <AppTextField label="البريد الإلكتروني" keyboard="email" {...form.field('email')} />
          <AppTextField label="وصف الورشة" lines={3} {...form.field('description')} />
          <AppTextField label="الموقع الإلكتروني" {...form.field('websiteUrl')} />
          <AppTextField label="رابط شعار الورشة" {...form.field('logoUrl')} />
        </AppPanel>
        <AppPanel stack title="التشغيل">
          <AppDropdown
            label="نمط تقديم الخدمة"
            choices={serviceModes}
            heldLabel="داخل الورشة"
            {...form.choice('serviceModeCode')}
          />
          <AppTextField label="الطاقة اليومية" keyboard="number" {...form.field('capacityPerDay')} />
          <AppTextField label="رسوم التشخيص الافتراضية" keyboard="decimal" {...form.field('defaultDiagnosisFee')} />
          <div>
            <AppSwitchRow label="استقبال طلبات التشخيص" {...form.toggle('acceptsDiagnosis')} />
            <AppSwitchRow label="تقديم خدمات التركيب" {...form.toggle('acceptsInstallation')} />
            <AppSwitchRow label="دعم الحالات الطارئة" {...form.toggle('supportsEmergencyService')} />
          </div>
        </AppPanel>
      </fieldset>
    </div>
  )
}
