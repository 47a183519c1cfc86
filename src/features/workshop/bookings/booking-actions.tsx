import { addressOf } from '@/core/routes/address'
import { type Appointment, canCancel, dayOf, hasBegun, stateOf } from '@/data/maintenance/appointments/appointment'
import {
  type ActionDetails,
  type AppointmentAction,
  workshopAppointmentsRepository as repository,
} from '@/data/maintenance/appointments/appointments-repository'
import { writingOn } from '@/data/maintenance/versioned'
import { useOpens } from '@/shell/rights/use-rights'
import { askReason } from '@/shell/saving/ask-reason'
import { useAction } from '@/shell/saving/use-action'
import { ask } from '@/ui/dialogs/ask'
import { choose } from '@/ui/dialogs/choose'
import { confirm } from '@/ui/dialogs/confirm'
import HomeRepairIcon from '~icons/material-symbols/home-repair-service-outline-rounded'
import ShopIcon from '~icons/material-symbols/storefront-outline-rounded'
import { StepButtons } from '../step-buttons'
import { RescheduleDialog } from './reschedule-dialog'

const places = [
  { value: 'WORKSHOP', label: 'داخل الورشة', icon: ShopIcon },
  {
    value: 'CUSTOMER_LOCATION',
    label: 'في موقع العميل',
    description: 'ينتقل الفني لتنفيذ الصيانة أو التركيب',
    icon: HomeRepairIcon,
  },
]

export function BookingActions({ booking }: { booking: Appointment }) {
  const opens = useOpens()
  const act = useAction((action: AppointmentAction, details?: ActionDetails) => sender(action)(details), {
    lookIn: 'حالة الحجز',
  })
  const direct = (action: AppointmentAction) => ({ onPress: () => act.run(action), busy: act.busyWith(action) })

  function sender(action: AppointmentAction) {
    const write = writingOn(booking, id => repository.workshopDetail(id), stateOf)
    return (details?: ActionDetails) => write(at => repository.workshopAction(at, action, details))
  }

  function end(action: 'reject' | 'cancel', title: string, label: string) {
    const send = sender(action)
    return askReason({
      title,
      label,
      cancelLabel: 'تراجع',
      required: true,
      danger: true,
      send: reason => send({ reason }),
    })
  }

  function reportArrival() {
    const send = sender('arrive')
    return askReason({
      title: 'الوصول إلى العميل',
      label: 'مرجع الوصول أو ملاحظة الموقع',
      cancelLabel: 'تراجع',
      send: arrivalReference => send({ arrivalReference }),
    })
  }

  async function choosePlace() {
    const serviceLocation = await choose({ title: 'مكان تنفيذ الخدمة', options: places })
    if (serviceLocation) await act.run('set-service-location', { serviceLocation })
  }

  async function markNoShow() {
    const message = 'سيُغلق الحجز على أن العميل لم يحضر، ولا يمكن التراجع عن ذلك.'
    if (await confirm({ title: 'عدم حضور', message, confirmLabel: 'تأكيد', danger: true })) await act.run('no-show')
  }

  const { status, isAtCustomer, isOnTheWay } = booking
  const [isPending, isConfirmed] = [status === 'PENDING', status === 'CONFIRMED']
  const isOpen = isPending || isConfirmed
  const day = dayOf(booking)
  const isItsDay = day !== 'ahead'
  return (
    <StepButtons
      steps={[
        isPending && day !== 'past' && { label: 'قبول الحجز', next: true, ...direct('accept') },
        isOpen && { label: 'تحديد مكان التنفيذ', onPress: choosePlace, busy: act.busyWith('set-service-location') },
        isOpen && {
          label: 'اقتراح موعد بديل',
          next: isPending && day === 'past',
          onPress: () => ask(RescheduleDialog, { send: sender('reschedule'), isConfirmed }),
        },
        isPending && { label: 'رفض بسبب', danger: true, onPress: () => end('reject', 'رفض الحجز', 'سبب الرفض') },
        isConfirmed &&
          isAtCustomer &&
          !isOnTheWay &&
          isItsDay && { label: 'بدء التوجه للعميل', next: true, ...direct('depart') },
        isConfirmed &&
          isAtCustomer &&
          isOnTheWay && { label: 'وصل الفني إلى العميل', next: true, onPress: reportArrival },
        // Somebody may come earlier than booked.
        isConfirmed && !isAtCustomer && { label: 'تسجيل وصول العميل', next: isItsDay, ...direct('check-in') },
        status === 'CHECKED_IN' &&
          opens('/workshop/maintenance-orders') && {
            label: 'فتح أمر صيانة',
            next: true,
            href: addressOf('/workshop/maintenance-orders', { bookingId: booking.id }),
          },
        isConfirmed &&
          hasBegun(booking) && {
            label: 'عدم حضور',
            danger: true,
            onPress: markNoShow,
            busy: act.busyWith('no-show'),
          },
        canCancel(booking) && {
          label: 'إلغاء',
          danger: true,
          onPress: () => end('cancel', 'إلغاء الحجز', 'سبب الإلغاء'),
        },
      ]}
    />
  )
}
