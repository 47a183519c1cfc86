import { expect, test } from 'vitest'
import { organization, type Person, people, signedIn } from '@/data/auth/people.fixture'
import { AuthorizationSnapshot } from '@/data/auth/rights/authorization-scope'
import { approvedWorkshopOrganizationIdForUser, WorkshopAccessPolicy, type WorkshopCapability } from './workshop-access'

const granted = new AuthorizationSnapshot(new Set(['workshop.reports.view']))

test.each<[Person, WorkshopCapability, boolean]>([
  ['admin', 'dashboard', false],
  ['refusedProvider', 'reports', false],
  ['workshopOwner', 'finance', true],
  ['bookingClerk', 'dashboard', true],
  ['bookingClerk', 'services', false],
  ['bookingClerk', 'reports', true],
])('%s and %s: %s', (person, capability, allowed) => {
  expect(WorkshopAccessPolicy.can(people[person], granted, capability)).toBe(allowed)
})

test.each([
  [[organization('MERCHANT'), organization('WORKSHOP')], ''],
  [[organization('MERCHANT', 'PENDING'), organization('WORKSHOP')], 'WORKSHOP'],
])('the first approved provider decides the scope', (organizations, id) => {
  expect(approvedWorkshopOrganizationIdForUser(signedIn({ organizations }).user)).toBe(id)
})
