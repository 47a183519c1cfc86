import { DialogHost } from '@/ui/dialogs/dialog-host'
import { PageProviders } from './page-providers'

/** Dialogs run queries and use all texts, as pages do. */
export function Dialogs() {
  return (
    <PageProviders>
      <DialogHost />
    </PageProviders>
  )
}
