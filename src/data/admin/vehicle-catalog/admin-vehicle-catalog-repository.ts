import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints as to } from '@/core/http/api-endpoints'
import { dataOf } from '@/core/http/reply'
import type { JsonMap } from '@/core/read/read'
import { AdminVehicleCatalogSnapshot } from './catalog-node'

export class AdminVehicleCatalogRepository {
  constructor(private readonly api: ApiClient) {}

  getCatalog = async () => AdminVehicleCatalogSnapshot.fromJson(dataOf(await this.api.get(to.adminVehicleCatalog)))

  createMake = (data: JsonMap) => this.api.post(to.adminVehicleCatalogMakes, { data })
  updateMake = (id: number, data: JsonMap) => this.api.patch(to.adminVehicleCatalogMake(id), { data })

  createModel = (data: JsonMap) => this.api.post(to.adminVehicleCatalogModels, { data })
  updateModel = (id: number, data: JsonMap) => this.api.patch(to.adminVehicleCatalogModel(id), { data })

  createVariant = (data: JsonMap) => this.api.post(to.adminVehicleCatalogVariants, { data })
  updateVariant = (id: number, data: JsonMap) => this.api.patch(to.adminVehicleCatalogVariant(id), { data })

  setActive = (id: number, isActive: boolean) =>
    this.api.patch(to.adminVehicleCatalogNodeStatus(id), { data: { isActive } })
}

export const adminVehicleCatalogRepository = new AdminVehicleCatalogRepository(apiClient)
