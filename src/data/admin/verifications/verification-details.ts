import { decodeBase64File } from '@/core/files/secure-files'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { mapLink } from '@/core/places/map-link'
import {
  firstAmount,
  firstCode,
  firstDate,
  firstMap,
  firstMaps,
  firstRead,
  firstText,
  type JsonMap,
  toTrimmed,
} from '@/core/read/read'
import { lookUp } from '@/core/texts/labels'
import { documentTypeLabel } from '@/data/organizations/verification-labels'
import { firstFilled } from './request-rows'
import { VerificationRequest } from './verification-request'

/** Servers write "null" and "undefined" where they have no file. */
const fileValue = (map: JsonMap, ...keys: string[]) =>
  firstRead(map, keys, value => toTrimmed(value).replace(/^(null|undefined)$/i, '') || null) ?? ''

const sides: Record<string, string> = { FRONT: 'الوجه الأمامي', BACK: 'الوجه الخلفي' }

export type VerificationDocument = ReturnType<typeof readDocument>

function readDocument(raw: JsonMap) {
  const [type, side] = [firstText(raw, 'documentType'), firstText(raw, 'side')]
  const fileName = fileValue(raw, 'fileName')
  const fileUrl = fileValue(raw, 'fileUrl', 'fileViewUrl', 'viewUrl')
  const dataUrl = fileValue(raw, 'fileDataUrl', 'fileContentBase64', 'previewBase64')
  return {
    title: [type && documentTypeLabel(type), lookUp(sides, side) ?? side, fileName].filter(Boolean).join(' • '),
    fileName,
    mimeType: firstText(raw, 'mimeType').toLowerCase(),
    fileUrl,
    dataUrl,
    canPreview: Boolean(fileUrl || decodeBase64File(dataUrl)?.bytes.length),
  }
}

/** The plan that an applicant chose, and how they say they paid for it. */
export type SubscriptionEvidence = ReturnType<typeof readEvidence>

function readEvidence(raw: JsonMap) {
  const status = firstCode(raw, 'status') || 'PENDING_REVIEW'
  /** Refused with the account alone: what was paid waits for the next decision. */
  const isPaymentKept = status === 'REJECTED' && ['PENDING_REVIEW', 'PENDING'].includes(firstCode(raw, 'paymentStatus'))
  return {
    id: firstText(raw, 'id', 'publicId'),
    status,
    isPaymentKept,
    /** It runs, or will with the approval of its account. */
    startsWithAccount: isPaymentKept || ['ACTIVE', 'APPROVED', 'PENDING_REVIEW', 'PENDING'].includes(status),
    isRunning: ['ACTIVE', 'APPROVED'].includes(status),
    isPaymentRefused: status === 'REJECTED' && !isPaymentKept,
    planName: firstText(raw, 'planName', 'planNameAr', 'planCode') || 'باقة غير محددة',
    amount: firstAmount(raw, 'amount'),
    currency: firstText(raw, 'currency') || 'YER',
    reference: fileValue(raw, 'proofReference'),
    senderName: firstText(raw, 'senderName'),
    senderPhone: firstText(raw, 'senderPhone'),
    startsAt: firstDate(raw, 'startsAt'),
    endsAt: firstDate(raw, 'endsAt'),
    proof: proofOf(raw),
  }
}

export const SubscriptionEvidence = { fromMap: readEvidence }

/** A sender's name and phone alone are no proof. */
function proofOf(subscription: JsonMap) {
  const id = firstText(subscription, 'id', 'publicId')
  const fileName = fileValue(subscription, 'proofFileName')
  const fileDataUrl = fileValue(subscription, 'proofDataUrl', 'fileDataUrl', 'proofFileContentBase64', 'previewBase64')
  const link = fileValue(subscription, 'proofFileUrl', 'fileUrl')
  if (!(link || fileName || fileDataUrl || fileValue(subscription, 'proofReference'))) return null
  return readDocument({
    documentType: 'سند دفع الاشتراك',
    fileName: fileName || 'subscription-payment-proof',
    fileUrl: link || (id && ApiEndpoints.adminSubscriptionProof(id)),
    mimeType: firstText(subscription, 'proofMimeType', 'mimeType'),
    fileDataUrl,
  })
}

const subscriptionPlaces = [
  'activeSubscription',
  'latestSubscription',
  'subscription',
  'initialSubscription',
  'subscriptionRequest',
  'organization.activeSubscription',
  'organization.latestSubscription',
  'organization.subscription',
]

export type VerificationDetails = ReturnType<typeof readDetails>

function readDetails(raw: JsonMap) {
  const subscription = firstFilled(subscriptionPlaces.map(place => firstMap(raw, place)))
  return {
    ...VerificationRequest.fromMap(raw),
    title: firstText(raw, 'organization.displayName'),
    notes: firstText(raw, 'notes'),
    branches: firstMaps(raw, 'organization.branches').map(branch => ({
      name: firstText(branch, 'branchName') || 'فرع رئيسي',
      mapUrl: firstText(branch, 'mapUrl'),
      city: firstText(branch, 'cityName'),
      district: firstText(branch, 'districtName'),
      area: firstText(branch, 'areaName'),
      address: firstText(branch, 'address_line_1', 'addressLine1'),
      coordinates: ['latitude', 'longitude'].map(key => firstText(branch, key) || '-').join(', '),
    })),
    subscription: subscription ? readEvidence(subscription) : null,
    documents: firstMaps(raw, 'documents').map(readDocument),
    reviewNotes: firstMaps(raw, 'reviewNotesHistory').map(note => ({
      text: firstText(note, 'note') || '-',
      type: firstText(note, 'noteType') || '-',
      actor: firstText(note, 'actor') || '-',
    })),
    history: firstMaps(raw, 'statusHistory').map(change => ({
      from: firstText(change, 'fromStatus') || '-',
      to: firstText(change, 'toStatus') || '-',
      reason: firstText(change, 'reason') || '-',
      by: firstText(change, 'changedBy') || '-',
    })),
  }
}

export const VerificationDetails = { fromMap: readDetails }

/** An applicant's link as the browser opens it: a phone's "geo:" names a point, and maps answer over https. */
export function mapPageOf(link: string) {
  const [, latitude, longitude] = /^\s*geo:(?:.*[?&]q=)?(-?[\d.]+),(-?[\d.]+)/i.exec(link) ?? []
  return latitude && longitude
    ? mapLink({ latitude: Number(latitude), longitude: Number(longitude) })
    : link.replace(/^\s*http:/i, 'https:')
}
