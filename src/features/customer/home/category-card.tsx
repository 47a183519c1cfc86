import { counted } from '@/core/format/counted'
import { type CatalogCategory, totalChildrenListings } from '@/data/marketplace/catalog-category'
import { categoryPath } from '@/data/marketplace/marketplace-paths'
import { BrintovaSmartImage } from '@/shell/images/brintova-smart-image'
import { AppIconButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { AppChip } from '@/ui/fields/toggles'
import OpenIcon from '~icons/material-symbols/expand-less-rounded'
import ClosedIcon from '~icons/material-symbols/expand-more-rounded'
import VerifiedIcon from '~icons/material-symbols/verified-rounded'
import { categoryIcon } from './category-icons'

export function CategoryImage({ category, className }: { category: CatalogCategory; className: string }) {
  return (
    <span className={`block shrink-0 overflow-hidden rounded-card bg-sunken ${className}`}>
      <BrintovaSmartImage source={category.iconUrl} icon={categoryIcon(category)} />
    </span>
  )
}

interface CategoryCardProps {
  category: CatalogCategory
  open: boolean
  onToggle: () => void
}

export function CategoryCard({ category, open, onToggle }: CategoryCardProps) {
  const { name, description, productCount, deliveryCount, workshopCount, children } = category
  const facts = [
    counted(totalChildrenListings(category), 'عرض', 'عروض'),
    counted(productCount, 'منتج', 'منتجات'),
    deliveryCount > 0 && `توصيل ${deliveryCount}`,
    workshopCount > 0 && `ورش ${workshopCount}`,
  ]
  return (
    <AppCard
      label={name}
      edge={category.listingCount > 0 ? 'primary' : 'neutral'}
      href={categoryPath(category)}
      className="self-start"
    >
      <div className="flex items-start gap-3">
        <CategoryImage category={category} className="size-17" />
        <div className="min-w-0 flex-1">
          <h3 className="flex items-start gap-1 font-bold">
            <span className="line-clamp-2">{name}</span>
            {category.hasCompatibleListings && (
              <VerifiedIcon role="img" aria-label="فيها قطع متوافقة" className="mt-1 size-4 shrink-0 text-success" />
            )}
          </h3>
          {description && <p className="line-clamp-2 text-sm text-muted">{description}</p>}
          <div className="mt-2 flex flex-wrap gap-1.5">
            {facts.map(fact => fact && <AppCardStatus key={fact} label={fact} />)}
          </div>
        </div>
        {children.length > 0 && (
          <AppIconButton
            icon={open ? OpenIcon : ClosedIcon}
            label={open ? 'إخفاء الفرعية' : 'عرض الفرعية'}
            onPress={onToggle}
            className="relative -m-2"
          />
        )}
      </div>
      {open && children.length > 0 && (
        <div className="relative mt-4 flex flex-wrap gap-2 border-t border-line pt-4">
          {children.map(child => (
            <AppChip
              key={child.id}
              icon={categoryIcon(child)}
              label={`${child.name} ${child.listingCount}`}
              href={categoryPath(child)}
            />
          ))}
        </div>
      )}
    </AppCard>
  )
}
