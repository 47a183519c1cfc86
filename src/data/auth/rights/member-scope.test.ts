import { expect, test } from 'vitest'
import { organization, type Person, people, signedIn } from '../people.fixture'
import { branchScope, may } from './member-scope'

test.each<[Person, string, boolean]>([
  ['storeOwner', 'merchant.orders.manage', true],
  ['storeOwner', 'manage_finance', false],
  ['storeViewer', 'merchant.orders.manage', false],
  ['workshopOwner', 'merchant.orders.manage', false],
  ['admin', 'manage_finance', true],
])('%s may %s: %s', (person, right, allowed) => expect(may(people[person], right)).toBe(allowed))

test('a branch is known by either of its identifiers', () => {
  const branches = [1, 2, 3].map(id => ({ id: String(id), publicId: `br-${id}` }))
  const employee = signedIn({
    roles: ['merchant_employee'],
    organizations: [organization('MERCHANT')],
    branch_access: [
      { branchId: 'br-2', canView: true },
      { branchId: 3, canManage: true },
    ],
  })
  const { sees, manages, first } = branchScope(employee, branches)
  expect(first?.id).toBe('2')
  expect([sees(2), sees(null, 'br-3'), sees('1'), sees(null)]).toEqual([true, true, false, false])
  expect([manages('br-3'), manages('2')]).toEqual([true, false])
  expect(branchScope(people.storeOwner, branches).branches).toHaveLength(3)
})
