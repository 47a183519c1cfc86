import { phoneCharacters } from '@/core/phone/phone-field'
import { tr } from '@/core/texts/texts'
import { adminStoresRepository } from '@/data/admin/stores/admin-stores-repository'
import type { StoreRow } from '@/data/admin/stores/store-row'
import { personalDraft } from '@/data/auth/personal-draft'
import { FormDialog } from '@/shell/saving/form-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppTextField } from '@/ui/fields/app-text-field'
import { minLength } from '@/ui/fields/checks'
import { AppSwitchRow } from '@/ui/fields/toggles'
import { useFields } from '@/ui/fields/use-fields'
import { showChangedStore } from '../shown-stores'
import { SiteFields, siteChecks } from './site-fields'
import { branchFormOf, branchPayload } from './store-form'

export function BranchSheet({ store, answer }: { store: StoreRow } & Asked<true>) {
  const start = branchFormOf(store)
  const form = useFields(
    start,
    { name: minLength(2, 'اسم الفرع مطلوب'), ...siteChecks },
    { draft: personalDraft(`brintova.admin-new-branch.${store.id}`) },
  )

  return (
    <FormDialog
      wide
      title="إضافة فرع"
      message={`${store.title}\nاختر محافظة الفرع ومدينته ومديريته.`}
      form={form}
      send={values => adminStoresRepository.createStoreBranch(store.id, branchPayload(values))}
      submitLabel="إضافة الفرع"
      busyLabel="جارٍ إضافة الفرع..."
      done={tr('common.success')}
      lookIn="فروع المتجر"
      onDone={saved => {
        const branch = saved.id ? saved.raw : branchPayload(form.values)
        showChangedStore(store.id, { branches: [...store.branches.map(one => one.raw), branch] })
        answer(true)
      }}
      answer={answer}
    >
      <AppTextField label="اسم الفرع" className="col-span-full" {...form.field('name')} />
      <SiteFields
        form={form}
        stored={start.place}
        errors={{ place: form.field('place').error, position: form.field('position').error }}
        title="موقع الفرع على الخريطة"
        subtitle="حدد موقع الفرع على الخريطة حتى تظهر القطع للعميل حسب أقرب فرع فعلي."
      >
        <AppTextField label="العنوان التفصيلي" {...form.field('address')} />
        <AppTextField label="هاتف الفرع" keyboard="phone" allow={phoneCharacters} {...form.field('phone')} />
      </SiteFields>
      <div className="col-span-full">
        <AppSwitchRow label="فرع رئيسي" {...form.toggle('isHeadOffice')} />
        <AppSwitchRow label="يدعم الاستلام من الفرع" {...form.toggle('supportsPickup')} />
        <AppSwitchRow label="يدعم التوصيل" {...form.toggle('supportsDelivery')} />
      </div>
    </FormDialog>
  )
}
