import type { Context, Hono } from 'hono'
import { deliveryFeeIn } from '../../records/places'
import { deliveryFees, type SavedAddress, savedAddresses } from '../../seed/customers/addresses'
import type { Person } from '../../seed/people'
import { placeNames, places } from '../../seed/places'
import { invalid, numberIn, readBody, refuse, reply, textOf } from '../../server/reply'
import { signedIn } from '../../server/sessions'
import { nextId, type World } from '../../server/world'

export function addressRoutes(app: Hono, world: World) {
  const ownAddresses = (person: Person) => savedAddresses(world).filter(one => one.personId === person.id)

  function called(c: Context) {
    const { person } = signedIn(world, c)
    const address = ownAddresses(person).find(one => publicId(one) === c.req.param('id'))
    return { person, address: address ?? refuse(404, 'ADDRESS_NOT_FOUND', 'العنوان غير موجود') }
  }

  /** There is one default address at a time, and the first address is it. */
  function settleDefault(person: Person, wanted?: SavedAddress) {
    const own = ownAddresses(person)
    const chosen = wanted ?? own.find(one => one.isDefault) ?? own[0]
    for (const address of own) address.isDefault = address === chosen
  }

  app.get('/locations/addresses/my', c => {
    const { person } = signedIn(world, c)
    return reply(c, { addresses: ownAddresses(person).map(one => addressView(world, one)) })
  })

  app.post('/locations/addresses', async c => {
    const { person } = signedIn(world, c)
    const address = { id: nextId(world), personId: person.id, ...(await sentAddress(world, c)) }
    savedAddresses(world).push(address)
    settleDefault(person, address.isDefault ? address : undefined)
    return reply(c, { address: addressView(world, address) }, 201)
  })

  app.patch('/locations/addresses/:id', async c => {
    const { person, address } = called(c)
    const sent = await readBody(c)
    if (Object.keys(sent).some(key => key !== 'isDefault')) Object.assign(address, await sentAddress(world, c))
    settleDefault(person, sent.isDefault === true ? address : undefined)
    return reply(c, { address: addressView(world, address) })
  })

  app.delete('/locations/addresses/:id', c => {
    const { person, address } = called(c)
    const all = savedAddresses(world)
    all.splice(all.indexOf(address), 1)
    settleDefault(person)
    return reply(c, {})
  })

  app.get('/locations/delivery-fees', c => {
    const cityId = numberIn(c, 'cityId')
    return reply(
      c,
      deliveryFees(world).filter(fee => !cityId || fee.cityId === cityId),
    )
  })
}

const publicId = ({ id }: SavedAddress) => `adr-${id}`

async function sentAddress(world: World, c: Context) {
  const sent = await readBody(c, {
    recipientName: 'أدخل اسم المستلم',
    phone: 'أدخل رقم التواصل',
    cityId: 'اختر المحافظة',
    addressLine1: 'أدخل العنوان التفصيلي',
  })
  const { cities, districts, areas } = places(world)
  const city = cities.find(one => one.id === Number(sent.cityId))
  const district = districts.find(one => one.id === sent.districtId && one.cityId === city?.id)
  const area = areas.find(one => one.id === sent.areaId && one.districtId === district?.id)
  if (!city || (sent.districtId && !district) || (sent.areaId && !area))
    invalid('المنطقة المختارة لا تتبع المدينة المختارة')
  const point = (value: unknown) => (typeof value === 'number' ? value : null)
  return {
    label: textOf(sent.label) || 'عنوان',
    recipientName: sent.recipientName,
    phone: sent.phone,
    cityId: city.id,
    districtId: district?.id ?? null,
    areaId: area?.id ?? null,
    addressLine1: sent.addressLine1,
    addressLine2: textOf(sent.addressLine2) || null,
    latitude: point(sent.latitude),
    longitude: point(sent.longitude),
    isDefault: sent.isDefault === true,
  }
}

function addressView(world: World, address: SavedAddress) {
  const { cityName, districtName, areaName } = placeNames(world, address)
  const deliveryFee = deliveryFeeIn(world, address.cityId, address.districtId) ?? null
  return {
    id: address.id,
    public_id: publicId(address),
    label: address.label,
    recipient_name: address.recipientName,
    phone: address.phone,
    city_id: address.cityId,
    city_name: cityName,
    district_id: address.districtId,
    district_name: districtName,
    area_id: address.areaId,
    area_name: areaName,
    address_line_1: address.addressLine1,
    address_line_2: address.addressLine2,
    latitude: address.latitude,
    longitude: address.longitude,
    is_default: address.isDefault,
    is_delivery_available: Boolean(deliveryFee),
    delivery_coverage_reason: deliveryFee ? 'GOVERNORATE_RULE' : 'NO_SERVICE_RULE',
    city: { nameAr: cityName, deliveryFee },
  }
}
