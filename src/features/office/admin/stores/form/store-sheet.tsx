import { phoneCharacters } from '@/core/phone/phone-field'
import { choicesOf } from '@/core/texts/labels'
import { tr } from '@/core/texts/texts'
import { missingText } from '@/data/admin/stores/admin-store'
import { adminStoresRepository } from '@/data/admin/stores/admin-stores-repository'
import { activeStatuses, storeStatusLabels, storeTypeLabel, storeTypeLabels } from '@/data/admin/stores/store-labels'
import type { StoreRow } from '@/data/admin/stores/store-row'
import { personalDraft, visitDraft } from '@/data/auth/personal-draft'
import { FormDialog } from '@/shell/saving/form-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppTextField } from '@/ui/fields/app-text-field'
import { minLength } from '@/ui/fields/checks'
import { useFields } from '@/ui/fields/use-fields'
import { OngoingTrade } from '../../ongoing-trade'
import { liftSuspension } from '../lift-suspension'
import { showSavedStore } from '../shown-stores'
import { OwnerPicker } from './owner-picker'
import { SiteFields, siteChecks } from './site-fields'
import { editedStorePayload, newStorePayload, type StoreForm, storeFormOf } from './store-form'

/** Without a store it adds one. */
export function StoreSheet({ store, answer }: { store?: StoreRow } & Asked<true>) {
  const start = storeFormOf(store)
  const form = useFields(
    start,
    {
      ownerId: id => !store && !id && 'اختيار مالك الحساب مطلوب',
      name: minLength(3, 'الاسم مطلوب ولا يقل عن 3 أحرف'),
      ...siteChecks,
    },
    { draft: store ? visitDraft(`brintova.admin-store.${store.id}`) : personalDraft('brintova.admin-new-store') },
  )

  async function send(values: StoreForm, changes: Partial<StoreForm>) {
    if (!store) return adminStoresRepository.createStore(newStorePayload(values))
    if (activeStatuses.includes(changes.status ?? '')) await liftSuspension(store)
    return adminStoresRepository.updateStore(store.id, editedStorePayload(values, changes, store), store)
  }

  const { status } = form.values
  const owner = store?.owner
  const isSwitchedOn = !store || (status !== store.status && activeStatuses.includes(status))
  return (
    <FormDialog
      wide
      title={store ? 'تعديل متجر' : 'إضافة متجر'}
      message={store ? 'حدّث بيانات المتجر والموقع من القوائم الرسمية.' : 'أضف متجر أو ورشة جديدة من بيانات النظام.'}
      form={form}
      send={send}
      busyLabel="جارٍ الحفظ..."
      done={saved => [tr('common.success'), isSwitchedOn && missingText(saved)].filter(Boolean).join('\n')}
      lookIn="قائمة المتاجر"
      dependents={
        <>
          {store && activeStatuses.includes(store.status) && !activeStatuses.includes(status) && (
            <OngoingTrade stores={[store]} />
          )}
          {owner && form.values.ownerId !== owner.id && (
            <AppNotice live tone="warning">
              {`بعد الحفظ لا يفتح «${owner.name || owner.phone}» هذا المتجر، ولا المالك الجديد مشترياته ومحفظته. راجع معه حسابات المتجر كلها، للعملاء وللتسويات.`}
            </AppNotice>
          )}
        </>
      }
      onDone={saved => {
        showSavedStore(saved)
        answer(true)
      }}
      answer={answer}
    >
      <AppDropdown
        label="نوع الحساب"
        help={store ? undefined : 'المستودعات تُجهَّز مع المنصة، ولا تُضاف من هنا.'}
        choices={choicesOf(storeTypeLabels)}
        heldLabel={storeTypeLabel(form.values.type)}
        {...form.choice('type')}
      />
      <AppDropdown
        label="الحالة"
        choices={choicesOf(storeStatusLabels)}
        heldLabel={form.values.status}
        {...form.choice('status')}
      />
      <OwnerPicker form={form} present={owner} />
      <AppTextField label="اسم المتجر / الورشة" className="col-span-full" {...form.field('name')} />
      <AppTextField label="الاسم القانوني" {...form.field('legalName')} />
      <AppTextField label="رقم التواصل" keyboard="phone" allow={phoneCharacters} {...form.field('phone')} />
      <SiteFields
        form={form}
        stored={start.place}
        errors={{ place: form.field('place').error, position: form.field('position').error }}
        title="موقع المتجر الأساسي الثابت"
        subtitle="اختر مكان المتجر على الخريطة، فيُكتب عنوانه تلقائيًا."
      />
    </FormDialog>
  )
}
