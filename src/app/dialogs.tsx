import { DialogHost } from '@/ui/dialogs/dialog-host'
import { PageSetting } from './page-setting'

/** Questions load data and look like the pages that ask them. */
export function Dialogs() {
  return (
    <PageSetting>
      <DialogHost />
    </PageSetting>
  )
}
