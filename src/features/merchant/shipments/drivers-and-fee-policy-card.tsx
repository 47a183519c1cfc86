import { useState } from 'react'
import { parseTypedNumber } from '@/core/format/number'
import { nothingLeft } from '@/core/http/body'
import { normalizeDigits } from '@/core/phone/yemen-phone'
import { personalDraft } from '@/data/auth/personal-draft'
import type { MerchantDeliveryFeePolicy, MerchantShipmentsResponse } from '@/data/merchant/shipments/merchant-shipment'
import { changeShipmentsDesk } from '@/data/merchant/shipments/merchant-shipments-queries'
import { merchantShipmentsRepository as repository } from '@/data/merchant/shipments/merchant-shipments-repository'
import { ownNumberNote } from '@/data/organizations/team-labels'
import { useMay } from '@/shell/rights/use-rights'
import { FormDialog } from '@/shell/saving/form-dialog'
import { AppButton } from '@/ui/buttons/app-button'
import { type Asked, ask } from '@/ui/dialogs/ask'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppTextField } from '@/ui/fields/app-text-field'
import { minLength, number, optional } from '@/ui/fields/checks'
import { useFields } from '@/ui/fields/use-fields'
import { AppExpander } from '@/ui/layout/app-expander'
import { AppActions } from '@/ui/lists/app-actions'
import { isolate } from '@/ui/text/isolate'
import { Joined } from '@/ui/text/joined'
import DriverIcon from '~icons/material-symbols/two-wheeler-rounded'

const driversAtOnce = 30
const plainLabel = 'سعر التوصيل لكل متر'

export function DriversAndFeePolicyCard({
  desk,
  maySetFees,
}: {
  desk: MerchantShipmentsResponse
  maySetFees: boolean
}) {
  const { feePolicy: policy, drivers } = desk
  const mayHire = useMay('delivery.drivers.manage', 'manage_shipments')
  const [shown, setShown] = useState(driversAtOnce)
  // Not rounded: a rate of 0.4 is no free delivery.
  const amount = (label: string, value: number) => `${label}: ${value} ${policy.currency}`
  const amounts = [
    amount('سعر المتر', policy.ratePerMeter),
    policy.minFee ? amount('الحد الأدنى', policy.minFee) : null,
    policy.maxFee ? amount('الحد الأعلى', policy.maxFee) : null,
  ]
  return (
    <AppExpander icon={DriverIcon} title="الموصلون ورسوم التوصيل">
      <div className="grid grid-cols-1 gap-3">
        <p className="font-bold">
          <Joined parts={amounts} />
        </p>
        <AppNotice tone="success">
          <p>الرسوم تحسب من موقع الفرع إلى عنوان العميل</p>
          <p>{isolate(policy.description)}</p>
        </AppNotice>
        <AppActions
          actions={[
            mayHire && { label: 'إضافة موصل', onPress: () => ask(DriverFormDialog, {}) },
            maySetFees && { label: 'تعديل سعر المتر', onPress: () => ask(FeePolicyFormDialog, { policy }) },
          ]}
        />
        {drivers.length ? (
          <ul aria-label="الموصلون" className="grid grid-cols-1 gap-2 text-sm md:grid-cols-2">
            {drivers.slice(0, shown).map(({ id, title, phone, subtitle }) => (
              <li key={id} className="rounded-field bg-sunken px-3 py-2">
                <Joined parts={[title, phone, subtitle]} />
              </li>
            ))}
          </ul>
        ) : (
          <p className="text-muted">لا يوجد موصلون بعد. أضف موصلًا حتى تستطيع إسناد الطلبات بسرعة.</p>
        )}
        {drivers.length > shown && (
          <AppButton small tone="ghost" label="عرض المزيد" onPress={() => setShown(shown + driversAtOnce)} />
        )}
      </div>
    </AppExpander>
  )
}

function DriverFormDialog({ answer }: Asked<true>) {
  const form = useFields(
    { name: '', phone: '', vehicleType: '', plate: '' },
    { name: minLength(2, 'أدخل اسم الموصل') },
    { draft: personalDraft('brintova.new-driver') },
  )
  return (
    <FormDialog
      title="إضافة موصل"
      form={form}
      send={({ name, phone, vehicleType, plate, ...rest }) =>
        repository.createMerchantDriver({
          ...nothingLeft(rest),
          fullName: name,
          phone: normalizeDigits(phone),
          vehicleType,
          vehiclePlate: plate,
        })
      }
      done="تم إضافة الموصل"
      lookIn="قائمة الموصلين"
      answer={answer}
    >
      <AppTextField label="اسم الموصل" {...form.field('name')} />
      <AppTextField
        label="رقم الهاتف"
        keyboard="phone"
        help={`يدخل به الموصل ليسجّل التسليم. ${ownNumberNote}`}
        {...form.field('phone')}
      />
      <AppTextField label="نوع المركبة" {...form.field('vehicleType')} />
      <AppTextField label="رقم اللوحة" keyboard="reference" {...form.field('plate')} />
    </FormDialog>
  )
}

function FeePolicyFormDialog({ policy, answer }: { policy: MerchantDeliveryFeePolicy } & Asked<true>) {
  const fee = number({ min: 0, message: 'أدخل قيمة صحيحة' })
  const form = useFields(
    {
      rate: String(policy.ratePerMeter),
      min: String(policy.minFee ?? ''),
      max: String(policy.maxFee ?? ''),
      label: policy.hasOwnDescription ? policy.description : plainLabel,
    },
    { rate: fee, min: optional(fee), max: optional(fee) },
  )
  // The server's own description quotes the rate: sent back as a label, it would quote the old one for good.
  const labelToSend = (label: string) => (label === policy.description ? '' : label.trim() || plainLabel)

  async function send({ rate, min, max, label: typed, ...rest }: typeof form.values, changes: object) {
    if (!Object.keys(changes).length) return
    const label = labelToSend(typed)
    const fees = {
      ...nothingLeft(rest),
      ...('rate' in changes && { ratePerMeter: parseTypedNumber(rate) ?? 0 }),
      ...('min' in changes && { minFee: parseTypedNumber(min) }),
      ...('max' in changes && { maxFee: parseTypedNumber(max) }),
    }
    const { ratePerMeter, minFee, maxFee } = { ...policy, ...fees }
    const changed = Object.keys(fees) as (keyof typeof fees)[]
    await repository.updateMerchantDeliveryFeePolicy(ratePerMeter, minFee, maxFee, label, changed)
    const described = label && { description: label, hasOwnDescription: true }
    changeShipmentsDesk(desk => ({ feePolicy: { ...desk.feePolicy, ...fees, ...described } }))
  }

  return (
    <FormDialog
      title="تعديل رسوم التوصيل"
      message="سيتم حساب رسوم التوصيل للعميل حسب المسافة بين موقع الفرع وعنوان العميل."
      form={form}
      send={send}
      done="تم تحديث سعر التوصيل لكل متر"
      lookIn="رسوم التوصيل"
      answer={answer}
    >
      <AppTextField label="سعر المتر بالريال اليمني" keyboard="decimal" {...form.field('rate')} />
      <div className="grid grid-cols-2 gap-3">
        <AppTextField label="حد أدنى اختياري" keyboard="decimal" {...form.field('min')} />
        <AppTextField label="حد أعلى اختياري" keyboard="decimal" {...form.field('max')} />
      </div>
      <AppTextField label="وصف السياسة" {...form.field('label')} />
    </FormDialog>
  )
}
