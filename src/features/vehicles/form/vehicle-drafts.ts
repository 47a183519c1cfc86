import { create } from 'zustand'
import { isMap, toMap } from '@/core/read/read'
import { authController } from '@/data/auth/auth-controller'
import type { VehicleForm } from './vehicle-form'

type Drafts = Readonly<Record<string, VehicleForm | undefined>>

const place = 'brintova.vehicle-drafts'
const person = () => authController.state.user?.id ?? ''

/**
 * Forms that were begun and not saved, by car. They outlive a look at another page, and the phone's habit of closing
 * the app while its owner photographs the car's papers; not the sign-out.
 */
const useDrafts = create<Drafts>(() => {
  try {
    const kept = toMap(JSON.parse(sessionStorage.getItem(place) ?? ''))
    return kept.person === person() && isMap(kept.drafts) ? (kept.drafts as Drafts) : {}
  } catch {
    return {}
  }
})

useDrafts.subscribe(drafts => {
  try {
    sessionStorage.setItem(place, JSON.stringify({ person: person(), drafts }))
  } catch {
    // A browser that keeps nothing still has them in memory.
  }
})
authController.onPersonChange(() => useDrafts.setState({}, true))

export const useVehicleDraft = (id: string) => useDrafts(drafts => drafts[id])
export const keepVehicleDraft = (id: string, form: VehicleForm | undefined) => useDrafts.setState({ [id]: form })
