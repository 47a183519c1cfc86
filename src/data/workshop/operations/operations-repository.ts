import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { passWhenGone } from '@/core/http/api-exception'
import { dataOf, rowsOf } from '@/core/http/reply'
import { firstMaps, firstWhole, type JsonMap } from '@/core/read/read'
import { MovedOn } from '@/core/saving/until-answered'
import { createNew, writeOrConfirm } from '@/core/saving/write-or-confirm'
import type { DayHours } from '@/core/time/week-hours'
import { hasTaken, isUnchanged, wholeRecord } from '@/data/edits'
import { BookingSlot, isSameSlot, type SlotBody, slotBody } from './booking-slot'
import { WorkshopDashboard } from './dashboard'
import { readNamed } from './readers'
import { isSameService, priceLabel, serviceBody, serviceValues, WorkshopService } from './service'
import {
  EligibleMember,
  isSameTechnician,
  Leave,
  readWorkWeek,
  Technician,
  technicianBody,
  technicianValues,
  type WorkDay,
  workDayBody,
} from './technician'
import { type BranchSettings, requireBranchId, WorkshopBranch, weekOf } from './workshop-branch'

export type ServiceFilters = { branchId?: string; status?: string; q?: string }
export type TechnicianFilters = ServiceFilters & { acceptsBookings?: boolean }
export type SlotFilters = { branchId?: string; serviceId?: string; date: string; status?: string }

type Filters = Record<string, string | boolean | undefined>

const byDay = <Day extends { dayOfWeek: number }, Sent>(week: readonly Day[], toBody: (day: Day) => Sent) =>
  Object.fromEntries(week.map(day => [day.dayOfWeek, toBody(day)])) as Record<number, Sent>

const gone = () => new MovedOn('حذف شخص آخر هذا السجل، ولم يُحفظ ما كتبته.')

/** What a workshop needs before it can take a booking: branches, services, technicians and the times on offer. */
export class WorkshopOperationsRepository {
  constructor(private readonly api: ApiClient) {}

  async dashboard(branchId: string, period: string) {
    return WorkshopDashboard.fromMap(dataOf(await this.read(ApiEndpoints.workshopDashboard, { period, branchId })))
  }

  async branches({ includeInactive = false } = {}) {
    const reply = await this.read(ApiEndpoints.workshopBranches, { includeInactive: includeInactive || undefined })
    return rowsOf(reply).map(WorkshopBranch.fromMap)
  }

  async branch(id: string) {
    const found = (await this.branches({ includeInactive: true })).find(one => one.id === id)
    if (!found) throw gone()
    return found
  }

  async services({ branchId, status, q }: ServiceFilters = {}) {
    return rowsOf(await this.read(ApiEndpoints.workshopServices, { branchId, status, q: q?.trim() })).map(
      WorkshopService.fromMap,
    )
  }

  async serviceCatalog() {
    return rowsOf(await this.read(ApiEndpoints.workshopServiceCatalog)).map(readNamed('خدمة'))
  }

  async specialties() {
    return rowsOf(await this.read(ApiEndpoints.workshopSpecialties)).map(readNamed('تخصص'))
  }

  async technicians({ branchId, q, status, acceptsBookings }: TechnicianFilters = {}) {
    const reply = await this.read(ApiEndpoints.workshopTechnicians, { branchId, q: q?.trim(), status, acceptsBookings })
    return rowsOf(reply).map(Technician.fromMap)
  }

  async eligibleMembers() {
    return rowsOf(await this.read(ApiEndpoints.workshopEligibleMembers)).map(EligibleMember.fromMap)
  }

  async technicianLeaves(technicianId: string) {
    return rowsOf(await this.read(ApiEndpoints.workshopTechnicianLeaves(technicianId))).map(Leave.fromMap)
  }

  async technicianSchedule(technicianId: string) {
    const reply = await this.api.get(ApiEndpoints.workshopTechnicianSchedule(technicianId))
    return readWorkWeek(firstMaps(dataOf(reply), 'rows'))
  }

