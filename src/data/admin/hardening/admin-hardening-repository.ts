/*
 * Fetches the system reports and hands each reply to its reader in hardening-reports, so callers
 * get typed values instead of raw maps. The module list is requested for a locale; the other two
 * reads take no parameters. Nothing is caught here, so a failed request reaches the caller.
 */
import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { mapIn, mapsIn, readWithin } from '../admin-requests'
import { readHardeningOverview, readNamingReport, readSystemModule } from './hardening-reports'

export class AdminHardeningRepository {
  constructor(private readonly api: ApiClient) {}

  async systemModules(locale: string) {
    return mapsIn(await readWithin(this.api, ApiEndpoints.adminSystemModules, { query: { locale } })).map(
      readSystemModule,
    )
  }

  async namingStandardReport() {
    return readNamingReport(mapIn(await readWithin(this.api, ApiEndpoints.adminSystemNaming)))
  }

  async systemHardeningOverview() {
    return readHardeningOverview(mapIn(await readWithin(this.api, ApiEndpoints.adminSystemOverview)))
  }
}

export const adminHardeningRepository = new AdminHardeningRepository(apiClient)
