import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { firstCode, firstText, type JsonMap } from '@/core/read/read'
import { mapIn, mapsIn, readWithin } from '../admin-requests'

export type Readiness = ReturnType<typeof readReadiness>

const readReadiness = (raw: JsonMap) => ({
  status: firstCode(raw, 'status'),
  raw,
})

export type QualityRun = ReturnType<typeof readQualityRun>

const readQualityRun = (raw: JsonMap) => ({
  title: firstText(raw, 'title'),
  runKey: firstText(raw, 'runKey'),
  environment: firstText(raw, 'environment'),
  scope: firstText(raw, 'scope'),
  status: firstCode(raw, 'status'),
  raw,
})

export type ChecklistItem = ReturnType<typeof readChecklistItem>

const readChecklistItem = (raw: JsonMap) => ({
  itemKey: firstText(raw, 'itemKey'),
  title: firstText(raw, 'titleAr', 'titleEn'),
  moduleCode: firstText(raw, 'moduleCode'),
  description: firstText(raw, 'description'),
  status: firstCode(raw, 'status'),
  raw,
})

export type Deployment = ReturnType<typeof readDeployment>

const readDeployment = (raw: JsonMap) => ({
  deploymentKey: firstText(raw, 'deploymentKey'),
  version: firstText(raw, 'version'),
  environment: firstText(raw, 'environment'),
  status: firstCode(raw, 'status'),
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
