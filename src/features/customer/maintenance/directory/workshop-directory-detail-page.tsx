import { counted } from '@/core/format/counted'
import { addressOf } from '@/core/routes/address'
import { useAuth } from '@/data/auth/auth-controller'
import { workshopDirectoryDetailQuery } from '@/data/maintenance/workshop-directory'
import { CardColumns } from '@/features/shared/maintenance/order-cards'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppTile } from '@/ui/cards/app-tile'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { Joined } from '@/ui/text/joined'
import BuildIcon from '~icons/material-symbols/build-outline-rounded'
import RepairIcon from '~icons/material-symbols/car-repair-outline-rounded'
import PlaceIcon from '~icons/material-symbols/location-on-outline-rounded'

export function WorkshopDirectoryDetailPage({ id }: { id: string }) {
  const workshop = usePageData(workshopDirectoryDetailQuery(id))
  const mayBook = useAuth(state => state.canAccessCustomerArea)
  return (
    <AppScaffold title="تفاصيل الورشة" onRefresh={workshop.reload}>
      <PageState of={workshop} errorTitle="تعذر تحميل الورشة">
        {({ name, description, branches, services }) => (
          <div className="grid grid-cols-1 gap-3">
            <AppCommerceHero
              icon={RepairIcon}
              title={name}
              subtitle={description}
              actionLabel={mayBook ? 'حجز موعد' : undefined}
              actionHref={mayBook ? addressOf('/customer/workshop-booking', { organizationId: id }) : undefined}
            />
            <CardColumns>
              <AppPanel title={`الفروع (${branches.length})`}>
                {branches.map(({ position, name, contact, distance }) => (
                  <AppTile key={position} icon={PlaceIcon} title={name} text={<Joined parts={[contact, distance]} />} />
                ))}
              </AppPanel>
              <AppPanel title={`الخدمات (${services.length})`}>
                {services.map(({ position, name, price, durationMinutes }) => (
                  <AppTile
                    key={position}
                    icon={BuildIcon}
                    title={name}
                    text={<Joined parts={[price, counted(durationMinutes, 'دقيقة', 'دقائق')]} />}
                  />
                ))}
              </AppPanel>
            </CardColumns>
          </div>
        )}
      </PageState>
    </AppScaffold>
  )
}
