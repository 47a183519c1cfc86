import { useState } from 'react'
import { lookUp } from '@/core/texts/labels'
import { formatDate } from '@/core/time/time'
import type { OdometerReadingModel, VehicleModel } from '@/data/vehicles/vehicle-models'
import { odometerHistoryQuery } from '@/data/vehicles/vehicles-queries'
import { vehiclesRepository } from '@/data/vehicles/vehicles-repository'
import { PageState } from '@/shell/page/page-state'
import { useAction } from '@/shell/saving/use-action'
import { usePageData } from '@/shell/page/use-page-data'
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
import { odometerReading } from './form/vehicle-form'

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
  const [isCorrection, setCorrection] = useState(false)
  const [refusal, setRefusal] = useState('')
  const form = useFields(
    { value: String(vehicle.odometerValue ?? ''), correctionReason: '' },
    {
      value: typed => odometerReading(typed) === null && 'أدخل قراءة عداد صحيحة',
      correctionReason: typed => isCorrection && !typed.trim() && 'سبب التصحيح مطلوب',
    },
  )
  const save = useAction(
    (value: number) =>
      vehiclesRepository.updateOdometer(vehicle.id, {
        value,
        isCorrection,
        correctionReason: form.values.correctionReason,
      }),
    { onDone: () => answer(true), onFail: setRefusal },
  )
  const submit = () => {
    const value = odometerReading(form.values.value)
    setRefusal('')
    if (form.check() && value !== null) save.run(value)
  }
  const reading = form.field('value')
  return (
    <AppDialog
      title="تسجيل قراءة العداد"
      onDismiss={() => answer()}
      onSubmit={submit}
      actions={
        <>
          <AppButton type="submit" label="حفظ" busy={save.busy} />
          <AppButton outlined label="إلغاء" onPress={save.busy ? undefined : () => answer()} />
        </>
      }
    >
      <AppTextField
        keyboard="number"
        label="القراءة بالكيلومتر"
        {...reading}
        error={reading.error ?? (refusal || undefined)}
        autoFocus
      />
      <AppCheckRow
        label="هذه العملية تصحيح لقراءة سابقة"
        checked={isCorrection}
        onChange={save.busy ? undefined : setCorrection}
      />
      {isCorrection && <AppTextField lines={2} label="سبب التصحيح *" {...form.field('correctionReason')} />}
    </AppDialog>
  )
}