  async bookingSlots({ branchId, serviceId, date, status }: SlotFilters) {
    const reply = await this.read(ApiEndpoints.workshopBookingSlots, { branchId, serviceId, date, status })
    return rowsOf(reply).map(BookingSlot.fromMap)
  }

  async createTechnicianLeave(technicianId: string, body: JsonMap) {
    const sent = Leave.fromMap(body)
    await createNew(
      () => this.api.post(ApiEndpoints.workshopTechnicianLeaves(technicianId), { data: body }),
      () => this.technicianLeaves(technicianId),
      one => (['isActive', 'type', 'firstDay', 'lastDay', 'reason'] as const).every(name => one[name] === sent[name]),
      one => `${one.typeLabel} ${one.firstDay} ← ${one.lastDay}`,
    )
  }

  async cancelTechnicianLeave(technicianId: string, leaveId: string) {
    await this.api.delete(ApiEndpoints.workshopTechnicianLeave(technicianId, leaveId)).catch(passWhenGone)
  }

  /** `changed` are the days that the person changed, all when it is left out; the others go along as they are held. */
  async saveTechnicianSchedule(
    technicianId: string,
    week: readonly WorkDay[],
    changed = week.map(day => day.dayOfWeek),
  ) {
    let held: WorkDay[] = []
    const read = async () => {
      held = await this.technicianSchedule(technicianId)
      return byDay(held, workDayBody)
    }
    const toBody = (days: Record<number, JsonMap>) => ({
      rows: Object.entries(days).map(([name, day]) => {
        const dayOfWeek = Number(name)
        return { dayOfWeek, ...held.find(one => one.dayOfWeek === dayOfWeek)?.stored, ...day }
      }),
    })
    const data = wholeRecord(read, byDay(week, workDayBody), changed, { toBody })
    await this.api.put(ApiEndpoints.workshopTechnicianSchedule(technicianId), { data })
  }

  /** `name` is the member's: a technician does not tell whose account it is. */
  async createTechnician(body: JsonMap, name?: string) {
    await createNew(
      () => this.api.post(ApiEndpoints.workshopTechnicians, { data: body }),
      () => this.technicians(),
      one => isSameTechnician(one, body, name),
      one => one.name,
    )
  }

  /** `before` is the technician that the person saw. */
  async updateTechnician(id: string, edit: JsonMap, before?: Technician) {
    if (isUnchanged(edit)) return
    const bodyOf = (one: Technician) => technicianBody(technicianValues(one))
    await writeOrConfirm(
      () => this.api.patch(ApiEndpoints.workshopTechnician(id), { data: edit }),
      async () => {
        const now = (await this.technicians()).find(one => one.id === id)
        return now && hasTaken(bodyOf(now), edit, before && bodyOf(before))
      },
    )
  }

  async deleteTechnician(id: string) {
    await this.api.delete(ApiEndpoints.workshopTechnician(id)).catch(passWhenGone)
  }

  async createService(body: JsonMap) {
    await createNew(
      () => this.api.post(ApiEndpoints.workshopServices, { data: body }),
      () => this.services(),
      one => isSameService(one, body),
      one => `${one.name}، ${priceLabel(one)}`,
    )
  }

  /** `before` is the service that the person saw. */
  async updateService(id: string, edit: JsonMap, before?: WorkshopService) {
    if (isUnchanged(edit)) return
    const bodyOf = (one: WorkshopService) => serviceBody(serviceValues(one))
    await writeOrConfirm(
      () => this.api.patch(ApiEndpoints.workshopService(id), { data: edit }),
      async () => {
        const now = (await this.services()).find(one => one.id === id)
        return now && hasTaken(bodyOf(now), edit, before && bodyOf(before))
      },
    )
  }

  async archiveService(id: string) {
    await this.api.delete(ApiEndpoints.workshopService(id)).catch(passWhenGone)
  }

