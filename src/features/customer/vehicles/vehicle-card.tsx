import { Fragment } from 'react'
import { localVehicleId, transmissionLabel, type VehicleModel } from '@/data/vehicles/vehicle-models'
import { AppIconButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardStatusList, type AppCardStatusProps, AppIconContainer } from '@/ui/cards/app-card-details'
import { type ChoiceOption, choose } from '@/ui/dialogs/choose'
import CheckIcon from '~icons/material-symbols/check-circle-outline-rounded'
import DeleteIcon from '~icons/material-symbols/delete-outline-rounded'
import CarIcon from '~icons/material-symbols/directions-car-outline-rounded'
import EditIcon from '~icons/material-symbols/edit-outline-rounded'
import FactCheckIcon from '~icons/material-symbols/fact-check-outline-rounded'
import MoreIcon from '~icons/material-symbols/more-vert'
import NumbersIcon from '~icons/material-symbols/numbers-rounded'
import PaletteIcon from '~icons/material-symbols/palette-outline'
import EngineIcon from '~icons/material-symbols/settings-outline-rounded'
import SpeedIcon from '~icons/material-symbols/speed-outline-rounded'
import TransmissionIcon from '~icons/material-symbols/sync-rounded'
import TuneIcon from '~icons/material-symbols/tune-rounded'
import VerifiedIcon from '~icons/material-symbols/verified-outline-rounded'

export type VehicleTask = 'default' | 'odometer' | 'edit' | 'delete'

interface VehicleCardProps {
  vehicle: VehicleModel
  /** The market shows parts for this car. */
  chosen: boolean
  busy: boolean
  onPress: () => void
  onTask: (task: VehicleTask) => void
}

export function VehicleCard({ vehicle, chosen, busy, onPress, onTask }: VehicleCardProps) {
  const { displayName, isDefault } = vehicle
  const openMenu = async () => {
    const task = await choose({ title: displayName, options: tasksFor(vehicle) })
    if (task) onTask(task)
  }
  return (
    <AppCard
      tone={isDefault ? 'accent' : 'elevated'}
      selected={chosen}
      busy={busy}
      label={`مركبة ${displayName}${isDefault ? ' الافتراضية' : ''}`}
      onPress={onPress}
      className="grid gap-3"
    >
      <div className="flex items-start gap-3">
        <AppIconContainer
          icon={isDefault ? VerifiedIcon : CarIcon}
          tone={isDefault ? 'accent' : 'primary'}
          size="size-14"
        />
        <div className="min-w-0 flex-1">
          <h3 className="font-bold">{displayName}</h3>
          <p className="text-sm text-muted">
            {vehicle.details.map(([label, value], index) => (
              <Fragment key={label}>
                {index > 0 && '  •  '}
                {label}
                <bdi>{value}</bdi>
              </Fragment>
            ))}
          </p>
        </div>
        <AppIconButton icon={MoreIcon} label={`خيارات ${displayName}`} onPress={openMenu} className="-me-2 -mt-1" />
      </div>
      <AppCardStatusList items={chipsOf(vehicle)} />
    </AppCard>
  )
}

function tasksFor({ id, isDefault }: VehicleModel): ChoiceOption<VehicleTask>[] {
  const tasks: (ChoiceOption<VehicleTask> | false)[] = [
    !isDefault && { value: 'default', label: 'تعيين كافتراضية', icon: CheckIcon },
    id !== localVehicleId && { value: 'odometer', label: 'العداد وسجل القراءات', icon: SpeedIcon },
    { value: 'edit', label: 'تعديل المركبة', icon: EditIcon },
    { value: 'delete', label: 'حذف', icon: DeleteIcon, danger: true },
  ]
  return tasks.filter(task => task !== false)
}

function chipsOf(vehicle: VehicleModel): AppCardStatusProps[] {
  const { odometerValue, engineCode, fitmentProfileComplete } = vehicle
  const chips = [
    vehicle.isDefault && { icon: CheckIcon, label: 'افتراضية' },
    vehicle.variantName && { icon: TuneIcon, label: vehicle.variantName },
    vehicle.color && { icon: PaletteIcon, label: vehicle.color },
    odometerValue !== null && { icon: SpeedIcon, label: `${odometerValue} كم` },
    engineCode && { icon: EngineIcon, label: `محرك ${engineCode}` },
    vehicle.transmissionType && { icon: TransmissionIcon, label: transmissionLabel(vehicle.transmissionType) },
    vehicle.vin && { icon: NumbersIcon, label: 'VIN محفوظ' },
    fitmentProfileComplete
      ? { icon: VerifiedIcon, label: 'بيانات التوافق مكتملة', tone: 'success' as const }
      : { icon: FactCheckIcon, label: 'تحتاج استكمال بيانات التوافق' },
  ]
  return chips.filter(chip => typeof chip === 'object')
}
