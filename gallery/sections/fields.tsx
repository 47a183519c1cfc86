import { useState } from 'react'
import type { PickedFile } from '@/platform/pick-files'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppDateField, AppDateRangeField } from '@/ui/fields/app-date-field'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppFileField } from '@/ui/fields/app-file-field'
import { AppRangeSlider } from '@/ui/fields/app-range-slider'
import { AppSearchField } from '@/ui/fields/app-search-field'
import { AppStars, AppStarsField } from '@/ui/fields/app-stars'
import { AppStepper } from '@/ui/fields/app-stepper'
import { AppTextField } from '@/ui/fields/app-text-field'
import { AppCheckRow, AppChip, AppChipRow, AppRadioRows, AppRemovableChip, AppSwitchRow } from '@/ui/fields/toggles'
import { useFields } from '@/ui/fields/use-fields'
import PhoneIcon from '~icons/material-symbols/call-outline-rounded'
import PlaceIcon from '~icons/material-symbols/location-on-outline-rounded'
import { longText, nothing, Piece, Row, States } from './frame'

const cities = ['صنعاء', 'عدن', 'تعز', 'الحديدة', 'إب', 'المكلا'].map((label, value) => ({ value, label }))
const drawing = new TextEncoder().encode(
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9"><rect width="9" height="9" fill="#7ac983"/><circle cx="4" cy="5" r="2"/></svg>',
)
const picture = { name: 'سند-التحويل.svg', type: 'image/svg+xml', bytes: drawing }
const scan = {
  name: 'scan-of-the-commercial-register-of-2026-page-1.pdf',
  type: 'application/pdf',
  bytes: new Uint8Array(716800),
}

