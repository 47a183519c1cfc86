import { perWorld, type World } from '../server/world'

export interface Place {
  id: number
  nameAr: string
  nameEn?: string
  code?: string
  /** Disabled places are missing from the public lists. */
  isActive: boolean
}
export interface City extends Place {
  stateId: number
  latitude: number
  longitude: number
}
export interface District extends Place {
  cityId: number
}
export interface Area extends Place {
  districtId: number
}

// Governorate, city, position, districts; a district's known quarters follow its colon.
const yemen: [string, string, number, number, string][] = [
  [
    'أمانة العاصمة',
    'صنعاء',
    15.3547,
    44.2066,
    'السبعين: حدة، بيت بوس، فج عطان، الأصبحي، الحي السياسي | الوحدة: شارع الزبيري، شارع بغداد، شارع الجزائر | التحرير: ميدان التحرير، القاع، باب السباح | معين: مذبح، السنينة، شارع الستين، هائل | الثورة: الحصبة، شارع المطار، النهضة | شعوب: سعوان، مسيك | أزال: نقم، شارع خولان | الصافية: شارع تعز، حي الصافية | صنعاء القديمة: باب اليمن، سوق الملح، باب شعوب | بني الحارث: الروضة، الجراف، ذهبان',
  ],
  ['صنعاء', 'مناخة', 15.075, 43.74, 'مناخة | الحيمة الخارجية | صعفان'],
  ['صنعاء', 'متنة', 15.27, 43.98, 'بني مطر | الحيمة الداخلية'],
  ['صنعاء', 'ضلاع همدان', 15.45, 44.08, 'همدان | أرحب'],
  ['صنعاء', 'جحانة', 15.19, 44.46, 'خولان | سنحان وبني بهلول | بني حشيش | نهم'],
  [
    'عدن',
    'عدن',
    12.8275,
    45.0287,
    'صيرة: كريتر، الخساف، العيدروس | خور مكسر: حي السلام، ساحل أبين | المعلا: الشارع الرئيسي، القلوعة | التواهي: الفتح، حجيف | الشيخ عثمان: الممدارة، عمر المختار | المنصورة: إنماء، ريمي، كابوتا، القاهرة | دار سعد: البساتين، الشرقية | البريقة: مدينة الشعب، صلاح الدين، الحسوة',
  ],
  [
    'تعز',
    'تعز',
    13.5795,
    44.0209,
    'القاهرة: شارع 26 سبتمبر، العقبة، عصيفرة | المظفر: بير باشا، المسبح، شارع جمال | صالة: الجحملية، ثعبات، حوض الأشراف | التعزية: الحوبان، مفرق ماوية',
  ],
  ['تعز', 'التربة', 13.2133, 44.1194, 'الشمايتين | المواسط'],
  ['تعز', 'المخا', 13.3167, 43.25, 'المخا | موزع'],
  ['تعز', 'الراهدة', 13.36, 44.3, 'خدير | حيفان'],
  [
    'الحديدة',
    'الحديدة',
    14.7978,
    42.9545,
    'الحالي: 7 يوليو، الزهور | الحوك: الربصة، غليل | الميناء: حي الميناء، الكورنيش',
  ],
  ['الحديدة', 'باجل', 15.0583, 43.285, 'باجل | الحجيلة'],
  ['الحديدة', 'زبيد', 14.1951, 43.3152, 'زبيد | التحيتا | الجراحي'],
  ['الحديدة', 'بيت الفقيه', 14.5164, 43.3245, 'بيت الفقيه | المنصورية'],
  ['الحديدة', 'الزيدية', 15.33, 43.01, 'الزيدية | القناوص | الضحي'],
  ['إب', 'إب', 13.9667, 44.1833, 'المشنة: المدينة القديمة، الصلبة | الظهار: شارع العدين، السبل، شارع تعز'],
  ['إب', 'يريم', 14.298, 44.378, 'يريم | السدة'],
  ['إب', 'جبلة', 13.9225, 44.1469, 'جبلة'],
  ['إب', 'القاعدة', 13.76, 44.13, 'ذي السفال | السياني'],
  ['إب', 'العدين', 13.95, 43.99, 'العدين | مذيخرة'],
  ['ذمار', 'ذمار', 14.5427, 44.4051, 'مدينة ذمار: حي الجامعة، شارع صنعاء تعز | عنس | ميفعة عنس'],
  ['ذمار', 'معبر', 14.7939, 44.2937, 'جهران | ضوران آنس'],
  ['حضرموت', 'المكلا', 14.5425, 49.1242, 'مدينة المكلا: الشرج، الديس، فوة، خلف | أرياف المكلا: بروم، روكب'],
  ['حضرموت', 'سيئون', 15.943, 48.793, 'سيئون: السحيل، شحوح، القرن | تاربة'],
  ['حضرموت', 'تريم', 16.0569, 48.9972, 'تريم | عينات'],
  ['حضرموت', 'الشحر', 14.7594, 49.6069, 'الشحر | الديس الشرقية'],
  ['حضرموت', 'غيل باوزير', 14.777, 49.372, 'غيل باوزير'],
  ['حضرموت', 'القطن', 15.84, 48.46, 'القطن | شبام'],
  ['مأرب', 'مأرب', 15.4625, 45.3253, 'مدينة مأرب: المجمع، الروضة، الجفينة | مأرب الوادي'],
  ['مأرب', 'حريب', 14.93, 45.5, 'حريب | الجوبة'],
  ['حجة', 'حجة', 15.6943, 43.6058, 'مدينة حجة | مبين'],
  ['حجة', 'عبس', 16.0069, 43.1956, 'عبس | أسلم'],
  ['حجة', 'حرض', 16.4081, 43.0614, 'حرض | ميدي'],
  ['صعدة', 'صعدة', 16.9402, 43.7639, 'مدينة صعدة | سحار | الصفراء'],
  ['صعدة', 'رازح', 17.18, 43.28, 'رازح | شداء'],
  ['عمران', 'عمران', 15.6594, 43.9439, 'مدينة عمران | ريدة | ثلا'],
  ['عمران', 'خمر', 15.99, 43.95, 'خمر | حوث'],
  ['البيضاء', 'البيضاء', 13.9852, 45.5727, 'مدينة البيضاء | مكيراس'],
  ['البيضاء', 'رداع', 14.4142, 44.8346, 'رداع | العرش | صباح'],
  ['شبوة', 'عتق', 14.5377, 46.8319, 'عتق | نصاب'],
  ['شبوة', 'بيحان', 14.79, 45.72, 'بيحان | عسيلان'],
  ['شبوة', 'عزان', 14.33, 47.48, 'ميفعة | رضوم'],
  ['أبين', 'زنجبار', 13.1287, 45.3807, 'زنجبار'],
  ['أبين', 'جعار', 13.2231, 45.3056, 'خنفر'],
  ['أبين', 'لودر', 13.8833, 45.8667, 'لودر | مودية'],
  ['لحج', 'الحوطة', 13.0567, 44.8819, 'الحوطة | تبن: صبر، الوهط'],
  ['لحج', 'الحبيلين', 13.52, 44.85, 'ردفان | حالمين'],
  ['لحج', 'لبعوس', 13.87, 45.23, 'يافع | الحد'],
  ['الضالع', 'الضالع', 13.6957, 44.7314, 'الضالع | الأزارق'],
  ['الضالع', 'دمت', 14.09, 44.66, 'دمت | جبن'],
  ['الضالع', 'قعطبة', 13.85, 44.7, 'قعطبة'],
  ['المحويت', 'المحويت', 15.47, 43.5447, 'مدينة المحويت | الرجم'],
  ['المحويت', 'شبام كوكبان', 15.505, 43.9, 'شبام كوكبان | الطويلة'],
  ['ريمة', 'الجبين', 14.704, 43.599, 'الجبين | كسمة | السلفية'],
  ['الجوف', 'الحزم', 16.1643, 44.7769, 'الحزم | الغيل | المتون'],
  ['المهرة', 'الغيضة', 16.2079, 52.176, 'الغيضة | حوف'],
  ['المهرة', 'سيحوت', 15.21, 51.24, 'سيحوت | قشن'],
  ['أرخبيل سقطرى', 'حديبو', 12.6519, 54.0239, 'حديبو | قلنسية وعبد الكوري'],
]

