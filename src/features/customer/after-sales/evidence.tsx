import { ApiException, UserFacingError } from '@/core/http/api-exception'
import { watchPage } from '@/core/routes/watch-page'
import { changeChatDraft, useChatDraft } from '@/shell/chat/chat-drafts'
import { AttachmentsField } from '@/shell/files/attachments-field'
import { type Attachments, useUpload } from '@/shell/files/use-attachments'
import { confirm } from '@/ui/dialogs/confirm'
import { showSnack } from '@/ui/feedback/snack'

const mostFiles = 6

/**
 * The photos and documents of a request that is not sent yet. They are kept as a chat's unsent files are, so they
 * outlive a reload, and an upload that ends after the customer has left the page is there when they come back.
 */
export function useEvidence(resourceType: string, resourceId: string) {
  const draftKey = `${resourceType}-${resourceId}`
  const { files } = useChatDraft(draftKey)
  const { pick, busy } = useUpload()
  const full = files.length >= mostFiles
  const evidence: Attachments = {
    files,
    ids: files.map(file => file.id),
    busy,
    full,
    async add() {
      if (full) return
      const isHere = watchPage()
      const onFailure = (fileName: string, error: unknown) => tellFailure(fileName, error, isHere())
      const file = await pick({ purpose: 'DISPUTE_EVIDENCE', resourceType, resourceId, onFailure })
      if (file) changeChatDraft(draftKey, now => ({ files: [...now.files, file] }))
    },
    remove: file => changeChatDraft(draftKey, now => ({ files: now.files.filter(({ id }) => id !== file.id) })),
    clear: () => changeChatDraft(draftKey, () => ({ files: [] })),
  }
  return { ...evidence, draftKey }
}

/** Names the file and the reason. Where the line failed and not the file, it offers to send the same file again. */
async function tellFailure(fileName: string, error: unknown, mayAsk: boolean) {
  const message = `تعذر رفع المرفق بأمان: ${UserFacingError.message(error)} (${fileName})`
  const mayPass = error instanceof ApiException && (error.isTransientNetworkFailure || Boolean(error.unknownOutcome))
  if (mayPass && mayAsk)
    return confirm({ title: 'لم يكتمل رفع الملف', message, confirmLabel: 'إعادة المحاولة', cancelLabel: 'تجاهل الملف' })
  showSnack(message, { tone: 'danger' })
  return false
}

export function EvidenceField({ of, label }: { of: Attachments; label: string }) {
  return (
    <div className="grid grid-cols-1 gap-2">
      <AttachmentsField of={of} label={label} noteOf={file => `${Math.ceil(file.sizeBytes / 1024)} ك.ب • ملف آمن`} />
      {of.full && <p className="text-sm text-muted">يمكن إرفاق ستة ملفات كحد أقصى</p>}
    </div>
  )
}
