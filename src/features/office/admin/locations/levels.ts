import type { PlaceLevel } from '@/data/admin/locations/admin-place'
import type { PlaceTree } from '@/data/admin/locations/place-tree'

export type LocationTab = PlaceLevel | 'fees'

interface TabTexts {
  label: string
  add: string
  empty: string
  /** Nothing can be added here before there is one of these. */
  needs?: PlaceLevel
}

export const tabs: Record<LocationTab, TabTexts> = {
  states: { label: 'المحافظات', add: 'إضافة محافظة', empty: 'لا توجد محافظات مطابقة.' },
  cities: { label: 'المدن', add: 'إضافة مدينة', empty: 'لا توجد مدن مطابقة.', needs: 'states' },
  districts: { label: 'المديريات', add: 'إضافة مديرية', empty: 'لا توجد مديريات مطابقة.', needs: 'cities' },
  areas: { label: 'الفروع', add: 'إضافة فرع/حي', empty: 'لا توجد فروع/أحياء مطابقة.', needs: 'districts' },
  fees: { label: 'الرسوم', add: 'تحديث رسوم مدينة', empty: 'لا توجد مدن لإدارة الرسوم.', needs: 'cities' },
  zones: {
    label: 'نطاقات التوصيل',
    add: 'إضافة نطاق توصيل',
    empty: 'لا توجد نطاقات توصيل مطابقة.',
    needs: 'cities',
  },
}

export const levelOf = (tab: LocationTab) => (tab === 'fees' ? 'cities' : tab)

/** Where one has to begin before anything can be added under `tab`. */
export function missingBefore(tab: LocationTab, tree: PlaceTree): PlaceLevel | undefined {
  const { needs } = tabs[tab]
  return needs && !tree[needs].length ? (missingBefore(needs, tree) ?? needs) : undefined
}

export const levels = {
  states: {
    edit: 'تعديل محافظة',
    name: 'اسم المحافظة بالعربية',
    active: 'نشطة',
    remove: 'حذف المحافظة',
    warning: 'سيتم تعطيل المحافظة والمدن التابعة لها من القوائم العامة. هل تريد المتابعة؟',
  },
  cities: {
    edit: 'تعديل مدينة',
    name: 'اسم المدينة بالعربية',
    active: 'نشطة',
    remove: 'حذف المدينة',
    warning: 'سيتم تعطيل المدينة والمديريات التابعة لها من القوائم العامة. هل تريد المتابعة؟',
  },
  districts: {
    edit: 'تعديل مديرية',
    name: 'اسم المديرية بالعربية',
    active: 'نشطة',
    remove: 'حذف المديرية',
    warning: 'سيتم تعطيل المديرية والفروع التابعة لها من القوائم العامة. هل تريد المتابعة؟',
  },
  areas: {
    edit: 'تعديل فرع/حي',
    name: 'اسم الفرع/الحي بالعربية',
    active: 'نشط',
    remove: 'حذف الفرع/الحي',
    warning: 'سيتم تعطيل هذا الفرع/الحي من القوائم العامة. هل تريد المتابعة؟',
  },
  zones: {
    edit: 'تعديل نطاق توصيل',
    name: 'اسم النطاق بالعربية',
    active: 'نشط',
    remove: 'حذف نطاق التوصيل',
    warning: 'سيتم تعطيل نطاق التوصيل من القوائم. هل تريد المتابعة؟',
  },
} satisfies Record<PlaceLevel, object>

export const switchedOffWith = (places: string) =>
  `سيتعطل معها: ${places}. ولا تعود بتفعيلها من جديد، بل تُفعّل كل واحدة على حدة.`

export const parentLabels = { stateId: 'المحافظة', cityId: 'المدينة', districtId: 'المديرية' }
