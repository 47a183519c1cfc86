import { AppButton } from '@/ui/buttons/app-button'
import type { Icon } from '@/ui/icon'
import AttachIcon from '~icons/material-symbols/attach-file-rounded'
import { FileCard } from './file-card'
import type { Attachments } from './use-attachments'

interface AttachmentsFieldProps {
  of: Attachments
  /** On the button that adds one. */
  label: string
  icon?: Icon
  /** In place of a file's size. */
  noteOf?: (file: Attachments['files'][number]) => string
}

/** The button that adds a file, and the files so far. */
export function AttachmentsField({ of, label, icon = AttachIcon, noteOf }: AttachmentsFieldProps) {
  return (
    <div className="grid grid-cols-1 gap-2">
      <AppButton
        outlined
        icon={icon}
        label={of.busy ? 'جاري الرفع والفحص...' : label}
        onPress={of.busy || of.full ? undefined : of.add}
        className="sm:justify-self-start"
      />
      {of.files.map(file => (
        <FileCard key={file.id} file={file} note={noteOf?.(file)} onRemove={() => of.remove(file)} />
      ))}
    </div>
  )
}
