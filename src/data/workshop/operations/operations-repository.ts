import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { dataOf, rowsOf } from '@/core/http/reply'
import { firstMaps, type JsonMap } from '@/core/read/read'
import { writeOrConfirm } from '@/core/saving/write-or-confirm'
import { BookingSlot, type SlotBody } from './booking-slot'
import { WorkshopDashboard } from './dashboard'
import { readNamed } from './readers'
import { isSameService, WorkshopService } from './service'
import { EligibleMember, Leave, readWorkWeek, Technician } from './technician'
import { WorkshopBranch } from './workshop-branch'

export type ServiceFilters = { branchId?: string; status?: string; q?: string }
export type TechnicianFilters = ServiceFilters & { acceptsBookings?: boolean }
export type SlotFilters = { branchId?: string; serviceId?: string; date: string; status?: string }

type Filters = Record<string, string | boolean | undefined>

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

  /** As it stands at this moment. */
  async branch(id: string) {
    this.api.forgetReads()
    return (await this.branches({ includeInactive: true })).find(one => one.id === id)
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

  async technicianSchedule(technicianId: string, { forceRefresh = false } = {}) {
    const reply = await this.api.get(ApiEndpoints.workshopTechnicianSchedule(technicianId), { forceRefresh })
    return readWorkWeek(firstMaps(dataOf(reply), 'rows'))
  }

  async bookingSlots({ branchId, serviceId, date, status }: SlotFilters) {
    const reply = await this.read(ApiEndpoints.workshopBookingSlots, { branchId, serviceId, date, status })
    return rowsOf(reply).map(BookingSlot.fromMap)
  }

  /** As it stands at this moment. */
  async bookingSlot({ id, date }: Pick<BookingSlot, 'id' | 'date'>) {
    this.api.forgetReads()
    return (await this.bookingSlots({ date })).find(one => one.id === id)
  }

  async createTechnicianLeave(technicianId: string, body: JsonMap) {
    const dayOf = (moment: unknown) => String(moment).slice(0, 10)
    await writeOrConfirm(
      () => this.api.post(ApiEndpoints.workshopTechnicianLeaves(technicianId), { data: body }),
      // Leaves do not overlap.
      async () =>
        (await this.technicianLeaves(technicianId)).some(
          one => one.isActive && one.firstDay === dayOf(body.startsAt) && one.lastDay === dayOf(body.endsAt),
        ),
    )
  }

  async cancelTechnicianLeave(technicianId: string, leaveId: string) {
    await this.api.delete(ApiEndpoints.workshopTechnicianLeave(technicianId, leaveId))
  }

  async saveTechnicianSchedule(technicianId: string, rows: JsonMap[]) {
    await this.api.put(ApiEndpoints.workshopTechnicianSchedule(technicianId), { data: { rows } })
  }

  async createTechnician(body: JsonMap) {
    await writeOrConfirm(
      () => this.api.post(ApiEndpoints.workshopTechnicians, { data: body }),
      // A member is made a technician once, and is offered no more from then on.
      async () => !(await this.eligibleMembers()).some(member => member.id === body.memberId),
    )
  }

  async updateTechnician(id: string, body: JsonMap) {
    await this.api.patch(ApiEndpoints.workshopTechnician(id), { data: body })
  }

  async deleteTechnician(id: string) {
    await this.api.delete(ApiEndpoints.workshopTechnician(id))
  }

  async createService(body: JsonMap) {
    await writeOrConfirm(
      () => this.api.post(ApiEndpoints.workshopServices, { data: body }),
      async () => (await this.services({ status: 'ACTIVE' })).some(one => isSameService(one, body)),
    )
  }

  async updateService(id: string, body: JsonMap) {
    await this.api.patch(ApiEndpoints.workshopService(id), { data: body })
  }

  async archiveService(id: string) {
    await this.api.delete(ApiEndpoints.workshopService(id))
  }

  async restoreService(id: string) {
    await writeOrConfirm(
      () => this.api.post(ApiEndpoints.workshopServiceRestore(id)),
      async () => (await this.services()).some(one => one.id === id && !one.isArchived),
    )
  }

  async createBookingSlot(body: SlotBody) {
    const { branchId, serviceId, date, startTime, endTime, technicianId } = body
    await writeOrConfirm(
      () => this.api.post(ApiEndpoints.workshopBookingSlots, { data: body }),
      // Neither a technician nor a service has two slots at one time.
      async () =>
        (await this.bookingSlots({ branchId, serviceId, date })).some(
          one =>
            one.startTime === startTime &&
            one.endTime === endTime &&
            Boolean(one.technicianId) === Boolean(technicianId),
        ),
    )
  }

  async updateBookingSlot(id: string, body: SlotBody) {
    await this.api.patch(ApiEndpoints.workshopBookingSlotManagement(id), { data: body })
  }

  async deleteBookingSlot(id: string) {
    await this.api.delete(ApiEndpoints.workshopBookingSlotManagement(id))
  }

  async updateBranchActiveStatus(id: string, isActive: boolean) {
    await this.api.patch(ApiEndpoints.workshopBranchStatus(id), { data: { isActive } })
  }

  async saveBranchSettings(id: string, body: JsonMap) {
    await this.api.put(ApiEndpoints.workshopBranchSettings(id), { data: body })
  }

  async saveBranchHours(id: string, rows: JsonMap[]) {
    await this.api.put(ApiEndpoints.workshopBranchHours(id), { data: { rows } })
  }

  /** An empty filter is not sent. */
  private read(path: string, filters: Filters = {}) {
    const given = Object.entries(filters).filter(([, value]) => value !== undefined && value !== '')
    return this.api.get(path, { queryParameters: Object.fromEntries(given) })
  }
}

export const workshopOperationsRepository = new WorkshopOperationsRepository(apiClient)
