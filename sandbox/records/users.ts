/*
 * Finds, adds and changes the people of a world and decides who may keep using an account. Adding
 * and changing both send the phone through `freeNumber`, so numbers are stored in one form and
 * belong to one person. Checks come before the record is touched, so a refused change leaves it as
 * it was.
 */
import { passerBy } from '../seed/customers/crowd'
import { type Person, people, personWithId, personWithPhone } from '../seed/people'
import { addressNamed } from '../seed/places'
import { addLongList, longListLength } from '../server/long-lists'
import { refuse } from '../server/reply'
import { endSessions, isAdmin } from '../server/sessions'
import { days, fromNow, nextId, type World } from '../server/world'
import { notify } from './notifications'

export const roleNames: Record<string, string> = {
  customer: 'عميل',
  merchant_owner: 'مالك متجر',
  merchant_employee: 'موظف متجر',
  branch_manager: 'مدير فرع',
  workshop_owner: 'مالك ورشة',
  workshop_employee: 'موظف ورشة',
  warehouse: 'مستودع',
  driver: 'موصل',
  support: 'دعم فني',
  finance: 'مالية',
  admin_operations: 'موظف إدارة',
  admin_super: 'مدير النظام',
}

export const userWithId = (world: World, id: unknown) => {
  const person = personWithId(world, id)
  return person && person.status !== 'DELETED' ? person : refuse(404, 'USER_NOT_FOUND', 'المستخدم غير موجود')
}

/**
 * Unlike `userWithId`, this doesn't turn away a DELETED person, so old records can still show the
 * name.
 */
export const nameOf = (world: World, personId: string | null) => personWithId(world, personId)?.name ?? ''

/** The office's people who should hear of something: administrators, and whoever holds one of these rights. */
export const staffWith = (world: World, ...rights: string[]) =>
  people(world).filter(
    one => one.status === 'ACTIVE' && (isAdmin(one) || rights.some(right => one.permissions.includes(right))),
  )

/** Somebody who can sign in from now on; a customer unless `roles` says otherwise. */
export function addPerson(world: World, own: Pick<Person, 'phone' | 'name'> & Partial<Person>) {
  // The phone comes after `own` so that the checked form replaces the typed one.
  const person: Person = {
    id: `u-${nextId(world)}`,
    email: '',
    status: 'ACTIVE',
    roles: ['customer'],
    permissions: [],
    locale: 'ar',
    address: null,
    createdAt: world.now().toISOString(),
    ...own,
    phone: freeNumber(world, own.phone),
  }
  people(world).push(person)
  return person
}

export function changePerson(
  world: World,
  person: Person,
  change: Partial<Pick<Person, 'phone' | 'name' | 'email' | 'roles' | 'locale'>>,
) {
  // `Object.hasOwn` keeps inherited names such as `toString` from passing as roles.
  const unknown = change.roles?.find(role => !Object.hasOwn(roleNames, role))
  if (unknown) refuse(422, 'UNKNOWN_ROLE', 'الدور المختار غير موجود')
  // Passing the person as holder lets them send their own number again without a conflict.
  const phone = change.phone === undefined ? person.phone : freeNumber(world, change.phone, person)
  Object.assign(person, change, { phone })
}

/** Whoever is no longer ACTIVE is signed out everywhere. `by` may not do that to themselves. */
export function setPersonStatus(world: World, person: Person, status: Person['status'], by: Person) {
  // Repeating the present status does nothing, so nobody is signed out or notified twice.
  if (person.status === status) return
  if (person === by) refuse(409, 'OWN_ACCOUNT', 'لا يمكنك إيقاف حسابك أو حذفه بنفسك')
  person.status = status
  if (status !== 'ACTIVE') return endSessions(world, one => one.personId === person.id, 'ACCOUNT_NOT_ACTIVE')
  notify(world, person, {
    category: 'SECURITY',
    eventKey: 'ACCOUNT_ACTIVATED',
    title: 'تم تفعيل حسابك',
    body: 'يمكنك استخدام حسابك من جديد.',
  })
}

/** The number in its international form, when it is a Yemeni one that nobody else has. */
function freeNumber(world: World, typed: string, holder?: Person) {
  // Spaces and hyphens go first, then an optional prefix: `0770-555-123` and `00967 770555123`
  // both become `+967770555123`.
  const digits = /^(?:\+?967|00967|0)?(7[01378]\d{7})$/.exec(typed.replace(/[\s-]/g, ''))?.[1]
  if (!digits) refuse(422, 'INVALID_PHONE', 'أدخل رقم هاتف يمني صحيح')
  const phone = `+967${digits}`
  const known = personWithPhone(world, phone)
  if (known && known !== holder) refuse(409, 'PHONE_ALREADY_REGISTERED', 'رقم الهاتف مسجل لحساب آخر')
  return phone
}

addLongList(world => {
  for (let n = 0; n < longListLength; n++) {
    const { phone, name, home } = passerBy(1000 + n)
    const createdAt = fromNow(world, -days(n % 365))
    // `addPerson` refuses a number that is taken, so each passer-by needs a different one. Every
    // 40th, beginning with the first, is BLOCKED.
    addPerson(world, {
      phone,
      name,
      createdAt,
      address: addressNamed(world, home),
      status: n % 40 ? 'ACTIVE' : 'BLOCKED',
    })
  }
})
