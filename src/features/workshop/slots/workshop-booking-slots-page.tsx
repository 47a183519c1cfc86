import { useState } from 'react'
import { go } from '@/core/routes/go'
import { recordChoices } from '@/core/texts/labels'
import { addDays, adenDay } from '@/core/time/aden-time'
import { type BookingSlot, isAwaited, slotStatuses } from '@/data/workshop/operations/booking-slot'
import {
  bookingSlotsQuery,
  techniciansQuery,
  workshopBranchesQuery,
  workshopServicesQuery,
} from '@/data/workshop/operations/operations-queries'
import { workshopOperationsRepository } from '@/data/workshop/operations/operations-repository'
import type { WorkshopBranch } from '@/data/workshop/operations/workshop-branch'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { askFilters } from '@/shell/lists/ask-filters'
import { NothingFound } from '@/shell/lists/filter-bar'
import { type Filters, useFilters } from '@/shell/lists/use-filters'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { useSources } from '@/shell/page/use-sources'
import { useBranchScope, useOpens } from '@/shell/rights/use-rights'
import { useAction } from '@/shell/saving/use-action'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCardStatus, type AppCardStatusTone } from '@/ui/cards/app-card-details'
import { ask } from '@/ui/dialogs/ask'
import { confirm } from '@/ui/dialogs/confirm'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppProgressBar } from '@/ui/feedback/app-progress-bar'
import { showSnack } from '@/ui/feedback/snack'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppDateField } from '@/ui/fields/app-date-field'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppList } from '@/ui/lists/app-list'
import type { Columns } from '@/ui/lists/columns'
import { isolate } from '@/ui/text/isolate'
import { useNow } from '@/ui/use-now'
import AddIcon from '~icons/material-symbols/add-rounded'
import CopyIcon from '~icons/material-symbols/content-copy-outline-rounded'
import FilterIcon from '~icons/material-symbols/tune-rounded'
import { needsBranch } from '../own-workshop'
import { WorkshopPermissionGate } from '../workshop-permission-gate'
import { BookingSlotDialog, needsService } from './booking-slot-dialog'
import { useSlotCopy } from './use-slot-copy'

const tones: Record<string, AppCardStatusTone> = { AVAILABLE: 'success', FULL: 'warning' }

const columns: Columns<BookingSlot> = [
  {
    title: 'الموعد',
    cell: slot => (
      <>
        {isolate(slot.startTime || '—')} - {isolate(slot.endTime || '—')} • {isolate(slot.serviceName)}
      </>
    ),
    note: slot => `${slot.branchName} • ${slot.technicianName || 'بدون فني محدد'}`,
    sortBy: slot => slot.startTime,
  },
  {
    title: 'الحجوزات',
    cell: slot => `${slot.bookedCount}/${slot.capacity} محجوز • المتبقي ${slot.remaining}`,
    sortBy: slot => slot.remaining,
  },
  {
    title: 'الحالة',
    cell: ({ status }) => (
      <AppCardStatus label={slotStatuses.find(one => one.value === status)?.label ?? status} tone={tones[status]} />
    ),
    onCard: 'corner',
  },
]

const noFilters = { branchId: '', serviceId: '', status: '' }
const activeServicesQuery = () => workshopServicesQuery({ status: 'ACTIVE' })

function SlotFilterFields({ filters }: { filters: Filters<typeof noFilters> }) {
  const branches = usePageData(workshopBranchesQuery())
  const services = usePageData(activeServicesQuery())
  return (
    <>
      <AppDropdown label="الفرع" choices={recordChoices(branches.data, 'كل الفروع')} {...filters.field('branchId')} />
      <AppDropdown
        label="الخدمة"
        choices={recordChoices(services.data, 'كل الخدمات')}
        {...filters.field('serviceId')}
      />
      <AppDropdown
        label="الحالة"
        choices={[{ value: '', label: 'كل الحالات' }, ...slotStatuses]}
        {...filters.field('status')}
      />
    </>
  )
}

/** What a time needs before it can be offered, and where it is added. */
function lackOf({ branches, services }: { branches: readonly unknown[]; services: readonly unknown[] }) {
  if (!branches.length) return { text: needsBranch, label: 'الفروع والتشغيل', page: '/workshop/branches' } as const
  if (!services.length) return { text: needsService, label: 'خدمات الورشة', page: '/workshop/services' } as const
}

function NoSlots({ lack }: { lack: ReturnType<typeof lackOf> }) {
  const opens = useOpens()
  if (!lack) return <AppEmptyState title="لا توجد مواعيد متاحة في هذا اليوم. أضف موعدًا جديدًا." />
  const { text, label, page } = lack
  return <AppEmptyState title={text} actionLabel={label} actionHref={opens(page) ? page : undefined} />
}

