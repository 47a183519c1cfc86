import { mapLink } from '@/core/places/map-link'
import type { AppNavigationArea } from '@/shell/navigation/navigation-config'
import { AppButton } from '@/ui/buttons/app-button'
import { cx } from '@/ui/cx'
import LocationIcon from '~icons/material-symbols/location-on-rounded'
import MapIcon from '~icons/material-symbols/map-outline-rounded'
import { type PickedMapLocation, pickMapLocation } from './pick-map-location'

const branchTexts = {
  title: 'حدد موقع الفرع من الخريطة',
  titleWhenSet: 'تم تحديد موقع الفرع من الخريطة',
  hint: 'اضغط الزر واختر مكان الفرع على الخريطة، فيُكتب عنوانه تلقائيًا.',
  pick: 'تحديد الموقع على الخريطة',
  change: 'تغيير الموقع على الخريطة',
  /** Names a link that opens the position in the person's map app; without it there is none. */
  preview: '',
}

interface PositionFieldProps {
  value: { latitude: number | null; longitude: number | null; address: string }
  /** Without it the position is only shown. */
  onChange?: (picked: PickedMapLocation) => void
  error?: string
  area?: AppNavigationArea
  texts?: Partial<typeof branchTexts>
}

/**
 * A position with its address, and the button that picks another on the map.
 *
 *     <PositionField value={form.values} onChange={({ latitude, longitude, address }) => form.set({ latitude, longitude, address })} />
 */
export function PositionField({ value, onChange, error, area, ...props }: PositionFieldProps) {
  const texts = { ...branchTexts, ...props.texts }
  const { latitude, longitude, address } = value
  const point = latitude === null || longitude === null ? null : { latitude, longitude }

  async function pick() {
    const picked = await pickMapLocation({ latitude, longitude, address: address.trim() || undefined, area })
    if (picked) onChange?.(picked)
  }

  return (
    <div
      className={cx(
        'col-span-full flex flex-wrap items-center gap-3 rounded-field p-4',
        point ? 'bg-success-soft' : 'bg-sunken',
      )}
    >
      <div className="flex min-w-0 flex-[1_1_16rem] gap-3">
        <LocationIcon aria-hidden className={cx('size-6 shrink-0', point ? 'text-success' : 'text-muted')} />
        <div className="min-w-0 text-sm">
          <p className="text-base font-bold">{point ? texts.titleWhenSet : texts.title}</p>
          <p>{(point && address.trim()) || texts.hint}</p>
          {error && (
            <p role="alert" aria-invalid="true" tabIndex={-1} className="font-bold text-danger outline-none">
              {error}
            </p>
          )}
          {point && (
            <p className="flex flex-wrap gap-x-3 text-muted">
              <bdi dir="ltr">{`${point.latitude.toFixed(6)}, ${point.longitude.toFixed(6)}`}</bdi>
              {texts.preview && (
                <a
                  href={mapLink(point)}
                  target="_blank"
                  rel="noreferrer"
                  className="link -my-2 inline-flex min-h-11 items-center font-bold"
                >
                  {texts.preview}
                </a>
              )}
            </p>
          )}
        </div>
      </div>
      {onChange && <AppButton outlined icon={MapIcon} label={point ? texts.change : texts.pick} onPress={pick} />}
    </div>
  )
}
