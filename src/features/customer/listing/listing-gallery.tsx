import { type ReactNode, useEffect, useState } from 'react'
import { AppPerformance } from '@/core/images/app-performance'
import { conditionLabel } from '@/data/marketplace/listing-labels'
import { type ListingSummary, salePercent } from '@/data/marketplace/listing-summary'
import { BrintovaSmartImage } from '@/shell/images/brintova-smart-image'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { cx } from '@/ui/cx'
import { ask } from '@/ui/dialogs/ask'
import { AppCarousel } from '@/ui/layout/app-carousel'
import CarIcon from '~icons/material-symbols/car-repair-outline-rounded'
import OfferIcon from '~icons/material-symbols/sell-outline'
import VerifiedIcon from '~icons/material-symbols/verified-outline-rounded'
import { ImageViewer } from './image-viewer'

interface ListingGalleryProps {
  listing: ListingSummary
  images: readonly string[]
  /** Round buttons, below the picture so that they hide nothing of it. */
  actions: ReactNode
}

const height = 'h-60 lg:h-[28rem]'

export function ListingGallery({ listing, images, actions }: ListingGalleryProps) {
  const [shown, setShown] = useState(0)
  const percent = salePercent(listing)

  useEffect(() => {
    const page = new AbortController()
    AppPerformance.preloadPublicImages(images.slice(1), 6, page.signal)
    return () => page.abort()
  }, [images])

  return (
    <div className="overflow-hidden rounded-[1.5rem] border border-line bg-surface shadow-card">
      <div
        // Scrolling does not bubble; it is caught on its way down to the row of pictures.
        onScrollCapture={({ target }) => {
          const { scrollLeft, scrollWidth, clientWidth } = target as Element
          setShown(Math.round((Math.abs(scrollLeft) / (scrollWidth - clientWidth)) * (images.length - 1)))
        }}
        className={cx('relative overflow-hidden bg-sunken', height)}
      >
        {images.length ? (
          <AppCarousel label="صور القطعة" items="*:w-full">
            {images.map((source, index) => (
              <button
                key={source}
                type="button"
                aria-label={`تكبير الصورة ${index + 1} من ${images.length}`}
                onClick={() => ask(ImageViewer, { title: listing.title, images, start: index })}
                className={cx('-my-1', height)}
              >
                <BrintovaSmartImage fit="contain" source={source} icon={CarIcon} eager={index === 0} />
              </button>
            ))}
          </AppCarousel>
        ) : (
          <CarIcon aria-hidden className="m-auto h-full w-18 text-primary" />
        )}
        {images.length > 1 && (
          <div className="pointer-events-none absolute inset-x-0 bottom-2 mx-auto flex w-fit gap-2 rounded-full bg-surface/75 px-2 py-1.5">
            {images.map((source, index) => (
              <span
                key={source}
                className={cx(
                  'h-[7px] rounded-full transition-all',
                  index === shown ? 'w-4.5 bg-accent' : 'w-[7px] bg-ink/25',
                )}
              />
            ))}
          </div>
        )}
      </div>
      <div className="flex items-center gap-2 ps-3 pe-1">
        <AppCardStatus tone="primary" icon={VerifiedIcon} label={conditionLabel(listing)} />
        {percent > 0 && <AppCardStatus tone="error" icon={OfferIcon} label={`خصم ${percent}%`} />}
        <div className="ms-auto flex shrink-0">{actions}</div>
      </div>
    </div>
  )
}
