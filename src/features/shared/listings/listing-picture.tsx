import { BrintovaSmartImage } from '@/shell/images/brintova-smart-image'
import { cx } from '@/ui/cx'
import PartIcon from '~icons/material-symbols/settings-outline-rounded'

export function ListingPicture({ source, size, alt }: { source: string | null; size: string; alt?: string }) {
  return (
    <span className={cx('block shrink-0 overflow-hidden rounded-field border border-line', size)}>
      <BrintovaSmartImage source={source} alt={alt} icon={PartIcon} />
    </span>
  )
}
