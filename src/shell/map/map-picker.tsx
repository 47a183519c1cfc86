import { type ReactNode, useEffect, useRef, useState } from 'react'
import { tr } from '@/core/texts/texts'
import { type Located, locateDevice, type PositionProblem } from '@/data/locations/device-position'
import type { Coordinates } from '@/platform/position'
import { AppButton } from '@/ui/buttons/app-button'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import { showSnack } from '@/ui/feedback/snack'
import { tapsCounted } from './double-tap'
import { LocateButton } from './locate-button'
import { TileMap } from './tile-map'
import '@/core/texts/account-texts'

const problems: Record<PositionProblem, string> = {
  off: 'فعّل خدمة الموقع في الجهاز أولًا.',
  denied: 'اسمح للتطبيق بالوصول إلى الموقع ثم حاول مرة أخرى.',
  deniedForever: 'إذن الموقع مرفوض نهائيًا. افتح إعدادات التطبيق وفعّل إذن الموقع.',
  slow: 'تأخر تحديد موقعك. حاول مرة أخرى في مكان مكشوف، أو حدّد الموقع على الخريطة.',
}

const sanaa = { latitude: 15.3694, longitude: 44.191 }

/** Where the map starts: at a position that can be one, else in the capital, from further up. */
export function startOf(latitude?: number | null, longitude?: number | null) {
  const given =
    typeof latitude === 'number' &&
    Math.abs(latitude) <= 90 &&
    typeof longitude === 'number' &&
    Math.abs(longitude) <= 180
  return given ? { given, center: { latitude, longitude }, zoom: 16 } : { given, center: sanaa, zoom: 12 }
}

export type PointSource = 'MAP' | 'DEVICE'

interface MapPickerProps {
  title: string
  start: ReturnType<typeof startOf>
  /** Looks for the device's position once, without a question or a message, until the person chooses a point. */
  startAtDevice?: boolean
  onPick: (point: Coordinates, source: PointSource) => void
  onConfirm: () => void
  onDismiss: () => void
  confirmLabel: string
  /** What is known of the chosen point, between the map and the button. */
  children: ReactNode
}

/** A map over the whole screen, to choose its middle. */
export function MapPicker(props: MapPickerProps) {
  const { title, start, startAtDevice, onPick, onConfirm, onDismiss, confirmLabel, children } = props
  const [view, setView] = useState(start)
  const [locating, setLocating] = useState(false)
  const choices = useRef(0)
  const latest = useRef(onConfirm)
  latest.current = onConfirm

  const pick = (point: Coordinates, source: PointSource) => {
    choices.current += 1
    setView({ given: true, center: point, zoom: Math.max(16, view.zoom) })
    onPick(point, source)
  }

  /** A point that the person chose meanwhile holds against the device's late answer. */
  const locate = async (find: () => Promise<Located>) => {
    const before = choices.current
    const found = await find()
    if (choices.current !== before) return
    if ('position' in found) {
      const { latitude, longitude } = found.position
      pick({ latitude, longitude }, 'DEVICE')
    }
    return 'problem' in found ? found.problem : undefined
  }

  const goToDevice = async () => {
    setLocating(true)
    const problem = await locate(() => locateDevice({ timeLimit: 12_000 }))
    setLocating(false)
    if (problem) showSnack(problems[problem], { tone: 'danger' })
  }

  // biome-ignore lint/correctness/useExhaustiveDependencies: once, when the map opens
  useEffect(() => {
    if (startAtDevice) locate(() => locateDevice({ timeLimit: 12_000, askPermission: false }))
    return () => {
      choices.current += 1
    }
  }, [])

  return (
    <AppDialog
      kind="page"
      title={title}
      onDismiss={onDismiss}
      onSubmit={() => tapsCounted().then(() => latest.current())}
      actions={<AppButton type="submit" label={confirmLabel} />}
    >
      <div className="-m-5 flex h-[calc(100%+2.5rem)] flex-col">
        <TileMap
          center={view.center}
          zoom={view.zoom}
          chosen={view.given}
          onMove={point => pick(point, 'MAP')}
          missingText={tr('auth.map.offline_mode')}
          className="min-h-56 flex-1"
        >
          <LocateButton busy={locating} onPress={goToDevice} />
        </TileMap>
        <div className="min-h-16 px-5 py-4">{children}</div>
      </div>
    </AppDialog>
  )
}
