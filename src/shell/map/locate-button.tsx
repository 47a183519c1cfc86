import { AppIconButton } from '@/ui/buttons/app-button'
import MyLocationIcon from '~icons/material-symbols/my-location-outline-rounded'

/** Stands on a map and moves it to where the person is. */
export const LocateButton = ({ busy, onPress }: { busy: boolean; onPress: () => unknown }) => (
  <AppIconButton
    icon={MyLocationIcon}
    label="تحديد موقعي"
    busy={busy}
    onPress={onPress}
    className="absolute! end-3 bottom-8 bg-surface! text-primary-ink shadow-raised"
  />
)
