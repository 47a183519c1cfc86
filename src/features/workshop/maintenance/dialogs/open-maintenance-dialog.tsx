import { ApiException } from '@/core/http/api-exception'
import { nothingLeft } from '@/core/http/body'
import { normalizeDigits } from '@/core/phone/yemen-phone'
import { personalDraft } from '@/data/auth/personal-draft'
import { type Appointment, dateTimeLabel } from '@/data/maintenance/appointments/appointment'
import { workshopAppointmentsQuery } from '@/data/maintenance/appointments/appointments-queries'
import { maintenanceOrdersRepository } from '@/data/maintenance/orders/maintenance-repository'
import { usePageData } from '@/shell/page/use-page-data'
import { useOpens } from '@/shell/rights/use-rights'
import { FormDialog } from '@/shell/saving/form-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppLoadingState } from '@/ui/feedback/states'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppTextField } from '@/ui/fields/app-text-field'
import { number, required } from '@/ui/fields/checks'
import { useFields } from '@/ui/fields/use-fields'
import { numberIn } from './step'

const choiceOf = ({ id, code, customer, vehicle, startsAt }: Appointment) => ({
  value: id,
  label: [customer.name || 'عميل', vehicle.shortLabel, dateTimeLabel(startsAt), code].filter(Boolean).join(' • '),
})

/** Answers with the new order's identifier. */
export function OpenMaintenanceDialog({ bookingId, answer }: { bookingId: string } & Asked<string>) {
  const mayChoose = useOpens()('/workshop/bookings') && !bookingId
  const arrived = usePageData({ ...workshopAppointmentsQuery({ status: 'CHECKED_IN' }), enabled: mayChoose })
  const form = useFields(
    { bookingId, odometer: '', complaint: '' },
    { bookingId: required(), odometer: number({ min: 0, whole: true }) },
    { draft: personalDraft(`brintova.new-repair.${bookingId}`) },
  )
  return (
    <FormDialog
      title="فتح أمر صيانة من حجز وصل"
      submitLabel="فتح الأمر"
      cancelLabel="تراجع"
      form={form}
      send={({ bookingId, odometer, complaint, ...rest }) => {
        const arrival = { ...nothingLeft(rest), odometerIn: numberIn(odometer), complaint }
        return maintenanceOrdersRepository.openFromBooking(normalizeDigits(bookingId).trim(), arrival)
      }}
      failed={(reason, error) =>
        error instanceof ApiException && error.statusCode === 404
          ? 'لا يوجد حجز بهذا المعرّف. راجع المعرّف مع الاستقبال.'
          : reason
      }
      lookIn="أوامر الصيانة"
      onDone={id => answer(id)}
      answer={() => answer()}
    >
      {mayChoose && arrived.data?.length ? (
        <AppDropdown
          label="معرّف الحجز"
          hint="اختر حجزًا وصل صاحبه"
          choices={arrived.data.map(choiceOf)}
          {...form.choice('bookingId')}
        />
      ) : mayChoose && arrived.loading ? (
        <AppLoadingState />
      ) : (
        <AppTextField label="معرّف الحجز" {...form.field('bookingId')} />
      )}
      <AppTextField label="قراءة العداد عند الدخول" keyboard="number" {...form.field('odometer')} />
      <AppTextField label="شكوى العميل" lines={3} {...form.field('complaint')} />
    </FormDialog>
  )
}
