import type { Verification, VerificationStatus } from '../../records/organizations/verifications'
import { days, fromNow, type World } from '../../server/world'
import { fileUrl } from '../files'
import { cast, castId } from '../people'
import { organizationSeeds } from './organization-seeds'
import { seedPaper } from './papers'

const reviewersNotes: Partial<Record<VerificationStatus, string>> = {
  APPROVED: 'المستندات مكتملة.',
  REJECTED: 'صورة السجل التجاري غير واضحة',
  DOCUMENTS_REQUIRED: 'أرفق صورة عقد إيجار المحل.',
  SUSPENDED: 'شكاوى متكررة من قطع غير مطابقة.',
}

const papers = [
  ['COMMERCIAL_REGISTRATION', 'سجل تجاري'],
  ['NATIONAL_ID', 'بطاقة شخصية'],
] as const

/** One request for each seeded organisation, standing where its seed says. */
export const seedVerifications = (world: World) =>
  organizationSeeds.toReversed().map(({ id, name, owner, verification = 'APPROVED' }): Verification => {
    const status = verification as VerificationStatus
    const wasApproved = status === 'APPROVED' || status === 'SUSPENDED'
    const steps = new Set<VerificationStatus>(wasApproved ? ['SUBMITTED', 'APPROVED', status] : ['SUBMITTED', status])
    const age = days(status === 'APPROVED' ? 400 - id : 2)
    return {
      id: 500 + id,
      organizationId: id,
      status,
      notes: '',
      documents: papers.map(([documentType, title], index) => {
        const file = seedPaper(world, {
          id: `F-paper-${id}-${index}`,
          ownerId: castId(owner),
          organizationId: id,
          purpose: 'VERIFICATION_DOCUMENT',
          title,
          lines: [name, cast[owner][1], `رقم ${48200 + id * 7 + index}`],
        })
        const { fileName, mimeType } = file
        return {
          id: id * 10 + index,
          documentType,
          side: 'FRONT',
          fileName,
          mimeType,
          fileUrl: fileUrl(file.id),
          notes: '',
        }
      }),
      history: [...steps].map((step, turn) => ({
        status: step,
        note: reviewersNotes[step] ?? '',
        personId: castId(turn ? 'admin' : owner),
        at: fromNow(world, days(turn / 2) - age),
      })),
    }
  })
