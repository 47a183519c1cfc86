import { useState } from 'react'
import { useStore } from 'zustand'
import { toNumber } from '@/core/read/read'
import { tr } from '@/core/texts/texts'
import { pickMapLocation } from '@/shell/map/pick-map-location'
import { PlaceChooser } from '@/shell/places/place-chooser'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppTextField, type AppTextFieldProps } from '@/ui/fields/app-text-field'
import type { RegistrationErrors } from '../registration-checks'
import type { RegistrationTexts } from '../registration-draft'
import type { RegistrationFlow } from '../registration-flow'
import { MapField } from './map-field'

interface BusinessFieldsProps {
  flow: RegistrationFlow
  errors: RegistrationErrors
  field: (name: keyof RegistrationTexts) => AppTextFieldProps
}

/** What a store or a workshop tells beside its owner's own details. */
export function BusinessFields({ flow, errors, field }: BusinessFieldsProps) {
  const { accountType, place, texts } = useStore(flow.store)
  const [opening, setOpening] = useState(false)

  const pickPosition = async () => {
    if (opening) return
    setOpening(true)
    const picked = await pickMapLocation({
      latitude: toNumber(texts.latitude),
      longitude: toNumber(texts.longitude),
      address: texts.address.trim(),
      area: 'public',
    })
    setOpening(false)
    if (picked) flow.takePosition(picked)
  }

  return (
    <>
      <PlaceChooser
        value={place}
        onChange={place => flow.choosePlace(place)}
        required={['state', 'city', 'district']}
        errors={errors}
      />
      <MapField texts={texts} error={errors.address} busy={opening} onPress={pickPosition} />
      <AppTextField {...field('branchName')} label={tr('auth.branch_name')} maxLength={80} />
      <AppTextField
        {...field('businessName')}
        label={tr(accountType === 'workshop' ? 'auth.workshop_name' : 'auth.store_name')}
        maxLength={120}
      />
      <AppTextField
        {...field('description')}
        label={tr('auth.business_description')}
        hint={tr('auth.business_description_hint')}
        lines={3}
        maxLength={500}
      />
      <AppNotice>{tr('auth.provider_review_notice')}</AppNotice>
    </>
  )
}
