import { useRef, useState } from 'react'
import type { SecureUploadedFile } from '@/core/files/secure-files'
import { UserFacingError } from '@/core/http/api-exception'
import { watchPage } from '@/core/routes/watch-page'
import { authController } from '@/data/auth/auth-controller'
import { showSnack } from '@/ui/feedback/snack'
import { tellFailedUpload } from './failed-upload'
import { AfterSalesAttachmentPicker, type AttachmentPurpose } from './pick-and-upload'

type Files = readonly SecureUploadedFile[]

export interface UploadRules extends AttachmentPurpose {
  /** Said before the reason of a failure. */
  failed?: string
}

/** Picks and uploads one file at a time. `pick` gives nothing when the person backs out, or after it has told a failure. */
export function useUpload() {
  const [busy, setBusy] = useState(false)
  const running = useRef(false)
  async function pick({ failed = 'تعذر رفع المرفق بأمان: ', ...purpose }: UploadRules) {
    if (running.current) return null
    running.current = true
    setBusy(true)
    const person = authController.state.user?.id
    const isHere = watchPage()
    const onFailure = (fileName: string, error: unknown) =>
      tellFailedUpload(fileName, error, { failed, mayAsk: isHere() })
    try {
      const file = await AfterSalesAttachmentPicker.pickAndUpload({ onFailure, ...purpose })
      return authController.state.user?.id === person ? file : null
    } catch (error) {
      showSnack(failed + UserFacingError.message(error), { tone: 'danger' })
      return null
    } finally {
      running.current = false
      setBusy(false)
    }
  }
  return { pick, busy }
}

/**
 * The files that go with a form. Each is uploaded as soon as it is chosen, and the form sends their `ids`. It must not
 * be sent while `busy`, or the last file is left out.
 *
 *   const evidence = useAttachments({ purpose: 'DISPUTE_EVIDENCE', resourceType: 'RETURN_DRAFT', resourceId }, 6)
 *   <AttachmentsField of={evidence} label="إرفاق صورة أو PDF" />
 *
 * Given a field of a form (`form.field('photos')`), they are held there, and its draft keeps them over a reload.
 */
export function useAttachments(
  rules: UploadRules,
  max: number,
  field?: { value: Files; onChange(files: Files): void },
) {
  const [own, setOwn] = useState<Files>([])
  const { value: files, onChange } = field ?? { value: own, onChange: setOwn }
  // One can be removed while another is being uploaded.
  const latest = useRef(files)
  latest.current = files
  const { pick, busy } = useUpload()
  const full = files.length >= max
  return {
    files,
    ids: files.map(file => file.id),
    busy,
    full,
    async add() {
      const file = !full && (await pick(rules))
      if (file) onChange([...latest.current, file])
    },
    remove: (file: SecureUploadedFile) => onChange(files.filter(other => other.id !== file.id)),
    clear: () => onChange([]),
  }
}

export type Attachments = ReturnType<typeof useAttachments>
