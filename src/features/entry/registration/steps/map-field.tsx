import { useId } from 'react'
import { tr } from '@/core/texts/texts'
import { cx } from '@/ui/cx'
import { AppNotice } from '@/ui/feedback/app-notice'
import { Spinner } from '@/ui/feedback/spinner'
import { FieldFrame, fieldLook } from '@/ui/fields/field-frame'
import CheckIcon from '~icons/material-symbols/check-circle-outline-rounded'
import MapIcon from '~icons/material-symbols/location-on-outline-rounded'
import { hasMapLocation } from '../registration-checks'
import type { RegistrationTexts } from '../registration-draft'

interface MapFieldProps {
  texts: RegistrationTexts
  error?: string
  /** The map is on its way. */
  busy: boolean
  onPress: () => void
}

/** The address comes from the map alone, so that it and the position always agree. */
export function MapField({ texts, error, busy, onPress }: MapFieldProps) {
  const id = useId()
  const { address, latitude, longitude, mapUrl } = texts
  return (
    <div className="grid gap-3">
      <FieldFrame id={id} label={tr('auth.address')} error={error}>
        <button
          id={id}
          type="button"
          aria-invalid={error ? true : undefined}
          aria-describedby={error ? `${id}-address ${id}-note` : `${id}-address`}
          onClick={onPress}
          className={cx(fieldLook(error), 'flex items-center gap-3 py-2 text-start')}
        >
          {busy ? <Spinner className="size-6" /> : <MapIcon aria-hidden className="size-6 shrink-0 text-primary" />}
          <span id={`${id}-address`} className={address ? undefined : 'text-muted'}>
            {address || tr('auth.map.tap_to_select')}
          </span>
        </button>
      </FieldFrame>
      {hasMapLocation(texts) ? (
        <AppNotice tone="success" icon={CheckIcon}>
          <p className="font-bold">{tr('auth.map.location_saved')}</p>
          <p className="select-text">
            <bdi dir="ltr">{`${latitude}, ${longitude}`}</bdi>
          </p>
          <p className="break-all select-text">
            <bdi dir="ltr">{mapUrl}</bdi>
          </p>
        </AppNotice>
      ) : (
        !error && <AppNotice>{tr('auth.map.tap_to_select_notice')}</AppNotice>
      )}
    </div>
  )
}
