import { useQuery } from '@tanstack/react-query'
import { addressOf } from '@/core/routes/address'
import { providerFollowQuery } from '@/data/favorites/favorites-queries'
import { customerFavoritesRepository } from '@/data/favorites/favorites-repository'
import { providerReviewsPath } from '@/data/marketplace/marketplace-paths'
import type { MarketplaceProviderProfile } from '@/data/providers/provider-profile'
import { queryClient } from '@/data/query/query-client'
import { useAction } from '@/shell/saving/use-action'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import BookingIcon from '~icons/material-symbols/calendar-month-outline-rounded'
import ChatIcon from '~icons/material-symbols/chat-outline-rounded'
import FollowIcon from '~icons/material-symbols/person-add-outline-rounded'
import UnfollowIcon from '~icons/material-symbols/person-remove-outline-rounded'
import ReviewsIcon from '~icons/material-symbols/reviews-outline-rounded'

interface ProviderActionsProps {
  profile: MarketplaceProviderProfile
  providerId: string
  /** The number under which its reviews stand. */
  reviewsId: string
  isCustomer: boolean
  /** The offer that the customer came from. */
  listingId: string | null
  listingTitle: string | null
}

export function ProviderActions(props: ProviderActionsProps) {
  const { profile, providerId, reviewsId, isCustomer, listingId, listingTitle } = props
  const { name, organizationType, providerTypeLabel } = profile
  const isWorkshop = organizationType === 'WORKSHOP'
  const chat = {
    organizationId: providerId,
    listingId: listingId ?? '',
    listingTitle: listingTitle ?? 'استفسار عن مزود',
    providerName: name,
    providerTypeLabel,
    serviceLabel: isWorkshop ? 'تركيب وفحص' : 'بيع وتوصيل',
  }
  const booking = { organizationId: providerId, workshopName: name }
  const reviews = { id: reviewsId, providerName: name, providerType: organizationType }
  return (
    <AppCard className="flex flex-wrap gap-3 max-sm:*:grow max-sm:*:px-3!">
      {isCustomer && (
        <>
          <AppButton icon={ChatIcon} label="تواصل" href={addressOf('/customer/chat', chat)} />
          <FollowButton providerId={providerId} />
        </>
      )}
      <AppButton outlined icon={ReviewsIcon} label="التقييمات" href={providerReviewsPath(reviews)} />
      {isCustomer && isWorkshop && (
        <AppButton
          outlined
          icon={BookingIcon}
          label="احجز موعدًا"
          href={addressOf('/customer/workshop-booking', booking)}
        />
      )}
    </AppCard>
  )
}

function FollowButton({ providerId }: { providerId: string }) {
  const query = providerFollowQuery(providerId)
  const { data: isFollowed = false, isPending } = useQuery(query)
  const favorites = customerFavoritesRepository
  const follow = useAction(
    (wanted: boolean) => (wanted ? favorites.followProvider(providerId) : favorites.unfollowProvider(providerId)),
    {
      onDone: (_, isNow) => queryClient.setQueryData(query.queryKey, isNow),
      done: (_, isNow) => (isNow ? 'تمت متابعة المزود' : 'تم إلغاء متابعة المزود'),
    },
  )
  return (
    <AppButton
      outlined
      icon={isFollowed ? UnfollowIcon : FollowIcon}
      label={isFollowed ? 'إلغاء المتابعة' : 'متابعة'}
      busy={isPending || follow.busy}
      onPress={() => follow.run(!isFollowed)}
      // Room for the longer label, so that its neighbour stays where it is.
      className="min-w-44"
    />
  )
}
