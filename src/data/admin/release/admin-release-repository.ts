import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { first, firstText, type JsonMap, toText } from '@/core/read/read'
import { mapIn, mapsIn, readWithin } from '../admin-requests'

function readReadiness(raw: JsonMap) {
  const missingTables = first(raw, 'missingTables')
  const blockers = first(raw, 'blockers')
  return {
    status: firstText(raw, 'status') || 'UNKNOWN',
    blockers: Array.isArray(blockers) ? String(blockers.length) : toText(blockers) || '0',
    missingTables: Array.isArray(missingTables) ? missingTables.map(toText).filter(Boolean) : [],
    raw,
  }
}

const readQualityRun = (raw: JsonMap) => ({
  title: firstText(raw, 'title', 'runKey'),
  runKey: firstText(raw, 'runKey'),
  environment: firstText(raw, 'environment'),
  scope: firstText(raw, 'scope'),
  status: firstText(raw, 'status'),
  raw,
})

const readChecklistItem = (raw: JsonMap) => ({
  itemKey: firstText(raw, 'itemKey'),
  title: firstText(raw, 'titleAr', 'titleEn', 'itemKey'),
  moduleCode: firstText(raw, 'moduleCode'),
  description: firstText(raw, 'description'),
  status: firstText(raw, 'status'),
  raw,
})

const readDeployment = (raw: JsonMap) => ({
  deploymentKey: firstText(raw, 'deploymentKey'),
  version: firstText(raw, 'version'),
  environment: firstText(raw, 'environment'),
  status: firstText(raw, 'status'),
  raw,
})

export class AdminReleaseRepository {
  constructor(private readonly api: ApiClient) {}

  async qualityReadiness() {
    return readReadiness(mapIn(await readWithin(this.api, ApiEndpoints.qualityReadiness)))
  }

  async qualityRuns() {
    return mapsIn(await readWithin(this.api, ApiEndpoints.qualityRuns)).map(readQualityRun)
  }

  async releaseChecklist() {
    return mapsIn(await readWithin(this.api, ApiEndpoints.qualityReleaseChecklist)).map(readChecklistItem)
  }

  async deploymentRuns() {
    return mapsIn(await readWithin(this.api, ApiEndpoints.qualityDeployments)).map(readDeployment)
  }
}

export const adminReleaseRepository = new AdminReleaseRepository(apiClient)
