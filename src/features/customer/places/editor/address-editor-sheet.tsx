import { useEffect, useState } from 'react'
import { useStore } from 'zustand'
import { citiesQuery } from '@/data/locations/locations-queries'
import type { CustomerAddressModel } from '@/data/profile/customer-address'
import type { DeliveryCoverageModel } from '@/data/profile/delivery-coverage'
import { queryClient } from '@/data/query/query-client'
import { pickMapPoint } from '@/shell/map/pick-map-location'
import { PlaceChooser } from '@/shell/places/place-chooser'
import { type SavedForm, SaveForm, useSave } from '@/shell/saving/use-save'
import { AppButton } from '@/ui/buttons/app-button'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { confirm } from '@/ui/dialogs/confirm'
import { AppNotice } from '@/ui/feedback/app-notice'
import { showSnack } from '@/ui/feedback/snack'
import { AppTextField, type AppTextFieldProps } from '@/ui/fields/app-text-field'
import { AppChip, AppSwitchRow } from '@/ui/fields/toggles'
import { focusFirstError } from '@/ui/fields/use-fields'
import { addressTypes } from '../address-types'
import { AddressEditor } from './address-editor'
import { CoveragePanel, KnownData, LocationStatus, MapSelection } from './address-editor-cards'
import { type AddressForm, type AddressTexts, isComplete, isMissing, placeLabel } from './address-form'

const placesFailed = 'تعذر تحميل المدن والمديريات: '

const saveAnyway = ({ reasonLabel }: DeliveryCoverageModel) =>
  confirm({
    title: 'التوصيل غير متاح',
    message: `${reasonLabel}\n\nيمكن حفظ العنوان للاستخدام لاحقًا أو للاستلام، لكن لن يمكن اختيار التوصيل إليه حاليًا.`,
    confirmLabel: 'حفظ العنوان',
    cancelLabel: 'تعديل الموقع',
  })

