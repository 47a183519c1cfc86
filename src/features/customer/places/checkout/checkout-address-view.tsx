import { useRef, useState } from 'react'
import { useStore } from 'zustand'
import { centreNamed } from '@/core/places/place-centres'
import { followUp } from '@/core/saving/write-or-confirm'
import { authController } from '@/data/auth/auth-controller'
import { locateDevice, type PositionProblem } from '@/data/locations/device-position'
import { PointAddress, type PointAddressState } from '@/data/locations/point-address'
import { isApproximateAddress, ownDescription } from '@/data/locations/reverse-geocoding'
import { customerProfileQuery } from '@/data/profile/profile-queries'
import { profileRepository } from '@/data/profile/profile-repository'
import { queryClient } from '@/data/query/query-client'
import type { Coordinates } from '@/platform/position'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { tapsCounted } from '@/shell/map/double-tap'
import { LocateButton } from '@/shell/map/locate-button'
import { TileMap } from '@/shell/map/tile-map'
import { usePageData } from '@/shell/page/use-page-data'
import { useAction } from '@/shell/saving/use-action'
import { AppButton } from '@/ui/buttons/app-button'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppSearchField } from '@/ui/fields/app-search-field'
import { AppTextField } from '@/ui/fields/app-text-field'
import PlaceIcon from '~icons/material-symbols/location-on-rounded'
import TagIcon from '~icons/material-symbols/tag-rounded'
import WarningIcon from '~icons/material-symbols/warning-outline-rounded'
import { placeLists } from '../match-place'
import { isShortCode, shippingPayload } from './shipping-address'

const problems: Record<PositionProblem, string> = {
  off: 'فعّل خدمة الموقع في الجهاز أولًا.',
  denied: 'اسمح للتطبيق بالوصول إلى الموقع ثم حاول مرة أخرى.',
  deniedForever: 'اسمح للتطبيق بالوصول إلى الموقع ثم حاول مرة أخرى.',
  slow: 'تعذر تحديد الموقع تلقائيًا. استخدم الخريطة وحدد الموقع يدويًا.',
}

interface CheckoutAddressViewProps {
  onSaved: (addressId: string) => void
  onManualEntry: () => void
}

