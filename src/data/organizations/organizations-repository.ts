import { apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { passWhenGone } from '@/core/http/api-exception'
import { type Latest, latest } from '@/core/http/body'
import { isSamePhone } from '@/core/phone/yemen-phone'
import { isMap, type JsonMap, toMap, toText } from '@/core/read/read'
import { MovedOn } from '@/core/saving/until-answered'
import { createNew, writeOrConfirm } from '@/core/saving/write-or-confirm'
import type { DayHours } from '@/core/time/week-hours'
import { hasTaken } from '@/data/edits'
import { MerchantBranchManagementItem, MerchantBranchModel } from './models/branch'
import { EmployeeActivityModel, EmployeeModel, OfferedPermissionModel } from './models/employee'
import { OrganizationReader, requireData } from './organization-reader'
import {
  type BranchValues,
  branchBody,
  describesPlace,
  hoursBody,
  isSameBranch,
  type LocationValues,
  locationBody,
  type PolicyValues,
  policiesBody,
  type StoreValues,
  storeBody,
} from './store-bodies'
import { toldRows } from './told-rows'

type InOrganization = { organizationId: string }

/** Stores, workshops and warehouses, as their own people manage them: the profile, the branches and the employees. */
export class OrganizationManagementRepository extends OrganizationReader {
  // Any organisation

  /** With what the record held `before`, a colleague's change of the same fields is not undone by a second try. */
  async updateOrganization(organizationId: string, values: JsonMap, before?: JsonMap) {
    await writeOrConfirm(
      () => this.api.patch(ApiEndpoints.organizationDetail(organizationId), { data: values }),
      async () => hasTaken(await this.organization(organizationId), values, before),
    )
  }

  /** The server wants every field of it: where `values` are only the changed ones, `whole` gives them all for each try. */
  async updateWorkshopProfile(organizationId: string, values: JsonMap, whole?: () => Promise<JsonMap>) {
    await writeOrConfirm(
      () => this.api.post(ApiEndpoints.organizationWorkshopProfile(organizationId), { data: whole ?? values }),
      async () => hasTaken((await this.organization(organizationId)).workshopProfile ?? {}, values),
    )
  }

  // Its branches

  async getBranch(branchId: string, organizationId: string) {
    const reply = await this.api.get(ApiEndpoints.organizationBranch(organizationId, branchId))
    return MerchantBranchModel.fromMap(requireData(reply, 'تعذر تحميل بيانات الفرع'))
  }

  async createBranch(organizationId: string, values: JsonMap) {
    await createNew(
      () => this.api.post(ApiEndpoints.organizationBranches(organizationId), { data: values }),
      () => this.branches(organizationId),
      one => isSameBranch(one, values),
      one => one.branchName,
    )
  }

  async updateBranch(organizationId: string, branchId: string, values: JsonMap) {
    await this.api.patch(ApiEndpoints.organizationBranch(organizationId, branchId), { data: values })
  }

  async updateBranchBusinessHours(branchId: string, week: Latest<readonly DayHours[]>, organizationId: string) {
    const path = ApiEndpoints.organizationBranchBusinessHours(organizationId, branchId)
    await this.api.put(path, { data: async () => ({ items: hoursBody(await latest(week)) }) })
  }

  async setBranchClosure(organizationId: string, branchId: string, temporarilyClosed: boolean, reason = '') {
    const data = { temporarilyClosed, closedReason: reason.trim() || undefined }
    await this.api.patch(ApiEndpoints.organizationBranchClosure(organizationId, branchId), { data })
  }

  setBranchActive(active: boolean, branchId: string, organizationId: string) {
    return this.setBranchClosure(organizationId, branchId, !active)
  }

  markBranchAsHeadOffice(branchId: string, organizationId: string) {
    return this.updateBranch(organizationId, branchId, { isHeadOffice: true })
  }

  // Its employees

  async employees(organizationId: string) {
    return toldRows(await this.api.get(ApiEndpoints.organizationInvitations(organizationId))).map(EmployeeModel.fromMap)
  }

  async availablePermissions(organizationId: string) {
    const reply = await this.api.get(ApiEndpoints.organizationPermissions(organizationId))
    return toldRows(reply)
      .map(OfferedPermissionModel.fromMap)
      .filter(permission => permission.code)
  }

  async employeeActivity(organizationId: string, employeeId: string) {
    const reply = await this.api.get(ApiEndpoints.organizationEmployeeActivity(organizationId, employeeId))
    return toldRows(reply).map(EmployeeActivityModel.fromMap)
  }

  async addEmployee(organizationId: string, values: JsonMap) {
    // Somebody who has an account keeps its name, whatever was sent, and some roles bring further rights.
    const isSame = ({ phone, email, permissions, allBranches }: EmployeeModel) =>
      (values.phone ? isSamePhone(phone, values.phone) : email === values.email) &&
      [values.permissions ?? []].flat().every(right => permissions.includes(toText(right))) &&
      allBranches === (values.allBranches ?? allBranches)
    await createNew(
      () => this.api.post(ApiEndpoints.organizationInvitations(organizationId), { data: values }),
      () => this.employees(organizationId),
      isSame,
      one => one.title,
    )
  }

  /** Rights and branches are sent whole, so a function is asked for each try, with the employee as held at that moment. */
  async updateEmployeePermissions(
    organizationId: string,
    id: string,
    values: JsonMap | ((held: EmployeeModel) => JsonMap),
  ) {
    const latestValues = async () => {
      if (typeof values !== 'function') return values
      const held = (await this.employees(organizationId)).find(one => one.id === id)
      if (!held) throw new MovedOn('لم يعد هذا الموظف في الفريق.')
      return values(held)
    }
    await this.api.patch(ApiEndpoints.organizationMemberPermissions(organizationId, id), { data: latestValues })
  }

  async updateEmployeeStatus(organizationId: string, employeeId: string, status: string) {
    await this.api.patch(ApiEndpoints.organizationEmployeeStatus(organizationId, employeeId), { data: { status } })
  }

  async removeEmployee(organizationId: string, employeeId: string) {
    await this.api.delete(ApiEndpoints.organizationMember(organizationId, employeeId)).catch(passWhenGone)
  }

  // The signed-in merchant's store

  /** All fields at once. The store's own pages send only what was changed, with `updateOrganization`. */
  updateMerchantOrganization(store: StoreValues & InOrganization) {
    return this.updateOrganization(store.organizationId, storeBody(store))
  }

  updateVacationMode(isVacationMode: boolean, organizationId: string) {
    return this.updateOrganization(organizationId, { isVacationMode })
  }

  /** The server wants all of them: `whole` gives them for each try, with what colleagues have changed meanwhile. */
  async updateMerchantPolicies(policies: PolicyValues & InOrganization, whole?: () => Promise<PolicyValues>) {
    const path = ApiEndpoints.organizationMerchantProfile(policies.organizationId)
    await this.api.post(path, { data: async () => policiesBody(await latest(whole ?? policies)) })
  }

  async getMerchantStoreLocation() {
    const reply = await this.api.get(ApiEndpoints.merchantStoreLocation)
    return MerchantBranchManagementItem.fromMap(requireData(reply, 'تعذر تحميل موقع المتجر الرئيسي'))
  }

  async updateMerchantStoreLocation(location: LocationValues, before?: MerchantBranchManagementItem) {
    const data = locationBody(location)
    const held = ({ addressLabel, ...point }: MerchantBranchManagementItem) =>
      pointOf({ ...point, addressLine1: addressLabel })
    return writeOrConfirm(
      async () => {
        const saved = toMap((await this.api.patch(ApiEndpoints.merchantStoreLocation, { data })).data).data
        // Accepted without a word of what holds now.
        return isMap(saved) ? MerchantBranchManagementItem.fromMap(saved) : this.getMerchantStoreLocation()
      },
      async () => {
        const now = await this.getMerchantStoreLocation()
        return hasTaken(held(now), pointOf(data), before && held(before)) && now
      },
    )
  }

  async updateMerchantBranchLocation(location: Omit<LocationValues, 'districtId' | 'areaId'> & { branchId: string }) {
    await this.api.patch(ApiEndpoints.merchantBranchLocation(location.branchId), { data: locationBody(location) })
  }

  createMerchantBranch(branch: BranchValues & InOrganization) {
    const businessHours = branch.businessHours.length ? hoursBody(branch.businessHours) : undefined
    return this.createBranch(branch.organizationId, { ...branchBody(branch), businessHours })
  }

  /** A whole branch, in up to three requests that are each kept. The store's form sends only what was changed. */
  async updateMerchantBranch(branchId: string, branch: BranchValues & InOrganization) {
    const { organizationId, addressLine1, cityId, latitude, longitude, businessHours } = branch
    await this.updateBranch(organizationId, branchId, branchBody(branch))
    if (latitude !== null && longitude !== null && describesPlace(addressLine1)) {
      await this.updateMerchantBranchLocation({ addressLine1, branchId, cityId, latitude, longitude })
    }
    if (businessHours.length) await this.updateBranchBusinessHours(branchId, businessHours, organizationId)
  }
}

/** For comparing: servers keep a point with fewer digits than a map gives. */
const pointOf = (place: { addressLine1: string | null; latitude: number | null; longitude: number | null }) => ({
  addressLine1: place.addressLine1,
  latitude: place.latitude?.toFixed(5),
  longitude: place.longitude?.toFixed(5),
})

export const organizationManagementRepository = new OrganizationManagementRepository(apiClient)
