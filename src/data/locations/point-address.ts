import { createStore } from 'zustand/vanilla'
import type { JsonMap } from '@/core/read/read'
import type { Coordinates } from '@/platform/position'
import { addressText, describePoint } from './reverse-geocoding'

export type PointAddressState =
  | { step: 'none' }
  | { step: 'looking'; point: Coordinates }
  | { step: 'found'; point: Coordinates; address: string; details: JsonMap }
  | { step: 'unknown'; point: Coordinates }

/**
 * The address of the point that a person is choosing on a map. Points chosen in quick succession are looked up once,
 * for the last of them, and an answer for an earlier point never stands beside a later one.
 */
export class PointAddress {
  readonly store = createStore<PointAddressState>(() => ({ step: 'none' }))
  private timer?: ReturnType<typeof setTimeout>

  constructor(
    private readonly lookUp = describePoint,
    private readonly delay = 550,
  ) {}

  choose(point: Coordinates) {
    this.start(point, this.delay)
  }

  /** For a point whose address is known already. */
  set(point: Coordinates, address: string, details: JsonMap = {}) {
    clearTimeout(this.timer)
    this.store.setState({ step: 'found', point, address, details }, true)
  }

  clear() {
    clearTimeout(this.timer)
    this.store.setState({ step: 'none' }, true)
  }

  /** The chosen point, once it is known what stands there, or that nobody can tell. */
  async settled() {
    const changes = () => new Promise<void>(done => this.store.subscribe(() => done()))
    while (this.store.getState().step === 'looking') await changes()
    return this.store.getState()
  }

  retry() {
    const now = this.store.getState()
    if (now.step === 'unknown') this.start(now.point, 0)
  }

  private start(point: Coordinates, delay: number) {
    clearTimeout(this.timer)
    const looking = { step: 'looking', point } as const
    this.store.setState(looking, true)
    this.timer = setTimeout(async () => {
      const details = await this.lookUp(point)
      if (this.store.getState() !== looking) return
      const address = addressText(details)
      this.store.setState(address ? { step: 'found', point, address, details } : { step: 'unknown', point }, true)
    }, delay)
  }
}
