import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints as to } from '@/core/http/api-endpoints'
import type { Latest } from '@/core/http/body'
import { dataOf } from '@/core/http/reply'
import type { JsonMap } from '@/core/read/read'
import { createNew } from '@/core/saving/write-or-confirm'
import { hasAllSent } from '@/data/edits'
import { type AdminVehicleCatalogNode, AdminVehicleCatalogSnapshot, type CatalogLevel } from './catalog-node'

export class AdminVehicleCatalogRepository {
  constructor(private readonly api: ApiClient) {}

  getCatalog = async () => AdminVehicleCatalogSnapshot.fromJson(dataOf(await this.api.get(to.adminVehicleCatalog)))

  createMake = (data: JsonMap) => this.create('makes', to.adminVehicleCatalogMakes, data)
  updateMake = (id: number, data: Latest<JsonMap>) => this.api.patch(to.adminVehicleCatalogMake(id), { data })

  createModel = (data: JsonMap) => this.create('models', to.adminVehicleCatalogModels, data)
  updateModel = (id: number, data: Latest<JsonMap>) => this.api.patch(to.adminVehicleCatalogModel(id), { data })

  createVariant = (data: JsonMap) => this.create('variants', to.adminVehicleCatalogVariants, data)
  updateVariant = (id: number, data: Latest<JsonMap>) => this.api.patch(to.adminVehicleCatalogVariant(id), { data })

  setActive = (id: number, isActive: boolean) =>
    this.api.patch(to.adminVehicleCatalogNodeStatus(id), { data: { isActive } })

  private create(level: CatalogLevel, path: string, data: JsonMap) {
    const sent = { ...data, parentId: data.makeId ?? data.modelId }
    return createNew<unknown, AdminVehicleCatalogNode>(
      () => this.api.post(path, { data }),
      async () => (await this.getCatalog())[level],
      node => hasAllSent(node, sent),
      ({ nameAr }) => nameAr,
    )
  }
}

export const adminVehicleCatalogRepository = new AdminVehicleCatalogRepository(apiClient)
