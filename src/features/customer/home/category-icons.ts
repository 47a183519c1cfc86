import type { CatalogCategory } from '@/data/marketplace/catalog-category'
import type { Icon } from '@/ui/icon'
import CoolingIcon from '~icons/material-symbols/ac-unit-rounded'
import BrakeIcon from '~icons/material-symbols/album-outline'
import AllIcon from '~icons/material-symbols/apps'
import BodyIcon from '~icons/material-symbols/car-repair-outline-rounded'
import CategoryIcon from '~icons/material-symbols/category-outline-rounded'
import TyreIcon from '~icons/material-symbols/circle-outline'
import ElectricIcon from '~icons/material-symbols/electric-bolt-outline-rounded'
import FilterIcon from '~icons/material-symbols/filter-alt-outline'
import StockIcon from '~icons/material-symbols/inventory-2-outline-rounded'
import SuspensionIcon from '~icons/material-symbols/settings-input-component-outline-rounded'
import EngineIcon from '~icons/material-symbols/settings-outline-rounded'
import OilIcon from '~icons/material-symbols/water-drop-outline-rounded'

const byWord: [RegExp, Icon][] = [
  [/فرامل|brake/, BrakeIcon],
  [/بطار|كهرب|electric/, ElectricIcon],
  [/محرك|engine/, EngineIcon],
  [/فلتر|filter/, FilterIcon],
  [/زيت|زيوت|oil/, OilIcon],
  [/إطار|اطار|tire/, TyreIcon],
  [/هيكل|body/, BodyIcon],
  [/تبريد|cool/, CoolingIcon],
  [/تعليق|suspension/, SuspensionIcon],
]

const iconFor = (text: string) => byWord.find(([words]) => words.test(text))?.[1] ?? CategoryIcon

export const categoryIcon = ({ name, slug, group }: CatalogCategory) =>
  iconFor(`${name} ${slug} ${group}`.toLowerCase())

export function groupIcon(group: string) {
  return group === 'الكل' ? AllIcon : group === 'المتاح' ? StockIcon : iconFor(group)
}
