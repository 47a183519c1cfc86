import { useAuth } from '@/data/auth/auth-controller'
import { useMay } from '@/shell/rights/use-rights'

/** Employees may look; documents and payments are sent by the owner, or by whoever manages the settings. */
export function useMayApply() {
  const manages = useMay('merchant.settings.manage', 'workshop.profile.manage')
  const isMember = useAuth(state => state.hasMerchantOrganization || state.hasWorkshopOrganization)
  return manages || !isMember
}
