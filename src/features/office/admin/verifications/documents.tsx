import { Suspense, useState } from 'react'
import {
  recoveredSubscriptionQuery,
  verificationDetailQuery,
} from '@/data/admin/verifications/admin-verifications-queries'
import type { VerificationDetails, VerificationDocument } from '@/data/admin/verifications/verification-details'
import { FileCard } from '@/shell/files/file-card'
import { showSecureFilePreview } from '@/shell/files/show-secure-file-preview'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppIconButton } from '@/ui/buttons/app-button'
import { AppLoadingState } from '@/ui/feedback/states'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { lazyPart } from '@/ui/lazy'
import FullScreenIcon from '~icons/material-symbols/fullscreen-rounded'
import EyeIcon from '~icons/material-symbols/visibility-outline-rounded'

const SecureFileView = lazyPart(async () => (await import('@/shell/files/secure-file-preview')).SecureFileView)

const previewOf = (paper: VerificationDocument) =>
  paper.canPreview ? () => showSecureFilePreview({ ...paper, title: paper.title || 'معاينة المستند' }) : undefined

export const NoDocuments = () => <p className="text-muted">لا توجد مستندات مرفقة.</p>

export function DocumentCard({ paper }: { paper: VerificationDocument }) {
  const preview = previewOf(paper)
  return (
    <FileCard
      file={{ fileName: paper.fileName, mimeType: paper.mimeType }}
      title={paper.title || 'مستند مرفق'}
      note={paper.mimeType || 'ملف مرفق'}
      onOpen={preview}
      trailing={<AppIconButton icon={EyeIcon} label="معاينة" onPress={preview} />}
    />
  )
}

/** A request's documents and its proof of payment, one at a time, to be read while the decision is written. */
export function DocumentReader({ requestId }: { requestId: string }) {
  const details = usePageData(verificationDetailQuery(requestId))
  return (
    <div className="min-h-[55vh] min-w-0">
      <PageState of={details}>{loaded => <OpenDocument details={loaded} />}</PageState>
    </div>
  )
}

function OpenDocument({ details }: { details: VerificationDetails }) {
  const recovered = usePageData(recoveredSubscriptionQuery(details))
  const proof = (details.subscription ?? recovered.data)?.proof
  const papers = proof ? [...details.documents, proof] : details.documents
  const [place, setPlace] = useState(0)
  const paper = papers[place]
  if (!paper) return <NoDocuments />
  return (
    <div className="grid grid-cols-1 gap-2">
      <div className="flex items-end gap-1">
        <AppDropdown
          label={`المستندات (${papers.length})`}
          value={place}
          choices={papers.map(({ title }, value) => ({ value, label: title || 'مستند مرفق' }))}
          onChange={chosen => setPlace(chosen ?? 0)}
          className="min-w-0 flex-1"
        />
        <AppIconButton icon={FullScreenIcon} label="معاينة" onPress={previewOf(paper)} />
      </div>
      <div className="h-[45vh] overflow-auto rounded-field bg-sunken">
        <Suspense fallback={<AppLoadingState />}>
          <SecureFileView key={`${place} ${paper.fileUrl}`} {...paper} />
        </Suspense>
      </div>
    </div>
  )
}
