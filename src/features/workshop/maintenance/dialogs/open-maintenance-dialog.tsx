import { normalizeDigits } from '@/core/phone/yemen-phone'
import { maintenanceOrdersRepository } from '@/data/maintenance/orders/maintenance-repository'
import { FormDialog } from '@/shell/forms/form-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppTextField } from '@/ui/fields/app-text-field'
import { number, required } from '@/ui/fields/checks'
import { useFields } from '@/ui/fields/use-fields'
import { numberIn } from './step'

/** Answers with the new order's identifier. */
export function OpenMaintenanceDialog({ bookingId, answer }: { bookingId: string } & Asked<string>) {
  const form = useFields(
    { bookingId, odometer: '', complaint: '' },
    { bookingId: required(), odometer: number({ min: 0, whole: true }) },
  )
  return (
    <FormDialog
      title="فتح أمر صيانة من حجز وصل"
      submitLabel="فتح الأمر"
      cancelLabel="تراجع"
      form={form}
      send={({ bookingId, odometer, complaint }) =>
        maintenanceOrdersRepository.openFromBooking(normalizeDigits(bookingId).trim(), numberIn(odometer), complaint)
      }
      onDone={id => answer(id)}
      answer={() => answer()}
    >
      <AppTextField label="معرّف الحجز" {...form.field('bookingId')} />
      <AppTextField label="قراءة العداد عند الدخول" keyboard="number" {...form.field('odometer')} />
      <AppTextField label="شكوى العميل" lines={3} {...form.field('complaint')} />
    </FormDialog>
  )
}