  async restoreService(id: string) {
    await writeOrConfirm(
      () => this.api.post(ApiEndpoints.workshopServiceRestore(id)),
      async () => (await this.services({ status: 'ACTIVE' })).some(one => one.id === id && !one.isArchived),
    )
  }

  async createBookingSlot(body: SlotBody) {
    await createNew(
      () => this.api.post(ApiEndpoints.workshopBookingSlots, { data: body }),
      () => this.bookingSlots({ date: body.date }),
      one => isSameSlot(one, body),
      one => `${one.startTime} - ${one.endTime} • ${one.serviceName}`,
    )
  }

  /** Without a look before each: of a whole week they are many, and the server takes none of them twice. */
  async copyBookingSlot(body: SlotBody) {
    await writeOrConfirm(
      () => this.api.post(ApiEndpoints.workshopBookingSlots, { data: body }),
      async () => (await this.bookingSlots({ date: body.date })).some(one => isSameSlot(one, body)),
    )
  }

  /** Without `changed` all fields are the person's. `date` is the day that the slot has been on until now. */
  async updateBookingSlot(id: string, edited: SlotBody, changed?: readonly (keyof SlotBody)[], date = edited.date) {
    const read = async () => {
      for (const day of new Set([date, edited.date])) {
        const found = (await this.bookingSlots({ date: day })).find(one => one.id === id)
        if (found) return slotBody(found)
      }
      throw gone()
    }
    const data = changed ? wholeRecord(read, edited, changed, { together: [['startTime', 'endTime']] }) : edited
    await this.api.patch(ApiEndpoints.workshopBookingSlotManagement(id), { data })
  }

  async deleteBookingSlot(id: string) {
    await this.api.delete(ApiEndpoints.workshopBookingSlotManagement(id)).catch(passWhenGone)
  }

  async updateBranchActiveStatus(id: string, isActive: boolean) {
    await this.api.patch(ApiEndpoints.workshopBranchStatus(id), { data: { isActive } })
  }

  async setBranchClosure(workshopId: string, shown: WorkshopBranch, temporarilyClosed: boolean, reason = '') {
    const data = { temporarilyClosed, closedReason: reason.trim() || undefined }
    await writeOrConfirm(
      () =>
        this.api.patch(ApiEndpoints.organizationBranchClosure(workshopId, requireBranchId(shown.publicId)), { data }),
      async () => hasTaken(await this.branch(shown.id), data, shown),
    )
  }

  async saveBranchSettings(id: string, settings: BranchSettings, changed?: readonly (keyof BranchSettings)[]) {
    const data = changed ? wholeRecord(async () => (await this.branch(id)).settings, settings, changed) : settings
    await this.api.put(ApiEndpoints.workshopBranchSettings(id), { data })
  }

  /** `changed` are the days that the person changed, all when it is left out; the others go along as they are held. */
  async saveBranchHours(id: string, week: readonly DayHours[], changed = week.map(day => day.dayOfWeek)) {
    let stored: JsonMap[] = []
    const read = async () => {
      const branch = await this.branch(id)
      stored = branch.storedHours
      return byDay(weekOf(branch), day => day)
    }
    const toBody = (days: Record<number, DayHours>) => ({
      rows: Object.values(days).map(day => {
        const row = stored.find(one => firstWhole(one, 'dayOfWeek') === day.dayOfWeek)
        return row && !changed.includes(day.dayOfWeek) ? row : { ...row, ...day }
      }),
    })
    const data = wholeRecord(
      read,
      byDay(week, day => day),
      changed,
      { toBody },
    )
    await this.api.put(ApiEndpoints.workshopBranchHours(id), { data })
  }

  /** An empty filter is not sent. */
  private read(path: string, filters: Filters = {}) {
    const given = Object.entries(filters).filter(([, value]) => value !== undefined && value !== '')
    return this.api.get(path, { queryParameters: Object.fromEntries(given) })
  }
}

export const workshopOperationsRepository = new WorkshopOperationsRepository(apiClient)