/** Their slots go on being called free. */
function ClosedBranches({ branches, rows }: { branches: readonly WorkshopBranch[]; rows: readonly BookingSlot[] }) {
  const closed = branches.filter(one => one.temporarilyClosed && rows.some(slot => slot.branchId === one.id))
  if (!closed.length) return null
  return (
    <AppNotice tone="warning" className="mb-3">
      {`لا يستطيع العملاء حجز مواعيد فرع مغلق مؤقتًا: ${closed.map(one => one.name).join('، ')}.`}
    </AppNotice>
  )
}

export function WorkshopBookingSlotsPage() {
  const today = adenDay(useNow())
  // Left on today, the page goes on with it over midnight.
  const [otherDay, setOtherDay] = useState('')
  const day = otherDay || today
  const setDay = (chosen: string) => setOtherDay(chosen === today ? '' : chosen)
  const filters = useFilters('workshop-slots', noFilters)
  const slots = usePageData(bookingSlotsQuery({ ...filters.values, date: day }))
  // Apart from the slots, so that one can be added while those of another day are on their way.
  const offer = useSources(
    { branches: workshopBranchesQuery(), services: activeServicesQuery(), technicians: techniciansQuery() },
    { needs: ['branches', 'services', 'technicians'] },
  )
  const { data } = offer
  const { data: shown } = slots
  const scope = useBranchScope(data?.branches ?? [])
  const mayChange = (slot: BookingSlot) => scope.manages(slot.branchId)
  const opens = useOpens()
  const copy = useSlotCopy()
  const remove = useAction((id: string) => workshopOperationsRepository.deleteBookingSlot(id), {
    done: 'تم تحديث الموعد',
  })

  async function openEditor(slot?: BookingSlot) {
    if (!data) return
    const lack = lackOf(data)
    if (!slot && lack) {
      const { text, label, page } = lack
      return showSnack(text, { action: opens(page) ? { label, onPress: () => go(page) } : undefined })
    }
    const branches = data.branches.filter(branch => scope.manages(branch.id))
    const savedDay = await ask(BookingSlotDialog, { ...data, branches, day, slot })
    if (savedDay) setDay(savedDay)
  }

  async function confirmRemoval(slot: BookingSlot) {
    const message =
      'إذا كان الموعد مرتبطًا بحجوزات فسيتم إغلاقه بدل حذفه حفاظًا على السجل.' +
      (isAwaited(slot)
        ? `\n\nمن حجزه (${slot.bookedCount}) يبقى على موعده. انقل حجزه أو ألغه من «الحجوزات» حتى لا يأتي.`
        : '')
    if (await confirm({ title: 'حذف الموعد المتاح', message, confirmLabel: 'متابعة', danger: true }))
      await remove.run(slot.id)
  }

  return (
    <DashboardShell
      title="مواعيد التوفر"
      subtitle="إنشاء وإدارة الأوقات التي يستطيع العملاء الحجز فيها حسب الفرع والخدمة والفني"
      onRefresh={() => Promise.all([slots.reload(), offer.reload()])}
      toolbar={
        <WorkshopPermissionGate capability="bookings">
          <AppButton
            small
            icon={AddIcon}
            label="إضافة موعد"
            busy={offer.loading}
            onPress={data && !copy.busy ? () => openEditor() : undefined}
          />
          <AppButton
            small
            tone="outline"
            icon={CopyIcon}
            label="نسخ اليوم / أسبوع"
            busy={copy.busy || slots.loading || offer.loading}
            onPress={data && shown && (() => copy.start(shown.filter(mayChange), day))}
          />
        </WorkshopPermissionGate>
      }
    >
      <div className="mb-3 grid grid-cols-1 gap-2">
        {copy.busy && <AppProgressBar label="نسخ المواعيد" value={copy.percent} />}
        <div className="flex max-w-md items-center gap-2">
          <AppDateField
            aria-label="اليوم المعروض"
            className="min-w-0 flex-1"
            min={addDays(today, -30)}
            max={addDays(today, 730)}
            value={day}
            onChange={chosen => chosen && setDay(chosen)}
          />
          <AppButton
            tone={filters.count ? 'soft' : 'outline'}
            icon={FilterIcon}
            label={filters.count ? `تصفية (${filters.count})` : 'تصفية'}
            onPress={() => askFilters(filters, SlotFilterFields)}
          />
        </div>
      </div>
      <PageState of={offer}>
        {offered => (
          <PageState of={slots}>
            {rows => (
              <>
                <ClosedBranches branches={offered.branches} rows={rows} />
                <AppList
                  label="مواعيد التوفر"
                  rows={rows}
                  keyOf={slot => slot.id}
                  columns={columns}
                  actions={slot => [
                    mayChange(slot) && { label: 'تعديل', onPress: () => openEditor(slot) },
                    mayChange(slot) && {
                      label: 'حذف / إغلاق',
                      danger: true,
                      onPress: () => confirmRemoval(slot),
                      busy: remove.busyWith(slot.id),
                    },
                  ]}
                  empty={filters.active ? <NothingFound /> : <NoSlots lack={lackOf(offered)} />}
                />
              </>
            )}
          </PageState>
        )}
      </PageState>
    </DashboardShell>
  )
}
