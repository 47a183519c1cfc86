import { addDays, adenDay } from '@/core/time/aden-time'
import type { CopyPlan } from '@/data/workshop/operations/booking-slot'
import { AppButton } from '@/ui/buttons/app-button'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppDateField } from '@/ui/fields/app-date-field'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { useFields } from '@/ui/fields/use-fields'

const lengths = [
  { value: 1, label: 'يوم واحد' },
  { value: 5, label: '5 أيام' },
  { value: 7, label: 'أسبوع كامل' },
  { value: 14, label: 'أسبوعان' },
]

export function CopyBookingSlotsDialog({ day, answer }: { day: string } & Asked<CopyPlan>) {
  const today = adenDay()
  const form = useFields(
    { date: day < today ? today : addDays(day, 1), repeatDays: 7 },
    { date: date => date < today && 'اختر وقتًا مستقبليًا للموعد' },
  )
  return (
    <AppDialog
      title="نسخ مواعيد اليوم"
      onDismiss={() => answer()}
      onSubmit={() => form.check() && answer(form.values)}
      actions={
        <>
          <AppButton type="submit" label="بدء النسخ" />
          <AppButton outlined label="إلغاء" onPress={() => answer()} />
        </>
      }
    >
      <div className="grid grid-cols-1 gap-4">
        <p className="text-muted">
          سيتم نسخ نفس الأوقات والخدمات والفنيين. المواعيد المكررة أو المتعارضة سيتم تجاوزها دون إيقاف بقية النسخ.
        </p>
        <AppDateField label="ابتداءً من" min={today} max={addDays(today, 730)} {...form.field('date')} />
        <AppDropdown
          label="مدة النسخ"
          choices={lengths}
          value={form.values.repeatDays}
          onChange={days => form.set({ repeatDays: days ?? 7 })}
        />
      </div>
    </AppDialog>
  )
}
