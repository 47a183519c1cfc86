import type { PlaceLevel } from '@/data/admin/locations/admin-place'

export type LocationTab = PlaceLevel | 'fees'

export const tabs = {
  states: { label: 'المحافظات', add: 'إضافة محافظة', empty: 'لا توجد محافظات مطابقة.' },
  cities: { label: 'المدن', add: 'إضافة مدينة', empty: 'لا توجد مدن مطابقة.' },
  districts: { label: 'المديريات', add: 'إضافة مديرية', empty: 'لا توجد مديريات مطابقة.' },
  areas: { label: 'الفروع', add: 'إضافة فرع/حي', empty: 'لا توجد فروع/أحياء مطابقة.' },
  fees: { label: 'الرسوم', add: 'تحديث رسوم مدينة', empty: 'لا توجد مدن لإدارة الرسوم.' },
  zones: { label: 'نطاقات التوصيل', add: 'إضافة نطاق توصيل', empty: 'لا توجد نطاقات توصيل مطابقة.' },
} satisfies Record<LocationTab, object>

export const levelOf = (tab: LocationTab) => (tab === 'fees' ? 'cities' : tab)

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

export const parentLabels = { stateId: 'المحافظة', cityId: 'المدينة', districtId: 'المديرية' }
