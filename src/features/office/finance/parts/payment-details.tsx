import { type ReactNode, Suspense } from 'react'
import { previewKindOf } from '@/core/files/secure-files'
import type { ProofFile } from '@/data/finance/finance-record'
import { FileCard } from '@/shell/files/file-card'
import { AppButton } from '@/ui/buttons/app-button'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppLoadingState } from '@/ui/feedback/states'
import { lazyPart } from '@/ui/lazy'
import EyeIcon from '~icons/material-symbols/visibility-outline-rounded'
import { openProofFile } from './open-proof-file'

const SecureFileView = lazyPart(async () => (await import('@/shell/files/secure-file-preview')).SecureFileView)

interface PaymentDetailsProps {
  file: ProofFile | null
  /** What is said beside the file, and in its place. */
  hints: { withFile: string; withoutFile: string }
  /** The panel of amounts. */
  summary: ReactNode
  /** The other panels. */
  children: ReactNode
}

/** A payment with its proof in sight: beside the amounts where there is room, under them on a phone. */
export function PaymentDetails({ file, hints, summary, children }: PaymentDetailsProps) {
  return (
    <div className="@container">
      <div className="grid grid-cols-1 items-start gap-3 @2xl:grid-cols-2 @2xl:grid-rows-[auto_1fr]">
        {summary}
        <div className="min-w-0 @2xl:row-span-2">
          {file ? (
            <ProofPanel file={file} hint={hints.withFile} />
          ) : (
            <AppPanel tone="warning" title="لا يوجد سند مرفق">
              {hints.withoutFile}
            </AppPanel>
          )}
        </div>
        <div className="grid grid-cols-1 gap-3">{children}</div>
      </div>
    </div>
  )
}

function ProofPanel({ file, hint }: { file: ProofFile; hint: string }) {
  const open = () => openProofFile(file)
  const title = previewKindOf(file) === 'pdf' ? 'ملف PDF مرفق، اضغط للمعاينة' : undefined
  return (
    <AppPanel stack tone="success" title="سند الدفع مرفق" subtitle={hint}>
      <div className="h-80 overflow-auto rounded-field bg-surface [&_img]:max-h-80">
        <Suspense fallback={<AppLoadingState />}>
          <SecureFileView {...file} title="سند الدفع" />
        </Suspense>
      </div>
      <FileCard file={file} title={title} onOpen={open} />
      <AppButton icon={EyeIcon} label="فتح سند الدفع" onPress={open} />
    </AppPanel>
  )
}
