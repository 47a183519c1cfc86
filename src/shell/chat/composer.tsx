import { useContext, useLayoutEffect, useRef } from 'react'
import type { SecureUploadedFile } from '@/core/files/secure-files'
import { FileCard } from '@/shell/files/file-card'
import { type UploadRules, useUpload } from '@/shell/files/use-attachments'
import { AppIconButton } from '@/ui/buttons/app-button'
import { showSnack } from '@/ui/feedback/snack'
import AttachIcon from '~icons/material-symbols/attach-file-rounded'
import LockIcon from '~icons/material-symbols/lock-outline'
import SendIcon from '~icons/material-symbols/send-rounded'
import { ChatContext } from './chat-column'
import { changeChatDraft, useChatDraft } from './chat-drafts'
import { type Carrier, sendMessage, useCarrier } from './outbox'

interface ComposerProps extends Omit<Carrier, 'failed'>, Partial<Pick<Carrier, 'failed'>> {
  /** Names the conversation among all kinds: `ticket-${id}`. What is typed is kept under it until it is sent. */
  draftKey: string
  /** Lets files be attached, `max` of them. Where one is all that fits, a new one takes its place. */
  attach?: UploadRules & { max: number; label?: string; tooMany?: string }
  /** Why nothing can be written; stands in place of the field. */
  locked?: string | false | null
  hint?: string
}

/** Where a message is written. Once sent it stands in the conversation, and the field is free for the next. */
export function Composer(props: ComposerProps) {
  const { draftKey, attach, hint = 'اكتب رسالة...' } = props
  const { send, stale, failed = 'تعذر إرسال الرسالة: ' } = props
  const { text, files } = useChatDraft(draftKey)
  const upload = useUpload()
  const field = useRef<HTMLTextAreaElement>(null)
  const full = attach && attach.max > 1 && files.length >= attach.max

  const { setDraftKey, setLocked, composer } = useContext(ChatContext)
  if (composer) composer.current = draftKey
  useLayoutEffect(() => setDraftKey?.(draftKey), [draftKey, setDraftKey])
  const isLocked = Boolean(props.locked)
  useLayoutEffect(() => setLocked?.(isLocked), [isLocked, setLocked])
  useCarrier(draftKey, { send, stale, failed })

  function submit() {
    const message = text.trim()
    if (upload.busy || (!message && !files.length)) return
    void sendMessage(draftKey, { text: message, files })
    changeChatDraft(draftKey, () => ({ text: '', files: [] }))
  }

  async function addFile() {
    if (!attach) return
    const { max, label: _, tooMany, ...rules } = attach
    if (full) return showSnack(tooMany ?? '')
    const file = await upload.pick({ failed: 'تعذر رفع المرفق: ', ...rules })
    if (file) changeChatDraft(draftKey, now => ({ files: [...now.files, file].slice(-max) }))
  }

  const remove = (file: SecureUploadedFile) =>
    changeChatDraft(draftKey, now => ({ files: now.files.filter(({ id }) => id !== file.id) }))

  // biome-ignore lint/correctness/useExhaustiveDependencies: the field's height follows its text
  useLayoutEffect(() => {
    const box = field.current
    // Newer browsers grow the field by themselves, and without a jolt to the messages above it.
    if (!box || CSS.supports('field-sizing', 'content')) return
    box.style.height = 'auto'
    box.style.height = `${box.scrollHeight}px`
  }, [text])

  const bar = 'shrink-0 border-t border-line pb-[max(0.5rem,env(safe-area-inset-bottom))]'
  if (props.locked) {
    return (
      <p className={`${bar} flex min-h-14 items-center justify-center gap-2 bg-sunken px-4 pt-2 text-sm font-bold`}>
        <LockIcon aria-hidden className="size-5 shrink-0 text-muted" />
        {props.locked}
      </p>
    )
  }

  return (
    <div className={`${bar} bg-surface px-2 pt-2`}>
      {files.length > 0 && (
        <div className="mb-2 flex gap-2 overflow-x-auto *:w-64 *:shrink-0">
          {files.map(file => (
            <FileCard key={file.id} file={file} onRemove={() => remove(file)} />
          ))}
        </div>
      )}
      <div className="flex items-end gap-1.5">
        {attach && (
          <AppIconButton
            icon={AttachIcon}
            label={full ? `الحد الأقصى ${attach.max} مرفقات` : (attach.label ?? 'إرفاق صورة أو ملف')}
            busy={upload.busy}
            onPress={full && !attach.tooMany ? undefined : addFile}
            className="text-muted"
          />
        )}
        <textarea
          ref={field}
          rows={1}
          maxLength={5000}
          value={text}
          placeholder={hint}
          aria-label={hint}
          onChange={({ target }) => changeChatDraft(draftKey, () => ({ text: target.value }))}
          onKeyDown={event => event.key === 'Enter' && (event.ctrlKey || event.metaKey) && submit()}
          className="field-sizing-content max-h-[min(9rem,0.25*var(--screen))] min-h-12 min-w-0 flex-1 resize-none rounded-3xl bg-sunken px-4 py-3 text-right leading-normal outline-offset-0 [unicode-bidi:plaintext] placeholder:text-muted placeholder:[unicode-bidi:normal]"
        />
        {/* biome-ignore lint/a11y/noStaticElementInteractions: the field keeps the focus, so the phone keeps its keyboard */}
        <span className="flex" onMouseDown={event => event.preventDefault()}>
          <AppIconButton
            icon={SendIcon}
            label="إرسال"
            onPress={upload.busy ? undefined : submit}
            className="-scale-x-100 bg-primary! text-on-primary"
          />
        </span>
      </div>
    </div>
  )
}
