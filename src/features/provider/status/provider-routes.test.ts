import { expect, test } from 'vitest'
import { AuthState } from '@/data/auth/auth-state'
import { UserModel } from '@/data/auth/user-model'
import { followRedirects } from '@/shell/navigation/redirect'
import { workspaceFor } from './provider-routes'

const kinds = [
  ['MERCHANT', 'merchant_owner', '/merchant/hub'],
  ['WORKSHOP', 'workshop_owner', '/workshop/dashboard'],
  ['WAREHOUSE', 'warehouse', '/warehouse/hub'],
] as const
const statuses = ['DRAFT', 'PENDING_REVIEW', 'DOCUMENTS_REQUIRED', 'REJECTED', 'SUSPENDED', 'APPROVED']

test.each(kinds.flatMap(kind => statuses.map(status => [status, ...kind] as const)))(
  'a %s %s is led in no circle',
  (status, type, role, home) => {
    const organizations = [{ id: '7', organization_type: type, status, latest_verification_status: status }]
    const user = UserModel.fromJson({ id: '1', roles: [role], organizations })
    const auth = new AuthState({ status: 'authenticated', user })
    const isApproved = status === 'APPROVED'

    expect(workspaceFor(auth, type)).toBe(isApproved ? home : null)
    for (const start of ['/', home]) {
      expect(followRedirects(auth, start)).toBe(isApproved ? home : '/provider-onboarding/status')
    }
    for (const page of ['status', 'documents', 'subscription'].map(name => `/provider-onboarding/${name}`)) {
      expect(followRedirects(auth, page)).toBe(page)
    }
  },
)
