import { useAuth } from '@/data/auth/auth-controller'
import { myOrganizationsQuery } from '@/data/organizations/organizations-queries'
import { approvedWorkshopOrganizationIdForUser } from '@/data/workshop/workshop-access'
import { usePageData } from '@/shell/page/use-page-data'

export const noWorkshopText = 'لا توجد ورشة معتمدة لهذا الحساب'
/** As of a workshop that the office has opened. */
export const needsBranch = 'الورشة بلا فرع. أضف الفرع أولًا.'

/** Empty when the person has no approved workshop. */
export const useWorkshopId = () => useAuth(state => approvedWorkshopOrganizationIdForUser(state.user))

/** For papers that leave the app. */
export const useWorkshopName = () => {
  const id = useWorkshopId()
  return useAuth(state => state.user?.organizations.find(one => one.id === id)?.displayName) ?? ''
}

/** By the person's role, or else by their post in this workshop once that is known. */
export function useOwnsWorkshop() {
  const workshopId = useWorkshopId()
  const byRole = useAuth(state => state.isWorkshopOwner)
  const memberships = usePageData({ ...myOrganizationsQuery(), enabled: !byRole && workshopId !== '' })
  const post = memberships.data?.find(one => one.id === workshopId)?.memberRole ?? ''
  return byRole || ['owner', 'workshop_owner'].includes(post.toLowerCase())
}