export function Fields() {
  const [text, setText] = useState('فحمات فرامل')
  const [city, setCity] = useState<number | null>(null)
  const [range, setRange] = useState({ from: '2026-12-01', to: '' })
  const [time, setTime] = useState('14:30')
  const [prices, setPrices] = useState<[number, number]>([12000, 60000])
  const [count, setCount] = useState(2)
  const [stars, setStars] = useState(4)
  const [on, setOn] = useState(true)
  const [file, setFile] = useState<PickedFile | null>(picture)
  return (
    <>
      <Piece name="AppTextField">
        <SmallForm />
        <States>
          <AppTextField label="الاسم" hint="كما في الهوية" value="" onChange={nothing} />
          <AppTextField label="اسم القطعة" value={text} onChange={setText} help="كما تعرفها السوق" />
          <AppTextField label="رقم الجوال" keyboard="phone" icon={PhoneIcon} value="770 123 456" onChange={nothing} />
          <AppTextField label="رقم الجوال" keyboard="phone" value="12" onChange={nothing} error="رقم الجوال غير صحيح" />
          <AppTextField
            label="السعر"
            keyboard="decimal"
            value=""
            hint="0"
            onChange={nothing}
            trailing={<span className="pe-3 text-muted">ريال</span>}
          />
          <AppTextField label="للقراءة فقط" value={longText} />
          <AppTextField label="غير متاح" value="صنعاء" disabled />
          <AppTextField label="ملاحظات" lines={3} value={longText} onChange={nothing} maxLength={400} />
        </States>
      </Piece>
      <Piece name="AppDropdown">
        <States>
          <AppDropdown label="المدينة" icon={PlaceIcon} value={city} choices={cities} onChange={setCity} clearable />
          <AppDropdown label="المدينة" value={1} choices={cities} onChange={nothing} help="حيث تُسلَّم القطعة" />
          <AppDropdown label="المدينة" value={99} choices={cities} onChange={nothing} error="اختر المدينة" />
          <AppDropdown label="المدينة" value={2} choices={cities} />
          <AppDropdown label="نص طويل" value={1} choices={[{ value: 1, label: longText }]} onChange={nothing} />
        </States>
      </Piece>
      <Piece name="AppSearchField">
        <States>
          <AppSearchField value="" onChange={nothing} hint="اسم القطعة، OEM، SKU أو الباركود" />
          <AppSearchField value={text} onChange={setText} onFilter={nothing} filterCount={3} />
          <AppSearchField value={text} onChange={setText} onFilter={nothing} loading compact />
        </States>
      </Piece>
      <Piece name="AppDateField, AppDateRangeField">
        <States>
          <AppDateField label="موعد الحجز" value="2026-12-26" min="2026-12-20" onChange={nothing} />
          <AppDateField label="موعد الحجز" value="" onChange={nothing} error="اختر يومًا" />
          <AppDateField label="الوقت" kind="time" value={time} onChange={setTime} />
          <AppDateField label="غير متاح" value="2026-12-26" />
          <AppDateRangeField value={range} onChange={setRange} />
        </States>
      </Piece>
      <Piece name="AppFileField">
        <States>
          <AppFileField label="سند الدفع" file={file} onChange={setFile} extensions={['pdf', 'jpg']} images />
          <AppFileField label="صورة القطعة" onChange={nothing} help="صورة واضحة من الأمام" />
          <AppFileField label="السجل التجاري" onChange={nothing} extensions={['pdf']} error="أرفق السجل" />
          <AppFileField label="جارٍ الرفع" file={scan} onChange={nothing} busy />
        </States>
      </Piece>
      <Piece name="AppStepper, AppStarsField, AppStars, AppRangeSlider">
        <Row>
          <AppStepper label="الكمية" value={count} max={5} onChange={setCount} />
          <AppStepper label="الكمية" value={1} />
          <AppStarsField label="تقييم القطعة" value={stars} onChange={setStars} />
          <AppStars value={3.6} className="text-xl" />
          <AppStars value={5} />
        </Row>
        <AppRangeSlider
          min={0}
          max={100000}
          step={5000}
          value={prices}
          onChange={setPrices}
          fromLabel="من"
          toLabel="إلى"
        />
        <bdi>{prices.join(' – ')}</bdi>
      </Piece>
      <Piece name="AppSwitchRow, AppCheckRow, AppRadioRows">
        <States>
          <AppCard padding="px-4" className="divide-y divide-line">
            <AppSwitchRow label="متوفر للطلب فقط" checked={on} onChange={setOn} />
            <AppSwitchRow label="يدعم التوصيل" help="إلى باب البيت" checked={!on} onChange={() => setOn(!on)} />
            <AppSwitchRow label="غير متاح" checked />
            <AppSwitchRow label="غير متاح" checked={false} />
          </AppCard>
          <AppCard padding="px-4" className="divide-y divide-line">
            <AppCheckRow label="أوافق على الشروط" help={longText} checked={on} onChange={setOn} />
            <AppCheckRow label="أرسل لي العروض" checked={!on} onChange={() => setOn(!on)} />
            <AppCheckRow label="غير متاح" checked />
          </AppCard>
          <AppCard padding="px-4">
            <AppRadioRows
              label="طريقة الاستلام"
              value={on ? 'delivery' : 'pickup'}
              onChange={choice => setOn(choice === 'delivery')}
              choices={[
                { value: 'delivery', label: 'توصيل', help: 'خلال يومين' },
                { value: 'pickup', label: 'استلام من الفرع' },
                { value: 'install', label: 'تركيب في الورشة', disabled: true },
              ]}
            />
          </AppCard>
        </States>
      </Piece>
      <Piece name="AppChip, AppChipRow, AppRemovableChip">
        <AppChipRow label="المدن">
          {cities.map(({ label, value }) => (
            <AppChip key={value} label={label} selected={value === city} onPress={() => setCity(value)} />
          ))}
          <AppChip label="غير متاح" />
          <AppRemovableChip label="توصيل" onRemove={nothing} />
        </AppChipRow>
      </Piece>
    </>
  )
}

function SmallForm() {
  const form = useFields(
    { name: '', phone: '' },
    { name: name => !name.trim() && 'اكتب الاسم', phone: phone => phone.length < 9 && 'رقم الجوال غير صحيح' },
  )
  return (
    <form
      noValidate
      className="grid max-w-md gap-4"
      onSubmit={event => {
        event.preventDefault()
        form.check()
      }}
    >
      <AppTextField label="الاسم" {...form.field('name')} />
      <AppTextField label="رقم الجوال" keyboard="phone" allow={/[\d+]/} {...form.field('phone')} />
      <AppButton type="submit" label="حفظ" />
    </form>
  )
}
