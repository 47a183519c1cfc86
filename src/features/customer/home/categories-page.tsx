import { useQuery } from '@tanstack/react-query'
import { useDeferredValue, useState } from 'react'
import { counted } from '@/core/format/counted'
import { useAuth } from '@/data/auth/auth-controller'
import { type CatalogCategory, totalChildrenListings } from '@/data/marketplace/catalog-category'
import { categoriesQuery, selectedLocationQuery } from '@/data/marketplace/home-queries'
import { categoryPath } from '@/data/marketplace/marketplace-paths'
import { selectedVehicleQuery } from '@/data/vehicles/vehicles-queries'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppSearchField } from '@/ui/fields/app-search-field'
import { AppChip, AppChipRow, AppSwitchRow } from '@/ui/fields/toggles'
import { AppCarousel } from '@/ui/layout/app-carousel'
import { SectionTitle } from '@/ui/layout/section-title'
import CategoryIcon from '~icons/material-symbols/category-outline-rounded'
import SearchOffIcon from '~icons/material-symbols/search-off-rounded'
import OfferIcon from '~icons/material-symbols/sell-outline'
import { CategoryCard, CategoryImage } from './category-card'
import { groupIcon } from './category-icons'
import { allGroups, featuredCategories, filterCategories, groupsOf, sumListings } from './category-rules'

export function CategoriesPage() {
  const categories = usePageData(categoriesQuery())
  const [text, setText] = useState('')
  const [onlyAvailable, setOnlyAvailable] = useState(false)
  const query = useDeferredValue(text.trim())
  return (
    <AppScaffold title="التصنيفات" onRefresh={categories.reload}>
      <div className="grid grid-cols-1 gap-4">
        <CategoriesHeader />
        <AppCard className="grid gap-1">
          <AppSearchField value={text} onChange={setText} hint="ابحث عن تصنيف أو نظام في السيارة" />
          <AppSwitchRow
            label="إظهار التصنيفات التي لديها عروض متاحة فقط"
            checked={onlyAvailable}
            onChange={setOnlyAvailable}
          />
        </AppCard>
        <PageState of={categories} errorTitle="تعذر تحميل التصنيفات">
          {list => <Categories list={list} query={query} onlyAvailable={onlyAvailable} />}
        </PageState>
      </div>
    </AppScaffold>
  )
}

function CategoriesHeader() {
  const isCustomer = useAuth(state => state.canAccessCustomerArea)
  // Only customers have a car and a place, and only their car is worth a request.
  const { data: car, isError: isCarUnknown } = useQuery({ ...selectedVehicleQuery(), enabled: isCustomer })
  const { data: place } = useQuery({ ...selectedLocationQuery(), enabled: isCustomer })
  const where = [place?.cityName, place?.districtName].filter(Boolean).join(' - ')
  const carPart = car
    ? `ثم افتح نتائج دقيقة تناسب ${[car.makeName, car.modelName, car.yearValue].filter(Boolean).join(' ')}`
    : 'أو اختر سيارتك لفلترة أدق'
  return (
    <AppCommerceHero
      icon={CategoryIcon}
      title="تصنيفات قطع السيارات"
      eyebrow={where ? `التصفح في ${where}` : 'سوق قطع غيار السيارات'}
      subtitle={
        isCustomer && !isCarUnknown
          ? `تصفح حسب نظام السيارة، ${carPart}.`
          : 'تصفح التصنيفات وافتح النتائج المتاحة مباشرة من السوق.'
      }
      actionLabel="بحث مباشر"
      actionHref="/marketplace/search"
      secondaryLabel={isCustomer ? (car || isCarUnknown ? 'تغيير السيارة' : 'اختيار السيارة') : undefined}
      secondaryHref="/customer/vehicles"
    />
  )
}

interface CategoriesProps {
  list: readonly CatalogCategory[]
  query: string
  onlyAvailable: boolean
}

function Categories({ list, query, onlyAvailable }: CategoriesProps) {
  const [group, setGroup] = useState(allGroups)
  const [openId, setOpenId] = useState<string | null>(null)
  const shown = filterCategories(list, { query, group, onlyAvailable })
  const featured = query || group !== allGroups ? [] : featuredCategories(list)
  return (
    <>
      <div className="flex items-center justify-between gap-3">
        <h2 className="text-xl font-bold">
          {query || onlyAvailable ? counted(shown.length, 'نتيجة', 'نتائج') : counted(list.length, 'تصنيف', 'تصنيفات')}
        </h2>
        <AppCardStatus icon={OfferIcon} tone="primary" label={counted(sumListings(list), 'عرض', 'عروض')} />
      </div>
      <AppChipRow label="الأقسام">
        {groupsOf(list).map(name => (
          <AppChip
            key={name}
            icon={groupIcon(name)}
            label={name}
            selected={name === group}
            onPress={() => setGroup(name)}
          />
        ))}
      </AppChipRow>
      {featured.length > 0 && (
        <section className="grid grid-cols-1 gap-2">
          <SectionTitle title="الأكثر استخدامًا" subtitle="تصنيفات عليها عروض متوفرة وتفيدك في البحث السريع" />
          <AppCarousel label="الأكثر استخدامًا" items="*:w-52">
            {featured.map(category => (
              <AppCard key={category.id} label={category.name} padding="p-3" href={categoryPath(category)}>
                <div className="flex items-center gap-3">
                  <CategoryImage category={category} className="size-14" />
                  <div className="min-w-0">
                    <div className="line-clamp-2 leading-snug font-bold">{category.name}</div>
                    <div className="text-sm text-muted">{counted(totalChildrenListings(category), 'عرض', 'عروض')}</div>
                  </div>
                </div>
              </AppCard>
            ))}
          </AppCarousel>
        </section>
      )}
      {list.length === 0 ? (
        <AppEmptyState icon={CategoryIcon} title="لا توجد تصنيفات حاليًا" message="ستظهر التصنيفات هنا فور توفرها." />
      ) : shown.length === 0 ? (
        <AppEmptyState
          icon={SearchOffIcon}
          title="لا توجد نتائج مطابقة"
          message="لم نجد تصنيفًا يطابق البحث أو الفلاتر الحالية. جرّب كلمة أخرى أو ألغِ فلتر المتاح فقط."
        />
      ) : (
        <div className="grid gap-4 md:grid-cols-2">
          {shown.map(category => (
            <CategoryCard
              key={category.id}
              category={category}
              open={category.id === openId}
              onToggle={() => setOpenId(category.id === openId ? null : category.id)}
            />
          ))}
        </div>
      )}
    </>
  )
}
