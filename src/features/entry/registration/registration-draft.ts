import { YemenPhoneValidator } from '@/core/phone/yemen-phone'
import { type JsonMap, toMaps, toText, toWhole } from '@/core/read/read'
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
  /** What was sent without an answer: any of these may be what the server has. */
  sent: readonly SentRegistration[]
  /** What its owner has to know beside the success. */
  note: string
}

export interface SentRegistration {
  accountType: AccountType
  phone: string
  name: string
  /** All that was sent in one text, by which a correction is known. The documents stand in it by name and size. */
  content: string
}

export const newRegistration: Registration = {
  accountType: '',
  step: 'details',
  texts: noTexts,
  place: { stateId: null, cityId: null, districtId: null, areaId: null },
  documentType: 'NATIONAL_ID',
  documents: [],
  sent: [],
  note: '',
}

export function sentNow({ accountType, texts, place, documentType, documents }: Registration): SentRegistration {
  const isCustomer = accountType === 'customer'
  const { fullName, email, ...business } = trimmed(texts)
  const phone = YemenPhoneValidator.tryParse(texts.phone)?.e164 ?? texts.phone
  const files = documents.filter(one => one.documentType === documentType)
  const names = files.map(({ side, fileName, fileSizeBytes }) => `${side} ${fileName} ${fileSizeBytes}`).sort()
  const content = [accountType, fullName, email, phone, ...(isCustomer ? [] : [{ ...business, phone }, place, names])]
  return {
    accountType: accountType || 'customer',
    phone,
    name: isCustomer ? fullName : business.businessName,
    content: JSON.stringify(content),
  }
}

/** What was sent with this number got no answer. */
export function hasUnanswered(registration: Registration) {
  const { phone } = sentNow(registration)
  return registration.sent.some(one => one.phone === phone)
}

export const trimmed = (texts: RegistrationTexts) =>
  Object.fromEntries(Object.entries(texts).map(([name, text]) => [name, text.trim()])) as RegistrationTexts

/** Once the server has accepted the application, the draft says what comes next, and the documents are let go. */
export function writeDraft(registration: Registration, now = new Date()): JsonMap {
  const { accountType, step, texts, place, documentType, documents, sent, note } = registration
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
    ...(accepted ? { stage: 'subscription', ...(note && { note }) } : { documents, ...(sent.length && { sent }) }),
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
    sent: toMaps(draft.sent) as unknown as SentRegistration[],
    note: toText(draft.note),
  }
}
