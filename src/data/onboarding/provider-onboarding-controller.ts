import { ApiException, UserFacingError } from '@/core/http/api-exception'
import { toCode } from '@/core/read/read'
import { isDropped } from '@/core/saving/until-answered'
import { type LocalStorageService, localStorageService } from '@/core/storage/local-storage-service'
import { providerTypes } from '@/data/auth/user-model'
import { hasOpenRequest, type ProviderApplication, takesDocuments } from './provider-application'
import {
  type BankAccount,
  type FirstBranch,
  type MerchantProfile,
  type NewOrganization,
  type ProviderOnboardingRepository,
  providerOnboardingRepository,
  type VerificationDocument,
  type Week,
  type WorkshopProfile,
} from './provider-onboarding-repository'

export interface ProviderOnboardingState {
  /** The kind of the organisation, or the chosen one while there is none yet. */
  organizationType: string
  application: ProviderApplication | null
}

/** The kinds that people register themselves, and that have plans. */
export const isStoreOrWorkshop = (type: string) => type === 'MERCHANT' || type === 'WORKSHOP'

const ranking = ['PENDING_REVIEW', 'DRAFT', 'APPROVED']
const priority = ({ status }: ProviderApplication) => (ranking.includes(status) ? ranking.indexOf(status) : 3)

/**
 * The wizard's steps. How far somebody has come is the server's knowledge; the device only remembers the chosen kind
 * and which organisation is meant. A step that fails throws.
 */
export class ProviderOnboardingController {
  constructor(
    private readonly repository: ProviderOnboardingRepository,
    private readonly storage: LocalStorageService,
  ) {}

  setOrganizationType(type: string) {
    return this.storage.setProviderOrganizationType(type)
  }

  forgetOrganizationType() {
    return this.storage.clearProviderOnboardingDraft()
  }

  async load(): Promise<ProviderOnboardingState> {
    const own = await this.resolveProviderOrganizationFromServer()
    const application = own && (await this.repository.getOrganizationDetail(own.id))
    return { application, organizationType: own?.type ?? toCode(await this.storage.getProviderOrganizationType()) }
  }

  /**
   * The named organisation, else the person's own: a link or a draft may stem from whoever used the phone before.
   * `isSummary` says that only its row in the person's list could be read.
   */
  async getOrganizationDetail(organizationId = '') {
    if (organizationId.trim()) {
      try {
        return { application: await this.repository.getOrganizationDetail(organizationId.trim()), isSummary: false }
      } catch (error) {
        if (!(error instanceof ApiException && [403, 404].includes(error.statusCode ?? 0))) throw error
      }
    }
    const own = await this.resolveProviderOrganizationFromServer()
    if (!own) return null
    const detail = await this.repository.getOrganizationDetail(own.id).catch(() => null)
    return { application: detail ?? own, isSummary: !detail }
  }

  async createOrganization(organization: NewOrganization) {
    const type = toCode(await this.storage.getProviderOrganizationType())
    if (!type) throw new Error('يرجى اختيار نوع المزود أولاً')
    await this.repository.createOrganization(type, organization)
  }

  async createBranch(branch: FirstBranch) {
    await this.repository.createBranch(await this.currentOrganization(), branch)
  }

  async saveMerchantProfile(changes: Partial<MerchantProfile>) {
    await this.repository.saveMerchantProfile((await this.currentOrganization()).id, changes)
  }

  async saveWorkshopProfile(changes: Partial<WorkshopProfile>) {
    await this.repository.saveWorkshopProfile((await this.currentOrganization()).id, changes)
  }

  async createBankAccount(account: BankAccount) {
    await this.repository.createBankAccount((await this.currentOrganization()).id, account)
  }

  async saveBusinessHours(week: Week | ((held: Week) => Week)) {
    await this.repository.saveBusinessHours((await this.currentOrganization()).id, week)
  }

  /**
   * A request that is still open gets the documents; only otherwise is a new one made. It stands without those that could
   * not be attached: they come back, with the reason.
   */
  async submitVerification(notes: string | null, documents: readonly VerificationDocument[]) {
    const application = await this.repository.getOrganizationDetail((await this.currentOrganization()).id)
    if (!takesDocuments(application)) throw new Error('صدر قرار الإدارة في طلبك. راجع حالة الاعتماد.')
    const isNew = !hasOpenRequest(application)
    const requestId = isNew
      ? await this.repository.submitVerificationRequest(application.id, notes)
      : application.verificationRequestId

    const left: VerificationDocument[] = []
    const failures: unknown[] = []
    for (const document of documents) {
      // An open request has no other place for what the applicant wants to say.
      await this.repository
        .addVerificationDocument({ id: application.id, requestId }, document, isNew ? null : notes)
        .catch(error => {
          if (isDropped(error)) throw error
          left.push(document)
          failures.push(error)
        })
    }
    if (!isNew && left.length === documents.length) throw failures[0]
    return { isNew, left, reason: left.length ? UserFacingError.message(failures[0]) : '' }
  }

  private async currentOrganization() {
    const own = await this.resolveProviderOrganizationFromServer()
    if (!own) throw new Error('لا يوجد طلب اعتماد مرتبط بهذا الحساب حتى الآن.')
    return own
  }

  /** A lookup that fails throws, and leaves the draft alone. */
  private async resolveProviderOrganizationFromServer() {
    const all = (await this.repository.getMyOrganizations()).filter(one => one.id && providerTypes.includes(one.type))
    if (['MERCHANT', 'WORKSHOP'].every(type => all.some(one => one.type === type))) {
      throw new Error('لا يمكن استخدام حساب واحد كتاجر وورشة. استخدم رقمًا منفصلًا لكل نوع نشاط.')
    }
    const storedId = (await this.storage.getProviderOrganizationId()).trim()
    const storedType = toCode(await this.storage.getProviderOrganizationType())
    all.sort((one, other) => priority(one) - priority(other))
    const chosen =
      all.find(one => one.ids.includes(storedId)) ??
      all.find(one => isStoreOrWorkshop(storedType) && one.type === storedType) ??
      all.at(0)
    if (!chosen) {
      // A kind without an identifier is the choice for an organisation that is still to be created.
      if (storedId) await this.storage.clearProviderOnboardingDraft()
      return null
    }
    if (chosen.id !== storedId) await this.storage.setProviderOrganizationId(chosen.id)
    if (chosen.type !== storedType) await this.storage.setProviderOrganizationType(chosen.type)
    return chosen
  }
}

export const providerOnboardingController = new ProviderOnboardingController(
  providerOnboardingRepository,
  localStorageService,
)
