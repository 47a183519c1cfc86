import { mostListed } from '@/data/maintenance/most-listed'
import { AppNotice } from '@/ui/feedback/app-notice'

/** Under the last row: whoever reads that far would take a list that was cut for all there is. */
export const CutNotice = ({ rows }: { rows?: readonly unknown[] }) =>
  rows?.length === mostListed && (
    <AppNotice className="mt-3">{`تظهر ${mostListed} نتيجة فقط. ابحث أو غيّر الفلاتر للوصول إلى غيرها.`}</AppNotice>
  )
