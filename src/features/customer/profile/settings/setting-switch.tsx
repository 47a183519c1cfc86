import type { CustomerSettingsModel, SettingsSwitch } from '@/data/profile/customer-settings'
import type { SettingsChanges } from '@/features/shared/notifications/use-settings-form'
import { AppSwitchRow } from '@/ui/fields/toggles'

export interface SettingsEditor {
  /** What the server holds, with the unsaved changes. */
  settings: CustomerSettingsModel
  change: (changes: SettingsChanges) => void
}

export function SettingSwitch({ of, name, label }: { of: SettingsEditor; name: SettingsSwitch; label: string }) {
  return <AppSwitchRow label={label} checked={of.settings[name]} onChange={on => of.change({ [name]: on })} />
}
