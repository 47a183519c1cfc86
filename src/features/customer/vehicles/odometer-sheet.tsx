import { lookUp } from '@/core/texts/labels'
import { formatDate } from '@/core/time/time'
import type { OdometerReadingModel, VehicleModel } from '@/data/vehicles/vehicle-models'
import { odometerHistoryQuery } from '@/data/vehicles/vehicles-queries'
import { vehiclesRepository } from '@/data/vehicles/vehicles-repository'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { FormDialog } from '@/shell/saving/form-dialog'
import { AppButton } from '@/ui/buttons/app-button'
import { AppTile } from '@/ui/cards/app-tile'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import { type Asked, ask } from '@/ui/dialogs/ask'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppTextField } from '@/ui/fields/app-text-field'
import { AppCheckRow } from '@/ui/fields/toggles'
import { useFields } from '@/ui/fields/use-fields'
import CorrectionIcon from '~icons/material-symbols/edit-note-outline-rounded'
import HistoryIcon from '~icons/material-symbols/history-rounded'
import SpeedIcon from '~icons/material-symbols/speed-outline-rounded'
import { checkReading, odometerReading } from './form/vehicle-form'

const sources: Record<string, string> = { VEHICLE_CREATE: 'القراءة الأولى', CORRECTION: 'تصحيح موثق' }

interface OdometerProps {
  vehicle: VehicleModel
}

export const showOdometer = (vehicle: VehicleModel) => ask<OdometerProps, void>(OdometerSheet, { vehicle })

function OdometerSheet({ vehicle, answer }: OdometerProps & Asked<void>) {
  const record = async () => {
    if (await ask<OdometerProps, true>(RecordReading, { vehicle })) answer()
  }
  return (
    <AppDialog kind="sheet" title="العداد وسجل القراءات" onDismiss={() => answer()}>
      <div className="min-h-[55dvh]">
        <p className="mb-4 text-muted">
          {vehicle.displayName} • القراءة الحالية: {vehicle.odometerValue ?? 0} كم
        </p>
        <AppButton wide icon={SpeedIcon} label="تسجيل قراءة جديدة" onPress={record} />
        <History id={vehicle.id} />
      </div>
    </AppDialog>
  )
}

function History({ id }: { id: string }) {
  const history = usePageData(odometerHistoryQuery(id))
  return (
    <div className="mt-4">
      <PageState
        of={history}
        errorTitle="تعذر تحميل سجل العداد"
        empty={
          <AppEmptyState
            icon={HistoryIcon}
            title="لا توجد قراءات سابقة"
            message="ستظهر هنا كل قراءة عداد يتم تسجيلها."
          />
        }
      >
        {readings => (
          <div className="divide-y divide-line">
            {readings.map((reading, index) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: a reading has no name of its own
              <Reading key={index} reading={reading} />
            ))}
          </div>
        )}
      </PageState>
    </div>
  )
}

function Reading({ reading: { value, source, recordedAt, note } }: { reading: OdometerReadingModel }) {
  const details = [lookUp(sources, source) ?? 'تحديث العداد', recordedAt && formatDate(recordedAt, 'yyyy/MM/dd'), note]
  return (
    <AppTile
      icon={source === 'CORRECTION' ? CorrectionIcon : SpeedIcon}
      title={`${value} كم`}
      text={details.filter(Boolean).join(' • ')}
    />
  )
}

function RecordReading({ vehicle, answer }: OdometerProps & Asked<true>) {
  const form = useFields(
    { value: String(vehicle.odometerValue ?? ''), isCorrection: false, correctionReason: '' },
    {
      value: checkReading('أدخل قراءة عداد صحيحة'),
      correctionReason: (typed, { isCorrection }) => isCorrection && !typed.trim() && 'سبب التصحيح مطلوب',
    },
  )
  return (
    <FormDialog
      kind="dialog"
      title="تسجيل قراءة العداد"
      about={vehicle.id}
      form={form}
      send={({ value, ...rest }) =>
        vehiclesRepository.updateOdometer(vehicle.id, { ...rest, value: odometerReading(value) ?? 0 })
      }
      lookIn="سجل القراءات"
      answer={answer}
    >
      <AppTextField keyboard="number" label="القراءة بالكيلومتر" {...form.field('value')} autoFocus />
      <AppCheckRow label="هذه العملية تصحيح لقراءة سابقة" {...form.toggle('isCorrection')} />
      {form.values.isCorrection && <AppTextField lines={2} label="سبب التصحيح *" {...form.field('correctionReason')} />}
    </FormDialog>
  )
}
