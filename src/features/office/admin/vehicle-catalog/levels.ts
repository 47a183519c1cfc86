import {
  type AdminVehicleCatalogNode,
  type AdminVehicleCatalogSnapshot,
  type CatalogLevel,
  hiddenWith,
} from '@/data/admin/vehicle-catalog/catalog-node'

export const levels = {
  makes: {
    label: 'الشركات',
    one: 'الشركة',
    add: 'إضافة شركة',
    edit: 'تعديل الشركة',
    added: 'تمت إضافة الشركة.',
    edited: 'تم تعديل الشركة.',
    nameAr: 'الاسم بالعربية *',
    nameEn: 'الاسم بالإنجليزية',
    parent: null,
  },
  models: {
    label: 'الموديلات',
    one: 'الموديل',
    add: 'إضافة موديل',
    edit: 'تعديل الموديل',
    added: 'تمت إضافة الموديل.',
    edited: 'تم تعديل الموديل.',
    nameAr: 'اسم الموديل بالعربية *',
    nameEn: 'اسم الموديل بالإنجليزية',
    parent: { level: 'makes', label: 'الشركة *', missing: 'أضف شركة أولًا قبل إضافة الموديل.' },
  },
  variants: {
    label: 'الفئات',
    one: 'الفئة',
    add: 'إضافة فئة',
    edit: 'تعديل الفئة',
    added: 'تمت إضافة الفئة.',
    edited: 'تم تعديل الفئة.',
    nameAr: 'اسم الفئة *',
    nameEn: 'الاسم بالإنجليزية',
    parent: { level: 'models', label: 'الموديل *', missing: 'أضف موديل أولًا قبل إضافة الفئة.' },
  },
} as const

export function switchingOff(catalog: AdminVehicleCatalogSnapshot, level: CatalogLevel, node: AdminVehicleCatalogNode) {
  const hidden = hiddenWith(catalog, level, node.id)
  return [
    'لن يظهر للعملاء عند اختيار مركباتهم حتى تفعّله من جديد، ولا للمتاجر عند تحديد ما تناسبه قطعهم.',
    hidden && `يختفي معه: ${hidden}.`,
    'وتبقى المركبات والقطع المسجلة عليه كما هي.',
  ]
    .filter(Boolean)
    .join(' ')
}
