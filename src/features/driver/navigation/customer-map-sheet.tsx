import { useEffect, useState } from 'react'
import { metersLabel, pointOf } from '@/data/logistics/live-tracking'
import type { ShipmentModel } from '@/data/logistics/shipment'
import { copyText } from '@/platform/clipboard'
import { openMapLink } from '@/platform/maps-app'
import { type Coordinates, distanceBetween, positionService } from '@/platform/position'
import { AppTile } from '@/ui/cards/app-tile'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import { type Asked, ask } from '@/ui/dialogs/ask'
import { AppNotice } from '@/ui/feedback/app-notice'
import { showSnack } from '@/ui/feedback/snack'
import { isolate } from '@/ui/text/isolate'
import CopyIcon from '~icons/material-symbols/content-copy-outline-rounded'
import WebIcon from '~icons/material-symbols/language'
import PinIcon from '~icons/material-symbols/location-on-outline-rounded'
import MapIcon from '~icons/material-symbols/map-outline-rounded'
import NavigationIcon from '~icons/material-symbols/navigation-outline-rounded'
import { type Destination, locationText, type MapChoice, mapLinks } from './map-links'

const options = [
  ['navigation', NavigationIcon, 'بدء الملاحة', 'يفتح تطبيق الخرائط ويبدأ مسار القيادة إلى العميل.'],
  ['locationOnly', PinIcon, 'عرض موقع العميل فقط', 'يفتح دبوس العميل دون إنشاء مسار قيادة.'],
  ['googleWeb', WebIcon, 'فتح Google Maps في المتصفح', 'خيار بديل عندما لا يعمل تطبيق Google Maps.'],
  ['openStreetMap', MapIcon, 'فتح خريطة بديلة', 'يفتح OpenStreetMap بدل Google Maps.'],
  ['copyLocation', CopyIcon, 'نسخ العنوان والإحداثيات', 'يعمل دون إنترنت ويمكن مشاركته أو فتحه لاحقًا.'],
] as const

interface Chosen {
  action: MapChoice | 'copyLocation'
  from: Coordinates | null
}

const sayFailure = (text: string) => showSnack(text, { tone: 'danger' })

export async function openCustomerMap(shipment: ShipmentModel) {
  const point = pointOf({ latitude: shipment.destinationLatitude, longitude: shipment.destinationLongitude })
  const destination = { label: shipment.destinationLabel, point }
  if (!point && !destination.label) return sayFailure('لم يحدد العميل إحداثيات أو عنوانًا يمكن فتحه على الخريطة.')

  const chosen = await ask(CustomerMapSheet, { destination })
  if (!chosen) return
  if (chosen.action === 'copyLocation') {
    const isCopied = await copyText(locationText(destination))
    return isCopied ? showSnack('تم نسخ عنوان العميل وإحداثياته.') : sayFailure('تعذر النسخ. حاول مرة أخرى.')
  }
  for (const link of mapLinks(chosen.action, destination, chosen.from)) {
    if (await openMapLink(link).catch(() => false)) return
  }
  sayFailure('تعذر فتح الخرائط. تأكد من اتصال الإنترنت أو انسخ الإحداثيات وافتحها لاحقًا.')
}

/** The position, or the sentence that says why there is none. */
async function resolveDriverPosition(): Promise<Coordinates | string> {
  if (!(await positionService.isServiceEnabled())) return 'فعّل خدمة الموقع GPS لحساب المسافة المتبقية.'
  let permission = await positionService.permission()
  if (permission === 'denied') permission = await positionService.requestPermission()
  if (permission === 'denied') return 'لم يتم السماح بالوصول إلى موقعك.'
  if (permission === 'deniedForever') return 'إذن الموقع مرفوض دائمًا. فعّله من إعدادات التطبيق لحساب المسافة.'
  const position = await positionService.current({ timeLimit: 12_000 }).catch(() => positionService.lastKnown())
  return position ?? 'تعذر تحديد موقعك الحالي.'
}

/** Opens at once: the position may take twelve seconds, and no choice has to wait for it. */
function CustomerMapSheet({ destination: { label, point }, answer }: { destination: Destination } & Asked<Chosen>) {
  const [here, setHere] = useState<Coordinates | string>(
    point ? 'جاري حساب المسافة من موقعك الحالي...' : 'يمكن فتح موقع العميل، لكن تعذر حساب المسافة من موقعك الحالي.',
  )
  useEffect(() => {
    if (!point) return
    resolveDriverPosition().then(setHere, () =>
      setHere('تعذر حساب المسافة من موقعك الحالي، لكن يمكنك فتح موقع العميل على الخريطة.'),
    )
  }, [point])
  const from = typeof here === 'string' ? null : here

  return (
    <AppDialog kind="sheet" title="موقع العميل والملاحة" onDismiss={() => answer()}>
      <div className="grid grid-cols-1 gap-2">
        {label && <p className="font-bold">{isolate(label)}</p>}
        {point && (
          <p className="text-sm text-muted">
            <bdi dir="ltr">{`${point.latitude.toFixed(6)}, ${point.longitude.toFixed(6)}`}</bdi>
          </p>
        )}
        <AppNotice live tone={from ? 'success' : 'warning'}>
          {from && point
            ? `المسافة المباشرة من موقعك الحالي: ${metersLabel(distanceBetween(from, point))}. المسافة والوقت عبر الطرق يظهران عند توفر الإنترنت.`
            : String(here)}
        </AppNotice>
        <div className="divide-y divide-line">
          {options
            .filter(([action]) => point || action !== 'openStreetMap')
            .map(([action, icon, title, text]) => (
              <AppTile key={action} icon={icon} title={title} text={text} onPress={() => answer({ action, from })} />
            ))}
        </div>
        <AppNotice>
          {
            'الملاحة والوقت الفعلي يحتاجان اتصال إنترنت. عند انقطاع الشبكة يمكنك نسخ الإحداثيات أو فتح الموقع فقط باستخدام الخرائط المخزنة على جهازك.'
          }
        </AppNotice>
      </div>
    </AppDialog>
  )
}