/** On the way through the checkout: where should it go? The answer becomes the customer's default address. */
export function CheckoutAddressView({ onSaved, onManualEntry }: CheckoutAddressViewProps) {
  const [look] = useState(() => new PointAddress())
  const found = useStore(look.store)
  const [chosenView, setView] = useState<{ center: Coordinates; zoom: number }>()
  const [typed, setTyped] = useState<string>()
  const [shortCode, setShortCode] = useState('')
  const [locating, setLocating] = useState(false)
  const [problem, setProblem] = useState('')
  const [townFound, setTownFound] = useState('')
  const isSaving = useRef(false)
  const { data: profile } = usePageData(customerProfileQuery())
  const home = profile?.location.cityName ? profile.location.label : ''
  const view = chosenView ?? { center: centreNamed(profile?.location.cityName ?? '') ?? capital, zoom: 12 }
  const address = addressOf(found)

  const choose = (point: Coordinates, zoom = Math.max(16, view.zoom)) => {
    setView({ center: point, zoom })
    setTyped(undefined)
    setProblem('')
    setTownFound('')
    look.choose(point)
  }

  const search = (text: string) => {
    if (!text.trim()) return
    // Whoever looked for another place would take the earlier point for it.
    look.clear()
    const town = centreNamed(text)
    setTownFound(town?.name ?? '')
    setProblem(town ? '' : 'لم يتم العثور على هذا العنوان. جرّب كتابة الحي أو الشارع بشكل أوضح.')
    // A driver sent to the middle of a town would find nobody there.
    if (town) setView({ center: town, zoom: 13 })
  }

  const goToDevice = async () => {
    const before = look.store.getState()
    setLocating(true)
    const located = await locateDevice({ timeLimit: 12_000 })
    setLocating(false)
    if ('problem' in located) return setProblem(problems[located.problem])
    const { latitude, longitude } = located.position
    // A point that was chosen or saved meanwhile holds against the device's late answer.
    if (look.store.getState() === before && !isSaving.current) choose({ latitude, longitude }, 16)
  }

  const save = useAction(
    async () => {
      await tapsCounted()
      const found = await look.settled()
      if (found.step !== 'found' && found.step !== 'unknown') return
      const { point } = found
      const address = addressOf(found)
      const details = found.step === 'found' ? found.details : ownDescription(address, point)
      const [profile, cities] = await Promise.all([
        queryClient.fetchQuery(customerProfileQuery()),
        placeLists.cities().catch(() => []),
      ])
      const { user, phone } = authController.state
      const customer = { profile, cities, phone: user?.phone || phone }
      const payload = shippingPayload({ point, address, details, shortCode: codeOf(shortCode) }, customer)
      const { id, isDefault } = await profileRepository.createCustomerAddress(payload)
      return { id, reason: isDefault ? '' : await followUp(profileRepository.setDefaultCustomerAddress(id)) }
    },
    {
      done: saved => (saved?.reason ? `حُفظ العنوان، لكن تعذر تعيينه كعنوان افتراضي: ${saved.reason}` : ''),
      lookIn: 'قائمة عناوينك',
      onDone: saved => saved && onSaved(saved.id),
      onFail: setProblem,
    },
  )
  isSaving.current = save.busy

  const checkAndSave = () => {
    const isValid = isShortCode(codeOf(shortCode))
    setProblem(isValid ? '' : 'العنوان المختصر يجب أن يكون مثل ABCD1234 أو اتركه فارغًا.')
    if (isValid) void save.run()
  }

  return (
    <AppScaffold title="عنوان الشحن" area="customer" bottomNavigation={false} bleed>
      <div className="flex h-[calc(var(--screen)-var(--top-bar))] flex-col">
        <div inert={save.busy} className="grid gap-2 p-3 sm:grid-cols-2">
          <AppSearchField
            compact
            value={typed ?? (found.step === 'none' ? home : address)}
            onChange={setTyped}
            onSubmit={search}
            loading={found.step === 'looking'}
            hint={found.step === 'looking' ? 'جاري تحويل الموقع إلى عنوان...' : 'ابحث عن عنوانك...'}
            aria-label="ابحث عن عنوانك..."
          />
          <AppTextField
            value={shortCode}
            onChange={setShortCode}
            icon={TagIcon}
            keyboard="reference"
            hint={shortCodeHint}
            help={isShortCode(codeOf(shortCode)) ? undefined : shortCodeHint}
            aria-label="العنوان المختصر"
          />
        </div>
        {/* A point that is moved while another is being saved would be lost. */}
        <div inert={save.busy} className="grid min-h-40 flex-1 inert:opacity-60">
          <TileMap {...view} chosen={found.step !== 'none'} onMove={point => choose(point)}>
            <LocateButton busy={locating} onPress={goToDevice} />
          </TileMap>
        </div>
        <div className="grid gap-2 border-t border-line bg-surface px-4 pt-3 pb-[max(0.5rem,env(safe-area-inset-bottom))]">
          {problem && (
            <AppNotice live tone="danger" icon={WarningIcon}>
              {problem}
            </AppNotice>
          )}
          {townFound && (
            <AppNotice live tone="warning">
              {`وجدنا المدينة فقط: ${townFound}. حرّك الخريطة إلى مكانك بالتحديد.`}
            </AppNotice>
          )}
          <div role="status" className="empty:hidden">
            {address && <ChosenAddress address={address} note={noteOn(found)} />}
          </div>
          <AppButton
            label={address || save.busy ? 'حفظ العنوان' : 'حدد الموقع من الخريطة أولًا'}
            busy={save.busy}
            onPress={address ? checkAndSave : undefined}
          />
          <AppButton tone="ghost" label="إدخال العنوان يدويًا" onPress={save.busy ? undefined : onManualEntry} />
        </div>
      </div>
    </AppScaffold>
  )
}

const capital = { latitude: 15.3694, longitude: 44.191 }
const shortCodeHint = 'العنوان المختصر يجب أن يحتوي على 4 حروف و4 أرقام، مثل ABCD1234'
const codeOf = (typed: string) => typed.trim().toUpperCase()

/** A point without a name is still a place to which a driver finds. */
function addressOf(found: PointAddressState) {
  if (found.step === 'found') return found.address
  if (found.step !== 'unknown') return ''
  const { latitude, longitude } = found.point
  return `موقع محدد على الخريطة (${latitude.toFixed(7)}, ${longitude.toFixed(7)})`
}

function noteOn(found: PointAddressState) {
  if (found.step === 'unknown') {
    return 'حُدد مكانك على الخريطة، وتعذرت معرفة اسمه. يمكنك المتابعة ثم وصف العنوان بنفسك.'
  }
  if (found.step === 'found' && isApproximateAddress(found.details)) {
    return 'المكان على الخريطة دقيق، ووصف العنوان تقريبي. عدّل الوصف عند الحاجة.'
  }
}

function ChosenAddress({ address, note }: { address: string; note?: string }) {
  return (
    <>
      <p className="flex items-start gap-2 font-bold">
        <PlaceIcon aria-hidden className="size-6 shrink-0 text-primary" />
        <span className="line-clamp-2">{address}</span>
      </p>
      {note && <p className="mt-1 text-sm text-muted">{note}</p>}
    </>
  )
}
