import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { firstCode, firstMaps, firstNumber, firstText, firstTruth, type JsonMap } from '@/core/read/read'
import { mapIn, mapsIn, readWithin } from '../admin-requests'

export type SystemModule = ReturnType<typeof readSystemModule>

const readSystemModule = (raw: JsonMap) => ({
  code: firstText(raw, 'code'),
  title: firstText(raw, 'title'),
  groupCode: firstText(raw, 'groupCode'),
  permissionCode: firstText(raw, 'permissionCode'),
  isEnabled: firstTruth(raw, 'isEnabled') ?? false,
  raw,
})

export type NamingReport = ReturnType<typeof readNamingReport>

const readNamingReport = (raw: JsonMap) => ({
  violationCount: firstNumber(raw, 'violationCount'),
  compatibilityPolicy: firstText(raw, 'compatibilityPolicy'),
  violations: firstMaps(raw, 'violations').map(one => ({
    name: firstText(one, 'name'),
    reason: firstText(one, 'reason'),
  })),
  raw,
})

export type Finding = ReturnType<typeof readFinding>

const readFinding = (raw: JsonMap) => ({
  severity: firstCode(raw, 'severity'),
  category: firstText(raw, 'category'),
  title: firstText(raw, 'title'),
  description: firstText(raw, 'description'),
  suggestion: firstText(raw, 'suggestion'),
  raw,
})

export type HardeningOverview = ReturnType<typeof readHardeningOverview>

const readHardeningOverview = (raw: JsonMap) => ({
  critical: firstNumber(raw, 'summary.CRITICAL'),
  high: firstNumber(raw, 'summary.HIGH'),
  medium: firstNumber(raw, 'summary.MEDIUM'),
  tableCount: firstNumber(raw, 'database.tableCount'),
  findings: firstMaps(raw, 'findings').map(readFinding),
  raw,
})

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
