import { changeChatDraft, useChatDraft } from '@/shell/chat/chat-drafts'
import { AttachmentsField } from '@/shell/files/attachments-field'
import { type Attachments, useUpload } from '@/shell/files/use-attachments'
import type { SavedForm } from '@/shell/saving/use-save'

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
      const file = await pick({ purpose: 'DISPUTE_EVIDENCE', resourceType, resourceId })
      if (file) changeChatDraft(draftKey, now => ({ files: [...now.files, file] }))
    },
    remove: file => changeChatDraft(draftKey, now => ({ files: now.files.filter(({ id }) => id !== file.id) })),
    clear: () => changeChatDraft(draftKey, () => ({ files: [] })),
  }
  return { ...evidence, draftKey }
}

/** For `useSave`: another photo makes it another request. */
export const withEvidence = <Values extends object>(
  form: SavedForm<Values>,
  { ids }: Attachments,
): SavedForm<Values & { attachments: readonly string[] }> => ({
  ...(form as SavedForm<Values & { attachments: readonly string[] }>),
  values: { ...form.values, attachments: ids },
})

export function EvidenceField({ of, label }: { of: Attachments; label: string }) {
  return (
    <div className="grid grid-cols-1 gap-2">
      <AttachmentsField of={of} label={label} noteOf={file => `${Math.ceil(file.sizeBytes / 1024)} ك.ب • ملف آمن`} />
      {of.full && <p className="text-sm text-muted">يمكن إرفاق ستة ملفات كحد أقصى</p>}
    </div>
  )
}
