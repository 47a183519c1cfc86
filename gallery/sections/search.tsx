import { useState } from 'react'
import { AppButton } from '@/ui/buttons/app-button'
import { type Asked, ask } from '@/ui/dialogs/ask'
import { choose } from '@/ui/dialogs/choose'
import { showSnack } from '@/ui/feedback/snack'
import { AppChip, AppSwitchRow } from '@/ui/fields/toggles'
import { SearchDiscoveryPanel } from '@/ui/search/search-discovery-panel'
import { SearchFilterSection, SearchSheetScaffold } from '@/ui/search/search-filter-sheet'
import TruckIcon from '~icons/material-symbols/local-shipping-outline-rounded'
import NearIcon from '~icons/material-symbols/near-me-outline-rounded'
import OfferIcon from '~icons/material-symbols/sell-outline-rounded'
import StarIcon from '~icons/material-symbols/star-outline-rounded'
import { nothing, Piece, Row } from './frame'

const cities = ['كل المدن', 'صنعاء (42)', 'عدن (18)', 'تعز (9)', 'الحديدة (4)', 'إب (3)']

function Filters({ answer }: Asked<string>) {
  const [city, setCity] = useState(cities[0])
  const [delivery, setDelivery] = useState(false)
  return (
    <SearchSheetScaffold
      title="تصفية نتائج الكتالوج"
      subtitle="خصص النتائج حسب القطعة والموقع والسعر والخدمات المتاحة."
      applyLabel="تطبيق الفلاتر (2)"
      onApply={() => answer(city)}
      onReset={() => setCity(cities[0])}
      onClose={() => answer()}
    >
      {['الموقع', 'العلامات التجارية', 'حالة القطعة'].map(title => (
        <SearchFilterSection
          key={title}
          title={title}
          icon={NearIcon}
          subtitle="اختر مدينة أو استخدم المدينة المحفوظة."
        >
          <div className="flex flex-wrap gap-2">
            {cities.map(name => (
              <AppChip key={name} label={name} selected={name === city} onPress={() => setCity(name)} />
            ))}
          </div>
        </SearchFilterSection>
      ))}
      <SearchFilterSection title="التوفر والخدمات" icon={TruckIcon}>
        <AppSwitchRow label="يدعم التوصيل" checked={delivery} onChange={setDelivery} />
      </SearchFilterSection>
    </SearchSheetScaffold>
  )
}

export function Search() {
  const [recent, setRecent] = useState(['فحمات فرامل هايلوكس', 'بطارية 70 أمبير', 'OEM 04465-0K240'])
  const [sort, setSort] = useState('nearest')
  const chooseSort = async () => {
    const chosen = await choose({
      title: 'ترتيب نتائج البحث',
      selected: sort,
      options: [
        { value: 'nearest', label: 'الأقرب إليك', description: 'المتاجر القريبة من موقعك أولًا', icon: NearIcon },
        { value: 'rating', label: 'الأعلى تقييمًا', description: 'حسب آراء العملاء', icon: StarIcon },
        { value: 'offers', label: 'أفضل العروض', icon: OfferIcon },
      ],
    })
    if (chosen) setSort(chosen)
  }
  return (
    <>
      <Piece name="SearchSheetScaffold, SearchFilterSection, choose">
        <Row>
          <AppButton
            label="تصفية النتائج"
            onPress={async () => showSnack(`الجواب: ${(await ask(Filters, {})) ?? 'لا شيء'}`)}
          />
          <AppButton outlined label="ترتيب النتائج" onPress={chooseSort} />
        </Row>
      </Piece>
      <Piece name="SearchDiscoveryPanel">
        <SearchDiscoveryPanel
          recent={recent}
          popular={['زيت محرك', 'كفرات', 'بواجي', 'مساعدات أمامية']}
          onSelect={nothing}
          onRemove={text => setRecent(recent.filter(other => other !== text))}
          onClear={() => setRecent([])}
        />
      </Piece>
    </>
  )
}
