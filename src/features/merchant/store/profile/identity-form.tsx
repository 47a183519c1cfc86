import { useEffect } from 'react'
import { normalizeDigits } from '@/core/phone/yemen-phone'
import { personalDraft } from '@/data/auth/personal-draft'
import type { MerchantOrganizationModel as Store } from '@/data/organizations/models/organization'
import { organizationManagementRepository as repository } from '@/data/organizations/organizations-repository'
import { SaveForm, useSave } from '@/shell/saving/use-save'
import { AppButton } from '@/ui/buttons/app-button'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppTextField } from '@/ui/fields/app-text-field'
import { minLength } from '@/ui/fields/checks'
import { useFields } from '@/ui/fields/use-fields'

const identityValues = (store: Store) => ({
  displayName: store.displayName,
  legalName: store.legalName ?? '',
  commercialRegistration: store.commercialRegistration ?? '',
  primaryPhone: store.primaryPhone ?? '',
  whatsappPhone: store.whatsappPhone ?? '',
  contactEmail: store.contactEmail ?? '',
  logoUrl: store.logoUrl ?? '',
  coverUrl: store.coverUrl ?? '',
  vacationMessage: store.vacationMessage ?? '',
})

export function IdentityForm({ store }: { store: Store }) {
  const form = useFields(
    identityValues(store),
    { displayName: minLength(2, 'اسم المتجر مطلوب') },
    { draft: personalDraft('brintova.store-identity') },
  )
  // biome-ignore lint/correctness/useExhaustiveDependencies: only a new answer of the server refills the form
  useEffect(() => form.refill(identityValues(store)), [store])

  const save = useSave(
    form,
    async (_values, changes) => {
      const texts = Object.entries(changes).map(([name, text]) => [name, text.trim()])
      if (texts.length) await repository.updateOrganization(store.id, Object.fromEntries(texts), store)
    },
    { done: 'تم تحديث ملف المتجر', lookIn: 'ملف المتجر' },
  )
  const phone = (name: 'primaryPhone' | 'whatsappPhone') => ({
    ...form.field(name),
    onChange: (typed: string) => form.set({ [name]: normalizeDigits(typed) }),
  })

  return (
    <AppPanel title="هوية المتجر">
      <div className="grid grid-cols-1 gap-3 sm:grid-cols-2 xl:grid-cols-3">
        <SaveForm of={save}>
          <AppTextField label="اسم المتجر" {...form.field('displayName')} />
          <AppTextField label="الاسم القانوني" {...form.field('legalName')} />
          <AppTextField
            label="رقم السجل التجاري / الترخيص"
            keyboard="reference"
            {...form.field('commercialRegistration')}
          />
          <AppTextField label="رقم الهاتف الرئيسي" keyboard="phone" {...phone('primaryPhone')} />
          <AppTextField label="رقم واتساب الخدمة" keyboard="phone" {...phone('whatsappPhone')} />
          <AppTextField label="بريد التواصل" keyboard="email" {...form.field('contactEmail')} />
          <AppTextField label="رابط شعار المتجر" {...form.field('logoUrl')} />
          <AppTextField label="رابط صورة الغلاف" {...form.field('coverUrl')} />
          <AppTextField
            label="رسالة وضع الإجازة"
            lines={2}
            className="col-span-full"
            {...form.field('vacationMessage')}
          />
        </SaveForm>
        <AppButton
          label={save.busy ? 'جارٍ الحفظ...' : 'حفظ بيانات المتجر'}
          busy={save.busy}
          onPress={save.submit}
          className="sm:justify-self-start"
        />
      </div>
    </AppPanel>
  )
}
