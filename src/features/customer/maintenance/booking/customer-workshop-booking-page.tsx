import { ApiException } from '@/core/http/api-exception'
import { nothingLeft } from '@/core/http/body'
import { addressOf } from '@/core/routes/address'
import { go } from '@/core/routes/go'
import { bookingCatalogQuery } from '@/data/maintenance/appointments/appointments-queries'
import { workshopAppointmentsRepository } from '@/data/maintenance/appointments/appointments-repository'
import type { BookableWorkshop } from '@/data/maintenance/appointments/booking-offer'
import { AppointmentTime } from '@/features/shared/maintenance/appointment-cards'
import { CardColumns } from '@/features/shared/maintenance/order-cards'
import { AttachmentsField } from '@/shell/files/attachments-field'
import { useAttachments } from '@/shell/files/use-attachments'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { SaveForm, useSave } from '@/shell/saving/use-save'
import { AppButton } from '@/ui/buttons/app-button'
import { AppNotice } from '@/ui/feedback/app-notice'
import { showSnack } from '@/ui/feedback/snack'
import { AppTextField } from '@/ui/fields/app-text-field'
import AddPhotoIcon from '~icons/material-symbols/add-a-photo-outline-rounded'
import { BookingStep, BranchStep, ServiceStep, TimeStep } from './booking-steps'
import { type BookingWish, useBooking } from './use-booking'

export function CustomerWorkshopBookingPage(wish: BookingWish) {
  const catalog = usePageData(bookingCatalogQuery(wish.organizationId))
  return (
    <AppScaffold title="حجز موعد ورشة">
      <PageState of={catalog} errorTitle="تعذر تحميل الورش">
        {workshops => <BookingForm catalog={workshops} wish={wish} />}
      </PageState>
    </AppScaffold>
  )
}

const noSlot = 'اختر موعدًا متاحًا أولًا'

function BookingForm({ catalog, wish }: { catalog: BookableWorkshop[]; wish: BookingWish }) {
  const booking = useBooking(catalog, wish)
  const { form, slot, options } = booking
  // Right after a reload the branch and the car that were chosen are not known yet.
  const isLoading = Boolean(booking.service) && !options.data && !options.error
  const photos = useAttachments(
    { purpose: 'MAINTENANCE_IMAGE', resourceType: 'WORKSHOP_BOOKING_DRAFT', imagesOnly: true },
    5,
    form.field('photos'),
  )

  const save = useSave(
    form,
    ({ picked, vehicleId, problemDescription, customerNote, photos, ...chosen }) => {
      if (!picked) throw new Error(noSlot)
      // The slot tells what it was offered under.
      const { organizationId, serviceId, branchId, technicianId, anyTechnician, date, ...rest } = chosen
      return workshopAppointmentsRepository.create({
        ...nothingLeft(rest),
        ...picked.under,
        slot: picked.slot,
        // After a reload the list of cars may still be on its way.
        vehicleId: booking.vehicle?.id ?? vehicleId,
        problemDescription,
        customerNote,
        attachmentFileIds: photos.map(photo => photo.id),
      })
    },
    {
      refusal: filled => filled && !slot && noSlot,
      lookIn: 'قائمة حجوزاتك',
      done: ({ code }) => `تم إنشاء الحجز ${code}`,
      onDone: ({ id }) =>
        go(id ? addressOf('/customer/workshop-appointments/:id', { id }) : '/customer/workshop-appointments', {
          replace: true,
        }),
      onFail(message, error) {
        showSnack(message, { tone: 'danger' })
        // Somebody else was faster.
        if (error instanceof ApiException && error.statusCode === 409) booking.choose({})
      },
    },
  )

  return (
    <CardColumns>
      <SaveForm of={save}>
        <ServiceStep booking={booking} />
        <BranchStep booking={booking} />
        <TimeStep booking={booking} />
        <BookingStep
          number={4}
          title="وصف المشكلة والتأكيد"
          subtitle="أضف التفاصيل والصور التي تساعد الورشة قبل وصولك."
        >
          <AppTextField label="وصف المشكلة" lines={3} maxLength={1500} {...form.field('problemDescription')} />
          <AppTextField label="ملاحظة للورشة" maxLength={500} {...form.field('customerNote')} />
          <div>
            <h3 className="mb-2 text-sm font-bold">{`صور المشكلة (${photos.files.length}/5)`}</h3>
            <AttachmentsField of={photos} icon={AddPhotoIcon} label="إضافة صورة" />
          </div>
          {slot && (
            <AppNotice tone="success">
              <AppointmentTime startsAt={slot.startsAt} />
              {[booking.branch?.name, booking.technician?.name].filter(Boolean).join(' • ')}
            </AppNotice>
          )}
          <AppButton label="تأكيد الحجز" busy={save.busy} disabled={photos.busy || isLoading} onPress={save.submit} />
          <AppButton outlined label="حجوزاتي السابقة والقادمة" href="/customer/workshop-appointments" />
        </BookingStep>
      </SaveForm>
    </CardColumns>
  )
}
