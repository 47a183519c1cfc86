import { useEffect, useRef, useState } from 'react'
import { scanCode, type Torch } from '@/platform/scanner/scanner'
import { AppButton, AppIconButton } from '@/ui/buttons/app-button'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppEmptyState } from '@/ui/feedback/states'
import TorchOffIcon from '~icons/material-symbols/flashlight-off-outline-rounded'
import TorchOnIcon from '~icons/material-symbols/flashlight-on-rounded'
import NoCameraIcon from '~icons/material-symbols/no-photography-outline-rounded'

export type ScanResult = { code: string } | 'manual' | 'failed'

export function BarcodeScannerPage({ failure, answer }: { failure: string } & Asked<ScanResult>) {
  const video = useRef<HTMLVideoElement>(null)
  const [hasFailed, setFailed] = useState(false)
  const [torch, setTorch] = useState<{ turn: Torch; isOn: boolean }>()

  useEffect(() => {
    if (!video.current) return
    const scan = new AbortController()
    scanCode(video.current, { signal: scan.signal, onTorch: turn => setTorch({ turn, isOn: false }) }).then(
      code => code && answer({ code }),
      () => setFailed(true),
    )
    return () => scan.abort()
  }, [answer])

  const toggleTorch =
    torch &&
    (() =>
      torch.turn(!torch.isOn).then(
        () => setTorch({ ...torch, isOn: !torch.isOn }),
        () => setTorch(undefined),
      ))

  return (
    <AppDialog
      kind="page"
      title="مسح QR / Barcode"
      onDismiss={() => answer(hasFailed ? 'failed' : undefined)}
      actions={<AppButton label="إدخال الكود يدوياً" outlined={!hasFailed} onPress={() => answer('manual')} />}
    >
      {hasFailed ? (
        <AppEmptyState icon={NoCameraIcon} title={failure} />
      ) : (
        <div className="relative grid h-full min-h-80 place-items-center overflow-hidden rounded-card bg-black text-white">
          <video
            ref={video}
            muted
            playsInline
            aria-label="الكاميرا"
            className="absolute inset-0 size-full object-cover"
          />
          <div className="relative h-48 w-75 max-w-[90%] rounded-card border-2 border-white shadow-[0_0_0_100vmax_rgb(0_0_0/0.5)]" />
          <div className="absolute end-3 top-3">
            <AppIconButton
              icon={torch?.isOn ? TorchOnIcon : TorchOffIcon}
              label="تشغيل الفلاش"
              pressed={torch?.isOn ?? false}
              onPress={toggleTorch}
            />
          </div>
          <p className="absolute inset-x-4 bottom-5 text-center font-bold">
            وجّه الكاميرا نحو QR أو الباركود داخل الإطار
          </p>
        </div>
      )}
    </AppDialog>
  )
}
