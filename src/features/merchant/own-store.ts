import { useAuth } from '@/data/auth/auth-controller'

/** As the account has it, so it is there before the store's own record. */
export const useStoreName = () =>
  useAuth(({ user }) => user?.organizations.find(one => one.organizationType === 'MERCHANT')?.displayName)
