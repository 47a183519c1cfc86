/*
 * Registers a filler that lengthens the lists of organisations and verification requests. It
 * cycles through the requests that are not approved and, for each copy, creates an owner, then an
 * organisation with that owner's id, then a request pointing at the organisation.
 */
import { type Verification, verifications } from '../../records/organizations/verifications'
import { addPerson } from '../../records/users'
import { addLongList, longListLength } from '../../server/long-lists'
import { nextId } from '../../server/world'
import { passerBy } from '../customers/crowd'
import { findOrganization, newOrganization, type Organization, organizations } from './organizations'

// Providers who are not approved, so that the office's lists grow and the customers' market stays as it is.
addLongList(world => {
  // Filtered into a separate array before the loop, so the requests pushed below never become
  // samples. At least one must exist, or the modulo finds nothing.
  const samples = verifications(world).filter(request => request.status !== 'APPROVED')
  for (let n = 0; n < longListLength; n++) {
    const request = samples[n % samples.length] as Verification
    const { type, status, createdAt, branches } = findOrganization(world, request.organizationId) as Organization
    const { phone, name } = passerBy(10_000 + n)
    const owner = addPerson(world, { phone, name, createdAt, roles: [`${type.toLowerCase()}_owner`] })
    const id = nextId(world)
    organizations(world).push({
      ...newOrganization(world, id, type, owner.id),
      name: `${type === 'MERCHANT' ? 'متجر' : 'ورشة'} ${name} ${n + 1}`,
      phone,
      status,
      createdAt,
      branches: branches.map(branch => {
        // Cloned so that copies don't share their opening hours, with fresh ids to keep branches
        // distinct.
        const branchId = nextId(world)
        return { ...structuredClone(branch), id: branchId, publicId: `br-${branchId}` }
      }),
    })
    verifications(world).push({ ...structuredClone(request), id: nextId(world), organizationId: id })
  }
})
