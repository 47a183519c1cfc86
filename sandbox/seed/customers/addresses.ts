/*
 * Supplies the customer's three saved addresses and the delivery terms of the towns that are
 * served. The address entries combine the person's usual details, a place looked up by its Arabic
 * name, and fields of their own. The delivery list is derived from the world's cities, with fee
 * and duration following from a town's position in a fixed list.
 */
import { perWorld, type World } from '../../server/world'
import { castId } from '../people'
import { type Address, addressNamed, places } from '../places'

export interface SavedAddress extends Address {
  id: number
  personId: string
  label: string
  recipientName: string
  phone: string
  addressLine1: string
  /** Lines: the building, the landmark, notes for the driver. */
  addressLine2: string | null
  latitude: number | null
  longitude: number | null
  isDefault: boolean
}

export const savedAddresses = perWorld((world): SavedAddress[] => {
  // Spread first in each entry, so that an address for somebody else can replace the recipient and
  // the phone while personId stays the customer's.
  const own = { personId: castId('customer'), recipientName: 'أحمد سالم المقطري', phone: '+967771000001' }
  return [
    {
      ...own,
      ...addressNamed(world, 'صنعاء، السبعين، حدة'),
      id: 401,
      label: 'المنزل',
      addressLine1: 'شارع حدة، حارة الليث، عمارة الشميري',
      addressLine2: 'الدور الثالث، شقة 6\nأقرب معلم: جولة المدينة\nاتصل قبل الوصول بربع ساعة\nرقم بديل: 733415566',
      latitude: 15.3189,
      longitude: 44.1863,
      isDefault: true,
    },
    {
      ...own,
      ...addressNamed(world, 'صنعاء، التحرير، باب السباح'),
      id: 402,
      label: 'المحل',
      recipientName: 'عبدالكريم المقطري',
      phone: '+967711234508',
      addressLine1: 'شارع علي عبدالمغني، بجوار مكتبة الوعي',
      addressLine2: 'أقرب معلم: بوابة المتحف الوطني',
      latitude: 15.3561,
      longitude: 44.2031,
      isDefault: false,
    },
    {
      ...own,
      ...addressNamed(world, 'التربة، الشمايتين'),
      id: 403,
      label: 'بيت الوالد',
      recipientName: 'سالم عبده المقطري',
      phone: '+967777300412',
      addressLine1: 'قرية المقاطرة العليا، الخط العام',
      addressLine2: null,
      latitude: null,
      longitude: null,
      isDefault: false,
    },
  ]
})

/**
 * The order sets the price: a town further down costs more. The spelling must equal the city's
 * nameAr exactly, or the town drops out of the fees.
 */
const served = ['صنعاء', 'عدن', 'تعز', 'إب', 'المكلا', 'الحديدة', 'ذمار']

/** What delivery costs in each town that has any, and how many days it takes. */
export const deliveryFees = perWorld((world: World) =>
  places(world).cities.flatMap(({ id, nameAr }) => {
    // The first town, rank 0, costs 1000 and takes up to 2 days; rank 3 costs 1000 + 3 * 250 =
    // 1750 and takes up to 4.
    const rank = served.indexOf(nameAr)
    // An empty array makes flatMap leave the city out, so a town without delivery has no entry at
    // all.
    if (rank < 0) return []
    return {
      id,
      cityId: id,
      deliveryFee: 1000 + rank * 250,
      currency: 'YER',
      isDeliveryAvailable: true,
      estimatedMinDays: 1,
      estimatedMaxDays: rank < 3 ? 2 : 4,
    }
  }),
)
