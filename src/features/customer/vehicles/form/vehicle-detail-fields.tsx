import { AppNotice } from '@/ui/feedback/app-notice'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppTextField, type AppTextFieldProps } from '@/ui/fields/app-text-field'
import { AppExpander } from '@/ui/layout/app-expander'
import TuneIcon from '~icons/material-symbols/tune-rounded'
import VerifiedIcon from '~icons/material-symbols/verified-outline-rounded'
import { fuelTypes, isFitmentComplete, transmissionTypes, type VehicleForm } from './vehicle-form'

interface VehicleDetailFieldsProps {
  form: VehicleForm
  errors: { vin?: string; odometer?: string }
  onChange: (changes: Partial<VehicleForm>) => void
}

type TextName = 'nickname' | 'plateNumber' | 'vin' | 'color' | 'odometer' | 'engineSize' | 'engineCode' | 'notes'

/** What the form can do without. */
export function VehicleDetailFields({ form, errors, onChange }: VehicleDetailFieldsProps) {
  const text = (name: TextName, label: string, look: Partial<AppTextFieldProps> = {}) => (
    <AppTextField
      name={name}
      label={label}
      value={form[name]}
      onChange={value => onChange({ [name]: value })}
      {...look}
    />
  )
  return (
    <AppExpander
      icon={TuneIcon}
      title="تفاصيل إضافية (اختيارية)"
      subtitle="اللوحة، VIN، اللون، المحرك والعداد — افتحها فقط عند الحاجة"
    >
      <div className="grid gap-4 sm:grid-cols-2">
        {text('nickname', 'اسم مختصر للمركبة', { hint: 'مثال: سيارتي الرئيسية' })}
        {text('plateNumber', 'رقم اللوحة', { keyboard: 'reference' })}
        {text('vin', 'رقم الهيكل VIN', { hint: 'اختياري', keyboard: 'reference', error: errors.vin })}
        {text('color', 'اللون')}
        {text('odometer', 'قراءة العداد / كم', { keyboard: 'number', error: errors.odometer })}
        {text('engineSize', 'سعة المحرك', { hint: 'مثال: 2.0L', keyboard: 'reference' })}
        {text('engineCode', 'رمز المحرك', {
          hint: 'مثال: 2ZR-FE',
          keyboard: 'reference',
          help: 'يوجد غالبًا على ملصق المحرك أو استمارة المركبة',
        })}
        <AppDropdown
          clearable
          label="نوع الوقود"
          value={form.fuelType}
          choices={fuelTypes}
          onChange={fuelType => onChange({ fuelType: fuelType ?? '' })}
        />
        <AppDropdown
          clearable
          label="ناقل الحركة"
          value={form.transmissionType}
          choices={transmissionTypes}
          onChange={transmissionType => onChange({ transmissionType: transmissionType ?? '' })}
        />
        {text('notes', 'ملاحظات', { hint: 'أي ملاحظات خاصة بالمركبة', lines: 3, className: 'sm:col-span-2' })}
      </div>
      {isFitmentComplete(form) ? (
        <AppNotice tone="success" icon={VerifiedIcon} className="mt-4">
          بيانات التوافق الأساسية مكتملة، وستظهر لك نتيجة أدق للقطع.
        </AppNotice>
      ) : (
        <AppNotice tone="warning" className="mt-4">
          لأفضل نتيجة توافق أكمل الفئة ورمز المحرك وناقل الحركة. يمكنك حفظ المركبة الآن وإكمالها لاحقًا.
        </AppNotice>
      )}
    </AppExpander>
  )
}
