/*
 * Registers a filler that adds employees to store 11, putting a new person and a matching
 * membership in step.
 */
import { addLongList, longListLength } from '../../server/long-lists'
import { nextId } from '../../server/world'
import { people } from '../people'
import { findOrganization, newEmployee } from './organizations'

addLongList(world => {
  const store = findOrganization(world, 11)
  const [sample] = people(world)
  if (!store || !sample) return
  // Starts at the current member count and includes the limit, so the team ends with the owner
  // plus `longListLength` employees.
  for (let n = store.members.length; n <= longListLength; n++) {
    const id = nextId(world)
    const person = { id: `u-${id}`, name: `موظف ${n}`, phone: `+967779${100_000 + n}`, email: '', permissions: [] }
    people(world).push({ ...sample, ...person, roles: ['merchant_employee'] })
    store.members.push({ ...newEmployee(world, id, person.id, store.type), permissions: ['merchant.products.view'] })
  }
})
