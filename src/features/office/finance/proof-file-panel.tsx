import { previewKindOf } from '@/core/files/secure-files'
import type { ProofFile } from '@/data/finance/finance-record'
import { FileCard } from '@/shell/files/file-card'
import { BrintovaSmartImage } from '@/shell/images/brintova-smart-image'
import { AppButton } from '@/ui/buttons/app-button'
import { AppPanel } from '@/ui/cards/app-panel'
import EyeIcon from '~icons/material-symbols/visibility-outline-rounded'

interface ProofFilePanelProps {
  file: ProofFile
  subtitle: string
  /** In place of the file's name. */
  title?: string
  open: () => void
}

export function ProofFilePanel({ file, subtitle, title, open }: ProofFilePanelProps) {
  const hasThumbnail = file.dataUrl && (file.dataUrl.startsWith('data:image/') || previewKindOf(file) === 'image')
  return (
    <AppPanel stack tone="success" title="سند الدفع مرفق" subtitle={subtitle}>
      <FileCard file={file} title={title} onOpen={open} />
      {hasThumbnail && (
        <button type="button" onClick={open} className="relative block h-37 w-full overflow-hidden rounded-field">
          <BrintovaSmartImage source={file.dataUrl} />
          <span className="absolute end-2 bottom-2 rounded-full bg-black/65 px-2.5 py-1 text-xs font-bold text-white">
            تكبير السند
          </span>
        </button>
      )}
      <AppButton icon={EyeIcon} label="فتح سند الدفع" onPress={open} />
    </AppPanel>
  )
}
