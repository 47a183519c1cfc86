import type { ReactNode } from 'react'
import { counted } from '@/core/format/counted'
import { recordChoices } from '@/core/texts/labels'
import { addDays } from '@/core/time/aden-time'
import { weekDayNames } from '@/core/time/week-hours'
import type { BookingDay } from '@/data/maintenance/appointments/booking-offer'
import { zoneNote } from '@/features/shared/maintenance/appointment-cards'
import { PageState } from '@/shell/page/page-state'
import { AppButton } from '@/ui/buttons/app-button'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppDateField } from '@/ui/fields/app-date-field'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppChip, AppSwitchRow } from '@/ui/fields/toggles'
import { Joined } from '@/ui/text/joined'
import AddIcon from '~icons/material-symbols/add-rounded'
import type { Booking } from './use-booking'

type StepProps = { booking: Booking }

export function BookingStep(props: { number: number; title: string; subtitle: string; children: ReactNode }) {
  return (
    <AppPanel stack title={`${props.number}. ${props.title}`} subtitle={props.subtitle}>
      {props.children}
    </AppPanel>
  )
}

export function ServiceStep({ booking: { form, catalog, workshop, service, choose } }: StepProps) {
  const anew = { branchId: '', technicianId: '' }
  return (
    <BookingStep number={1} title="الورشة والخدمة" subtitle="ابدأ بتحديد الورشة والخدمة المطلوبة.">
      {!catalog.length && (
        <AppEmptyState title="لا توجد خدمات ورش متاحة حاليًا" message="ستظهر خدمات الورش هنا فور توفرها." />
      )}
      <AppDropdown
        label="الورشة"
        choices={recordChoices(catalog)}
        {...form.choice('organizationId')}
        value={workshop?.id}
        onChange={id => choose({ ...anew, organizationId: id ?? '', serviceId: '' })}
      />
      <AppDropdown
        label="الخدمة"
        choices={recordChoices(workshop?.services)}
        {...form.choice('serviceId')}
        value={service?.id}
        onChange={id => choose({ ...anew, serviceId: id ?? '' })}
      />
      {service && (
        <AppNotice>
          <Joined parts={[service.name, counted(service.durationMinutes, 'دقيقة', 'دقائق'), service.priceLabel]} />
        </AppNotice>
      )}
    </BookingStep>
  )
}

export function BranchStep({ booking }: StepProps) {
  const { form, options, choose } = booking
  return (
    <BookingStep number={2} title="الفرع والسيارة" subtitle="حدد مكان الخدمة والسيارة المرتبطة بالحجز.">
      {booking.service ? (
        <PageState of={options}>
          {({ branches, vehicles, technicians }) => (
            <div className="grid grid-cols-1 gap-4">
              <AppDropdown
                label="الفرع"
                choices={recordChoices(branches)}
                {...form.choice('branchId')}
                value={booking.branch?.id}
                onChange={id => choose({ branchId: id ?? '', technicianId: '' })}
              />
              <AppDropdown
                label="السيارة"
                choices={recordChoices(vehicles)}
                {...form.choice('vehicleId')}
                value={booking.vehicle?.id}
              />
              {!vehicles.length && (
                <AppButton outlined icon={AddIcon} label="أضف سيارتك في «مركباتي» أولًا" href="/vehicles" />
              )}
              {booking.allowsTechnicianSelection ? (
                <AppSwitchRow
                  label="أي فني متاح"
                  help="يختار النظام فنيًا متاحًا دون تعارض في الموعد"
                  checked={form.values.anyTechnician}
                  onChange={anyTechnician => choose({ anyTechnician, technicianId: '' })}
                />
              ) : (
                <div>
                  <p className="font-bold">تعيين الفني تلقائيًا</p>
                  <p className="text-sm text-muted">سيختار الفرع الفني المتاح المناسب للخدمة.</p>
                </div>
              )}
              {booking.choosesTechnician && (
                <AppDropdown
                  label="الفني"
                  choices={recordChoices(technicians)}
                  {...form.choice('technicianId')}
                  onChange={id => choose({ technicianId: id ?? '' })}
                />
              )}
            </div>
          )}
        </PageState>
      ) : (
        <p className="text-muted">تظهر الفروع بعد اختيار الخدمة.</p>
      )}
    </BookingStep>
  )
}

const nothingChosen = <p className="text-muted">اختر الفرع والخدمة لعرض المواعيد المتاحة.</p>

export function TimeStep({ booking }: StepProps) {
  return (
    <BookingStep number={3} title="الفني والموعد" subtitle="اختر الفني إن رغبت ثم حدد الوقت المتاح.">
      <AppDateField
        label="المواعيد المتاحة من "
        aria-label="المواعيد المتاحة من: تغيير التاريخ"
        help={zoneNote()}
        min={booking.openedOn}
        max={addDays(booking.openedOn, 365)}
        value={booking.choice.date}
        onChange={date => booking.choose({ date })}
      />
      {booking.branch ? (
        <PageState of={booking.days} empty={nothingChosen}>
          {days => (
            <div className="grid grid-cols-1 gap-3">
              {days.map(day => (
                <Day key={day.date} day={day} booking={booking} />
              ))}
            </div>
          )}
        </PageState>
      ) : (
        nothingChosen
      )}
    </BookingStep>
  )
}

function Day({ day, booking: { slot: chosen, pick } }: StepProps & { day: BookingDay }) {
  return (
    <fieldset className="min-w-0">
      <legend className="mb-1 font-bold">
        {weekDayNames[new Date(day.date).getUTCDay()]} <bdi className="font-normal text-muted">{day.date}</bdi>
      </legend>
      <div className="flex flex-wrap gap-2">
        {day.slots.map(slot => (
          <AppChip
            key={slot.id || slot.startsAt}
            label={slot.label}
            selected={slot.id === chosen?.id && slot.startsAt === chosen.startsAt}
            onPress={() => pick(slot)}
          />
        ))}
        {!day.slots.length && (
          <p className="text-sm text-muted">
            {day.isFull ? 'اكتملت حجوزات هذا اليوم. اختر يومًا آخر.' : 'لا توجد مواعيد متاحة.'}
          </p>
        )}
      </div>
    </fieldset>
  )
}
