import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { listingFavoriteQuery } from '@/data/favorites/favorites-queries'
import { customerFavoritesRepository } from '@/data/favorites/favorites-repository'
import { type ListingReportReason, listingsRepository } from '@/data/marketplace/listing/listings-repository'
import { priceLabels } from '@/data/marketplace/listing-labels'
import type { ListingSummary } from '@/data/marketplace/listing-summary'
import { queryClient } from '@/data/query/query-client'
import { copyText } from '@/platform/clipboard'
import { useAction } from '@/shell/saving/use-action'
import { AppIconButton } from '@/ui/buttons/app-button'
import { AppTile } from '@/ui/cards/app-tile'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import { type Asked, ask } from '@/ui/dialogs/ask'
import { showSnack } from '@/ui/feedback/snack'
import HeartIcon from '~icons/material-symbols/favorite-outline-rounded'
import FullHeartIcon from '~icons/material-symbols/favorite-rounded'
import FlagIcon from '~icons/material-symbols/flag-outline-rounded'
import ShareIcon from '~icons/material-symbols/share-outline'

const look = 'text-primary-ink'

export function FavoriteButton({ listing }: { listing: ListingSummary }) {
  const query = listingFavoriteQuery(listing.id)
  const { data: isFavorite = false } = useQuery(query)
  const favorites = customerFavoritesRepository
  const save = useAction(
    (wanted: boolean) => (wanted ? favorites.addListingFavorite(listing) : favorites.removeListingFavorite(listing.id)),
    {
      onDone: (_, isNow) => queryClient.setQueryData(query.queryKey, isNow),
      done: (_, isNow) => (isNow ? 'تمت الإضافة إلى المفضلة مع تنبيهات السعر والتوفر' : 'تمت الإزالة من المفضلة'),
    },
  )
  return (
    <AppIconButton
      icon={isFavorite ? FullHeartIcon : HeartIcon}
      label="المفضلة"
      pressed={isFavorite}
      busy={save.busy}
      onPress={() => save.run(!isFavorite)}
      className={look}
    />
  )
}

/** Copies a text to hand on: the server's, which has a link, or else what is known here. */
export function ShareButton({ listing }: { listing: ListingSummary }) {
  const [busy, setBusy] = useState(false)
  const share = async () => {
    setBusy(true)
    const fromServer = listingsRepository.shareListing(listing.id).catch(() => '')
    const copied = await copyText(fromServer.then(text => text || shareText(listing)))
    const hasLink = Boolean(await fromServer)
    setBusy(false)
    if (!copied) showSnack('تعذر النسخ', { tone: 'danger' })
    else if (hasLink) showSnack('تم نسخ رابط وبيانات العرض للمشاركة', { tone: 'success' })
    else showSnack('تم نسخ بيانات العرض، وتعذر إنشاء رابطه الآن.')
  }
  return <AppIconButton icon={ShareIcon} label="مشاركة العرض" busy={busy} onPress={share} className={look} />
}

const shareText = (listing: ListingSummary) =>
  [
    listing.title,
    `السعر: ${priceLabels(listing).price}`,
    `المزود: ${listing.providerName}`,
    `المدينة: ${listing.cityName || 'غير محددة'}`,
    `رقم العرض: ${listing.id}`,
  ].join('\n')

export function ReportButton({ listing: { id, title } }: { listing: ListingSummary }) {
  const report = useAction((reason: ListingReportReason) => listingsRepository.reportListing(id, reason), {
    done: 'تم استلام البلاغ وسيتم مراجعته من الإدارة.',
  })
  const start = async () => {
    const reason = await ask(ReportSheet, { title })
    if (reason) report.run(reason)
  }
  return <AppIconButton icon={FlagIcon} label="الإبلاغ عن العرض" busy={report.busy} onPress={start} className={look} />
}

const reasons: [ListingReportReason, string][] = [
  ['COUNTERFEIT', 'اشتباه بقطعة مقلدة'],
  ['WRONG_INFORMATION', 'بيانات أو صور غير صحيحة'],
  ['PROHIBITED_PRODUCT', 'منتج مخالف أو محظور'],
  ['MISLEADING_PRICE', 'سعر مضلل أو غير صحيح'],
  ['DUPLICATE', 'عرض مكرر'],
  ['OTHER', 'سبب آخر'],
]

function ReportSheet({ title, answer }: { title: string } & Asked<ListingReportReason>) {
  return (
    <AppDialog kind="sheet" title="الإبلاغ عن العرض" onDismiss={() => answer()}>
      <p className="text-muted">{title}</p>
      <div className="divide-y divide-line">
        {reasons.map(([reason, label]) => (
          <AppTile key={reason} icon={FlagIcon} title={label} onPress={() => answer(reason)} />
        ))}
      </div>
    </AppDialog>
  )
}
