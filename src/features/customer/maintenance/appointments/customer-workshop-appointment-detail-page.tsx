import {
  type Appointment,
  canCancel,
  dateTimeLabel,
  hasBegun,
  stateOf,
} from '@/data/maintenance/appointments/appointment'
import { customerAppointmentQuery } from '@/data/maintenance/appointments/appointments-queries'
import { workshopAppointmentsRepository as repository } from '@/data/maintenance/appointments/appointments-repository'
import { writingOn } from '@/data/maintenance/versioned'
import {
  AppointmentHeader,
  AppointmentTime,
  DetailsCard,
  TimelineCard,
} from '@/features/shared/maintenance/appointment-cards'
import { CardColumns, SuspendedWorkshop } from '@/features/shared/maintenance/order-cards'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { anyEvent } from '@/shell/page/reloading'
import { usePageData } from '@/shell/page/use-page-data'
import { askReason } from '@/shell/saving/ask-reason'
import { useAction } from '@/shell/saving/use-action'
import { AppButton } from '@/ui/buttons/app-button'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppNotice } from '@/ui/feedback/app-notice'
import { isolate } from '@/ui/text/isolate'
import CancelIcon from '~icons/material-symbols/cancel-outline-rounded'
import CheckIcon from '~icons/material-symbols/check-rounded'
import CloseIcon from '~icons/material-symbols/close-rounded'

export function CustomerWorkshopAppointmentDetailPage({ id }: { id: string }) {
  const appointment = usePageData(customerAppointmentQuery(id), { on: anyEvent })
  return (
    <AppScaffold title="تفاصيل الحجز" onRefresh={appointment.reload}>
      <PageState of={appointment} errorTitle="تعذر التحميل">
        {loaded => <Details appointment={loaded} />}
      </PageState>
    </AppScaffold>
  )
}

const writerOf = (appointment: Appointment) => writingOn(appointment, id => repository.customerDetail(id), stateOf)

function askCancellation(appointment: Appointment) {
  const write = writerOf(appointment)
  return askReason({
    title: 'إلغاء الحجز',
    dependents: appointment.isOnTheWay && (
      <AppNotice tone="warning">الفني في الطريق إليك الآن. أخبر الورشة قبل أن تلغي حتى لا يصل بلا عمل.</AppNotice>
    ),
    label: 'السبب',
    cancelLabel: 'تراجع',
    required: true,
    danger: true,
    send: reason => write(at => repository.cancelCustomer(at, reason)),
  })
}

function Details({ appointment }: { appointment: Appointment }) {
  const { proposal } = appointment
  // The answer is to the time that was shown, whatever has been proposed since.
  const respond = useAction((decision: 'ACCEPT' | 'REJECT') =>
    writerOf(appointment)(at => repository.respondToReschedule({ ...at, proposal }, decision)),
  )
  const answering = (decision: 'ACCEPT' | 'REJECT') => ({
    busy: respond.busyWith(decision),
    disabled: respond.busy,
    onPress: () => respond.run(decision),
  })
  return (
    <div className="grid grid-cols-1 gap-3">
      <SuspendedWorkshop of={appointment} />
      <AppointmentHeader appointment={appointment} />
      {proposal && (
        <AppPanel stack tone="warning" title="اقترحت الورشة موعدًا بديلًا">
          <div>
            <AppointmentTime startsAt={proposal.startsAt} />
            <p>{isolate(proposal.reason)}</p>
            {!hasBegun(appointment) && (
              <p className="text-sm">{isolate(`إن رفضته بقي موعدك كما هو: ${dateTimeLabel(appointment.startsAt)}.`)}</p>
            )}
            {hasBegun(proposal) && <p className="font-bold">فات هذا الموعد. ارفضه لتقترح الورشة غيره.</p>}
          </div>
          <div className="flex flex-wrap gap-2">
            {!hasBegun(proposal) && <AppButton icon={CheckIcon} label="قبول الموعد" {...answering('ACCEPT')} />}
            <AppButton outlined tone="danger" icon={CloseIcon} label="رفض الموعد" {...answering('REJECT')} />
          </div>
        </AppPanel>
      )}
      <CardColumns>
        <DetailsCard appointment={appointment} customerView />
        <TimelineCard events={appointment.timeline} />
      </CardColumns>
      {canCancel(appointment) && (
        <AppButton
          outlined
          tone="danger"
          icon={CancelIcon}
          label="إلغاء الحجز"
          disabled={respond.busy}
          onPress={() => askCancellation(appointment)}
          className="sm:justify-self-start"
        />
      )}
    </div>
  )
}