/** Asks for a new address, or for the changes to a saved one; the answer is the address as the server has it now. */
export function AddressEditorSheet({
  address,
  answer,
}: { address?: CustomerAddressModel } & Asked<CustomerAddressModel>) {
  const [editor] = useState(() => new AddressEditor(address))
  const { form, restored, checking, offer, ...state } = useStore(editor.store)
  const [checked, setChecked] = useState(false)
  const check = () => {
    setChecked(true)
    if (isComplete(form)) return true
    // Without the list there is no field that could show what is missing.
    if (form.place.cityId === null && !queryClient.getQueryData(citiesQuery().queryKey)) showSnack('اختر المحافظة')
    focusFirstError()
    return false
  }
  const fields: SavedForm<AddressForm> = {
    ...{
      values: form,
      changes: editor.changes,
      check,
      isRestored: restored,
      draft: { sent: editor.draft.sent, noteSent: editor.noteSent },
    },
    reset: () => void editor.startAnew(),
    markSaved: () => editor.markSaved(),
  }
  const saving = useSave(fields, (values, changes) => editor.save(values, changes), {
    done: 'تم حفظ العنوان',
    failed: 'تعذر حفظ العنوان: ',
    lookIn: 'قائمة عناوينك',
    onDone: answer,
    onLeave: answer,
  })
  const save = async () => {
    if (check() && (await editor.isWanted(saveAnyway))) saving.submit()
  }

  useEffect(() => {
    if (!editor.draft.sent()) void editor.start()
  }, [editor])

  const goToDevice = async () => {
    const problem = await editor.goToDevice()
    if (problem) showSnack(problem)
  }

  const pickOnMap = async () => {
    const picked = await pickMapPoint(editor.mapStart)
    if (picked) editor.choosePoint({ latitude: picked.latitude, longitude: picked.longitude }, picked.source)
  }

  const required = 'هذا الحقل مطلوب'
  const text = (name: keyof AddressTexts, label: string, more?: Partial<AppTextFieldProps>) => (
    <AppTextField
      name={name}
      label={label}
      value={form[name]}
      onChange={value => editor.type(name, value)}
      error={checked && isMissing(form, name) ? required : undefined}
      {...more}
    />
  )

  return (
    <AppDialog
      kind="sheet"
      wide
      title={address ? 'تعديل عنوان' : 'إضافة عنوان جديد'}
      onDismiss={() => answer()}
      onSubmit={save}
      actions={
        <AppButton type="submit" busy={saving.busy || checking} label={address ? 'حفظ التعديلات' : 'إضافة العنوان'} />
      }
    >
      <div className="grid gap-5">
        <SaveForm of={saving}>
          <p className="text-muted">أكمل البيانات وحدد الموقع على الخريطة، وسيتم فحص التغطية تلقائيًا.</p>

          <Section title="نوع العنوان">
            <div className="flex flex-wrap gap-2">
              {addressTypes.map(({ code, chip, icon }) => (
                <AppChip
                  key={code}
                  icon={icon}
                  label={chip}
                  selected={form.addressType === code}
                  onPress={() => editor.setType(code)}
                />
              ))}
            </div>
            <div className="grid gap-4 sm:grid-cols-2">
              {text('label', 'اسم العنوان')}
              {text('recipientName', 'اسم المستلم')}
              {text('phone', 'رقم التواصل', { keyboard: 'phone' })}
              {text('alternativePhone', 'رقم بديل اختياري', { keyboard: 'phone' })}
              {text('vehicle', 'السيارة الافتراضية / الماركة', {
                readOnly: true,
                help: 'كُتبت من مركباتك.',
              })}
            </div>
          </Section>

          <Section title="الموقع الإداري">
            <PlaceChooser
              value={form.place}
              onChange={place => editor.choosePlace(place)}
              levels={['city', 'district', 'area']}
              required={['city']}
              labels={{ city: 'المدينة / المحافظة' }}
              failed={{ city: placesFailed, district: placesFailed, area: placesFailed }}
              errors={{ city: checked && form.place.cityId === null ? required : undefined }}
            />
            <div className="grid gap-4 sm:grid-cols-2">
              {text('addressLine1', 'العنوان التفصيلي', { lines: 2 })}
              {text('addressLine2', 'تفاصيل المبنى أو الشارع', { lines: 2 })}
              {text('landmark', 'أقرب معلم')}
              {text('deliveryNotes', 'ملاحظات للسائق', { lines: 3 })}
            </div>
          </Section>

          <Section title="الموقع على الخريطة">
            <LocationStatus state={state} isKnown={Boolean(form.point)} onLocate={goToDevice} />
            <MapSelection
              point={form.point}
              isFromDevice={form.locationSource === 'DEVICE'}
              locating={state.locating}
              onLocate={goToDevice}
              onPickOnMap={pickOnMap}
              onClear={() => editor.clearPoint()}
            />
            {offer && (
              <AppNotice live tone="warning">
                <p>{state.locationMessage}</p>
                <p className="my-2 font-bold">{offer.addressLine1}</p>
                <AppButton small outlined label="استخدام العنوان الجديد" onPress={() => editor.takeOffer()} />
              </AppNotice>
            )}
            <CoveragePanel place={form.place} />
            <AppSwitchRow
              label="تعيين كعنوان افتراضي"
              help="سيظهر تلقائيًا في صفحة إتمام الطلب"
              checked={form.isDefault}
              onChange={isDefault => editor.choose({ isDefault })}
            />
          </Section>

          {/* At the end, since it grows while somebody may be typing above it. */}
          <KnownData
            state={state}
            facts={[form.recipientName, form.phone, form.vehicle, placeLabel(form.place)]}
            onRefresh={() => editor.fillFromAccount()}
          />
        </SaveForm>
      </div>
    </AppDialog>
  )
}

function Section({ title, children }: { title: string; children: React.ReactNode }) {
  return (
    <section aria-label={title} className="grid gap-4 border-t border-line pt-5">
      <h3 className="font-bold">{title}</h3>
      {children}
    </section>
  )
}
