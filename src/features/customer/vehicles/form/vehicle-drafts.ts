import { create } from 'zustand'
import { authController } from '@/data/auth/auth-controller'
import { personalDraft } from '@/data/auth/personal-draft'
import type { VehicleForm } from './vehicle-form'

type Drafts = Readonly<Record<string, VehicleForm | undefined>>

const kept = personalDraft<Drafts>('brintova.vehicle-drafts')

/** Forms that were begun and not saved, by car. */
const useDrafts = create<Drafts>(kept.read)
useDrafts.subscribe(kept.keep)
authController.onPersonChange(() => useDrafts.setState({}, true))

export const useVehicleDraft = (id: string) => useDrafts(drafts => drafts[id])
export const keepVehicleDraft = (id: string, form: VehicleForm | undefined) => useDrafts.setState({ [id]: form })
