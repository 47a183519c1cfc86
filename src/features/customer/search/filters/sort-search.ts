import { choose } from '@/ui/dialogs/choose'
import type { Icon } from '@/ui/icon'
import RecommendedIcon from '~icons/material-symbols/auto-awesome-outline-rounded'
import NewestIcon from '~icons/material-symbols/fiber-new-outline-rounded'
import StockIcon from '~icons/material-symbols/inventory-2-outline-rounded'
import NearestIcon from '~icons/material-symbols/near-me-outline-rounded'
import DearestIcon from '~icons/material-symbols/north-rounded'
import CheapestIcon from '~icons/material-symbols/south-rounded'
import RatingIcon from '~icons/material-symbols/star-outline-rounded'
import WarrantyIcon from '~icons/material-symbols/verified-user-outline-rounded'
import { type SearchSortMode, sortModes } from './search-filters'

export const sortIcons: Record<SearchSortMode, Icon> = {
  nearest: NearestIcon,
  recommended: RecommendedIcon,
  newest: NewestIcon,
  rating_desc: RatingIcon,
  price_asc: CheapestIcon,
  price_desc: DearestIcon,
  stock_desc: StockIcon,
  warranty_desc: WarrantyIcon,
}

/** Nothing is near while nobody knows where the customer is. */
export const chooseSort = (selected: SearchSortMode, { hasPosition }: { hasPosition: boolean }) =>
  choose({
    title: 'ترتيب نتائج البحث',
    selected,
    options: (Object.keys(sortModes) as SearchSortMode[])
      .filter(mode => hasPosition || mode !== 'nearest')
      .map(mode => ({ value: mode, icon: sortIcons[mode], ...sortModes[mode] })),
  })
