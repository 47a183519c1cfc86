import { useLayoutEffect } from 'react'
import { parseTypedNumber } from '@/core/format/number'
import { present } from '@/core/http/body'
import { normalizeDigits } from '@/core/phone/yemen-phone'
import { MerchantOrganizationModel } from '@/data/organizations/models/organization'
import { organizationQuery } from '@/data/organizations/organizations-queries'
import { organizationManagementRepository as repository } from '@/data/organizations/organizations-repository'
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

const serviceModes = [
  { value: 'IN_WORKSHOP', label: 'داخل الورشة' },
  { value: 'MOBILE', label: 'خدمة متنقلة' },
  { value: 'BOTH', label: 'داخل الورشة ومتنقلة' },
]

const valuesOf = ({ workshopProfile: profile, ...workshop }: MerchantOrganizationModel) => ({
  displayName: workshop.displayName,
  legalName: workshop.legalName ?? '',
  phone: workshop.primaryPhone ?? '',
  email: workshop.contactEmail ?? '',
  description: workshop.description,
  websiteUrl: workshop.websiteUrl ?? '',
  logoUrl: workshop.logoUrl ?? '',
  serviceModeCode: profile?.serviceModeCode || 'IN_WORKSHOP',
  capacity: String(profile?.capacityPerDay ?? ''),
  fee: String(profile?.defaultDiagnosisFee ?? ''),
  acceptsDiagnosis: profile?.acceptsDiagnosis ?? true,
  acceptsInstallation: profile?.acceptsInstallation ?? true,
  supportsEmergencyService: profile?.supportsEmergencyService ?? false,
})

const noWorkshop = MerchantOrganizationModel.fromMap({})

type Values = ReturnType<typeof valuesOf>

const operation = [
  ...['serviceModeCode', 'capacity', 'fee'],
  ...['acceptsDiagnosis', 'acceptsInstallation', 'supportsEmergencyService'],
]

async function saveProfile(workshopId: string, edit: Partial<Values>) {
  const identity = present({
    displayName: edit.displayName?.trim(),
    legalName: edit.legalName?.trim(),
    primaryPhone: edit.phone && normalizeDigits(edit.phone),
    email: edit.email?.trim(),
    description: edit.description?.trim(),
    websiteUrl: edit.websiteUrl?.trim(),
    logoUrl: edit.logoUrl?.trim(),
  })
  if (Object.keys(identity).length) await repository.updateOrganization(workshopId, identity)
  if (!operation.some(name => name in edit)) return

  // This call wants every field, so the others go back as the server holds them at this moment.
  const stored = await repository.organization(workshopId, { forceRefresh: true })
  const { capacity, fee, ...values } = { ...valuesOf(stored), ...edit }
  const amount = (name: 'capacity' | 'fee', text: string) => parseTypedNumber(text) ?? (name in edit ? null : undefined)
  await repository.updateWorkshopProfile(workshopId, {
    serviceModeCode: values.serviceModeCode,
    acceptsDiagnosis: values.acceptsDiagnosis,
    acceptsInstallation: values.acceptsInstallation,
    capacityPerDay: amount('capacity', capacity),
    supportsEmergencyService: values.supportsEmergencyService,
    defaultDiagnosisFee: amount('fee', fee),
  })
}

export function WorkshopProfileManagementPage() {
  const workshopId = useWorkshopId()
  const workshop = usePageData({ ...organizationQuery(workshopId), enabled: workshopId !== '' })
  const mayEdit = useOwnsWorkshop()
  const form = useFields(valuesOf(workshop.data ?? noWorkshop), {
    displayName: minLength(2, 'اسم الورشة مطلوب'),
    legalName: keepsText(workshop.data?.legalName, 'أدخل الاسم القانوني'),
    phone: allOf(required('أدخل رقم التواصل'), phoneLength('رقم التواصل يجب أن يكون بين 9 و20 خانة')),
    email: emailAddress,
    websiteUrl: webLink('رابط الموقع الإلكتروني يجب أن يبدأ بـ http أو https'),
    logoUrl: webLink('رابط الشعار يجب أن يبدأ بـ http أو https'),
    capacity: optional(number({ min: 0, max: 500, whole: true, message: 'الطاقة اليومية يجب أن تكون بين 0 و500' })),
    fee: optional(number({ min: 0, message: 'رسوم التشخيص غير صحيحة' })),
  })
  const save = useSave(form, (_values, changes) => saveProfile(workshopId, changes), {
    done: 'تم حفظ بيانات الورشة',
    lookIn: 'ملف الورشة',
  })

  // biome-ignore lint/correctness/useExhaustiveDependencies: only a new answer of the server refills the form
  useLayoutEffect(() => workshop.data && form.refill(valuesOf(workshop.data)), [workshop.data])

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
  form: Fields<Values>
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
          <AppTextField label="رقم التواصل" keyboard="phone" {...form.field('phone')} />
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
          <AppTextField label="الطاقة اليومية" keyboard="number" {...form.field('capacity')} />
          <AppTextField label="رسوم التشخيص الافتراضية" keyboard="decimal" {...form.field('fee')} />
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
