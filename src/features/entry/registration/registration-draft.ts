import { type JsonMap, toText, toWhole } from '@/core/read/read'
import { formatDate } from '@/core/time/time'
import type { Place } from '@/shell/places/place'
import { type DocumentType, documentRules, readDocuments, type VerificationDocument } from './verification-documents'

export const accountTypes = ['customer', 'merchant', 'workshop'] as const
export type AccountType = (typeof accountTypes)[number]

const steps = ['details', 'code', 'documents', 'submitted'] as const
export type RegistrationStep = (typeof steps)[number]

/** What has been typed, or taken over from the map. */
export const noTexts = {
  fullName: '',
  phone: '',
  email: '',
  address: '',
  branchName: 'الفرع الرئيسي',
  businessName: '',
  description: '',
  latitude: '',
  longitude: '',
  mapUrl: '',
}
export type RegistrationTexts = typeof noTexts

/** A registration as far as it has come. The one-time code is no part of it: that is stored nowhere. */
export interface Registration {
  accountType: AccountType | ''
  step: RegistrationStep
  texts: RegistrationTexts
  place: Place
  documentType: DocumentType
  documents: readonly VerificationDocument[]
  /** The number of an application that was sent, as long as nobody knows whether it arrived. */
  sentFor: string
}

export const newRegistration: Registration = {
  accountType: '',
  step: 'details',
  texts: noTexts,
  place: { stateId: null, cityId: null, districtId: null, areaId: null },
  documentType: 'NATIONAL_ID',
  documents: [],
  sentFor: '',
}

/** Once the server has accepted the application, the draft says what comes next, and the documents are let go. */
export function writeDraft(registration: Registration, now = new Date()): JsonMap {
  const { accountType, step, texts, place, documentType, documents, sentFor } = registration
  const { stateId, cityId, districtId, areaId } = place
  const accepted = step === 'submitted'
  return {
    version: accepted ? 3 : 2,
    accountType,
    step: steps.indexOf(step),
    ...texts,
    stateId,
    cityId,
    districtId,
    areaId,
    documentType,
    ...(accepted ? { stage: 'subscription' } : { documents, ...(sentFor && { sentFor }) }),
    updatedAt: formatDate(now, 'yyyy-MM-ddTHH:mm:ss'),
  }
}

/** Nothing when it is not the draft of a merchant or a workshop. */
export function readDraft(draft: JsonMap | null): Registration | null {
  const accountType = toText(draft?.accountType).trim().toLowerCase()
  if (!draft || (accountType !== 'merchant' && accountType !== 'workshop')) return null
  const texts = Object.entries(noTexts).map(([name, usual]) => [name, toText(draft[name] ?? usual)])
  const step = Math.min(2, Math.max(0, toWhole(draft.step) ?? 0))
  const documentType = toText(draft.documentType)
  return {
    accountType,
    step: steps[step] ?? 'details',
    texts: Object.fromEntries(texts) as RegistrationTexts,
    place: {
      stateId: toWhole(draft.stateId),
      cityId: toWhole(draft.cityId),
      districtId: toWhole(draft.districtId),
      areaId: toWhole(draft.areaId),
    },
    documentType: Object.hasOwn(documentRules, documentType) ? (documentType as DocumentType) : 'NATIONAL_ID',
    documents: readDocuments(draft.documents),
    sentFor: toText(draft.sentFor),
  }
}