export const places = perWorld(() => {
  const states: Place[] = []
  const cities: City[] = []
  const districts: District[] = []
  const areas: Area[] = []
  for (const [stateName, nameAr, latitude, longitude, districtTexts] of yemen) {
    let state = states.find(known => known.nameAr === stateName)
    if (!state) {
      state = { id: states.length + 1, nameAr: stateName, isActive: true }
      states.push(state)
    }
    const city = { id: cities.length + 1, nameAr, stateId: state.id, latitude, longitude, isActive: true }
    cities.push(city)
    for (const districtText of districtTexts.split(' | ')) {
      const [districtName = '', quarters = ''] = districtText.split(': ')
      const district = { id: districts.length + 1, nameAr: districtName, cityId: city.id, isActive: true }
      districts.push(district)
      for (const quarter of quarters ? quarters.split('، ') : [])
        areas.push({ id: areas.length + 1, nameAr: quarter, districtId: district.id, isActive: true })
    }
  }
  for (const district of districts) district.isActive = district.nameAr !== 'ميدي'
  return { states, cities, districts, areas }
})

export interface Address {
  cityId: number
  districtId: number | null
  areaId: number | null
}

/** The ids of a place named like "صنعاء، السبعين، حدة"; the later names may be missing. */
export function addressNamed(world: World, names: string): Address {
  const [cityName, districtName, areaName] = names.split('، ')
  const { cities, districts, areas } = places(world)
  const city = cities.find(one => one.nameAr === cityName)
  const district = districts.find(one => one.nameAr === districtName && one.cityId === city?.id)
  const area = areas.find(one => one.nameAr === areaName && one.districtId === district?.id)
  if (!city || (districtName && !district) || (areaName && !area)) throw new Error(`No such place: ${names}`)
  return { cityId: city.id, districtId: district?.id ?? null, areaId: area?.id ?? null }
}

export function placeNames(world: World, address: Partial<Address> | null) {
  const { cities, districts, areas } = places(world)
  return {
    cityName: cities.find(one => one.id === address?.cityId)?.nameAr ?? '',
    districtName: districts.find(one => one.id === address?.districtId)?.nameAr ?? '',
    areaName: areas.find(one => one.id === address?.areaId)?.nameAr ?? '',
  }
}

/** Governorate, city and district by name, as the office's rows carry them. */
export function placeTexts(world: World, address: Partial<Address> | null) {
  const { states, cities } = places(world)
  const stateId = cities.find(one => one.id === address?.cityId)?.stateId
  const { cityName: city, districtName: district } = placeNames(world, address)
  return { governorate: states.find(one => one.id === stateId)?.nameAr ?? '', city, district }
}

export interface Point {
  latitude: number
  longitude: number
}

export function kilometres(from: Point, to: Point) {
  const radians = (degrees: number) => (degrees * Math.PI) / 180
  const height = Math.sin(radians(to.latitude - from.latitude) / 2) ** 2
  const width = Math.sin(radians(to.longitude - from.longitude) / 2) ** 2
  const along = Math.cos(radians(from.latitude)) * Math.cos(radians(to.latitude))
  return 12742 * Math.asin(Math.sqrt(height + along * width))
}
