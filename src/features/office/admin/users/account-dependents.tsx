import { type AdminUser, ownsIt, usersLimit } from '@/data/admin/users/admin-user'
import { adminUsersQuery } from '@/data/admin/users/admin-users-queries'
import { shipmentsQuery } from '@/data/logistics/logistics-queries'
import { isClosed, isOnTheRoad, shipmentTitle } from '@/data/logistics/shipment-rules'
import { Dependents } from '@/features/shared/dependents/dependents'
import { DependentsNotice } from '@/shell/page/dependents-notice'
import { usePageData } from '@/shell/page/use-page-data'
import { AppNotice } from '@/ui/feedback/app-notice'
import { OngoingTrade } from '../ongoing-trade'
import { someOf } from '../some-of'
import type { LeftBehindProps } from './left-behind'

export function AccountDependents({ user, isDeleted = false }: LeftBehindProps) {
  const owned = user.organizations.filter(ownsIt)
  return (
    <>
      {owned.length > 0 && (
        <AppNotice tone="warning" className="col-span-full">
          {owned.map(({ id, name }) => (
            <p key={id}>{`يملك «${name}»، ولن يديره أحد مكانه.`}</p>
          ))}
        </AppNotice>
      )}
      {isDeleted && owned.length > 0 && <Staff owner={user} />}
      {user.roles.includes('driver') && <Parcels driver={user} />}
      <OngoingTrade phone={user.phone} stores={owned} />
    </>
  )
}

function Staff({ owner }: { owner: AdminUser }) {
  const users = usePageData(adminUsersQuery())
  const ids = owner.organizations.filter(ownsIt).flatMap(store => store.ids)
  return (
    <DependentsNotice of={users} what="الموظفين لديه">
      {all => {
        const staff = all.filter(
          one => one.id !== owner.id && one.organizations.some(store => store.ids.some(id => ids.includes(id))),
        )
        const names = someOf(staff.map(one => one.name))
        // The list ends there, and older accounts are missing from it.
        if (all.length === usersLimit) return `يخرج معه كل من يعمل لديه${names && `، ومنهم: ${names}`}.`
        return staff.length > 0 && `يخرج معه موظفوه (${staff.length}): ${names}.`
      }}
    </DependentsNotice>
  )
}

function Parcels({ driver }: { driver: AdminUser }) {
  return (
    <Dependents query={shipmentsQuery('admin')} page="/admin/delivery" what="الشحنات التي معه">
      {all => {
        const carried = all.filter(one => !isClosed(one.status) && one.driverName === driver.name)
        const isOut = carried.some(one => isOnTheRoad(one.status))
        return carried.length
          ? `شحنات لم يسلّمها بعد (${carried.length}): ${someOf(carried.map(shipmentTitle))}. على المتجر أن يسندها إلى غيره أولًا.${isOut ? ' وما خرج به لا يُسند إلى غيره إلا بعد تسجيل «فشل».' : ''}`
          : undefined
      }}
    </Dependents>
  )
}
