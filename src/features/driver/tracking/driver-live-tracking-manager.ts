import { createStore } from 'zustand/vanilla'
import { ApiException, UserFacingError } from '@/core/http/api-exception'
import { type Moment, moment, since } from '@/core/time/since'
import { type DeliveryLiveTrackingModel, isUnderWay } from '@/data/logistics/live-tracking'
import type { LogisticsRepository } from '@/data/logistics/logistics-repository'
import type { ShipmentModel } from '@/data/logistics/shipment'
import { isTracked } from '@/data/logistics/shipment-rules'
import { type DevicePosition, distanceBetween, PositionFailure, type PositionService } from '@/platform/position'
import { trackingTexts as texts } from './tracking-texts'

export type DriverTrackingState = 'idle' | 'starting' | 'waitingPermission' | 'live' | 'stale' | 'error'

export interface DriverTracking {
  state: DriverTrackingState
  message: string
  activeShipment: ShipmentModel | null
  lastSnapshot: DeliveryLiveTrackingModel | null
}

type Stop = () => void

interface Collaborators {
  repository: Pick<LogisticsRepository, 'updateDriverLocation' | 'getDriverShipments'>
  positions: PositionService
  isDriver: () => boolean
  onResume: (listener: () => void) => Stop
  keepScreenAwake: () => Stop
}

/** One attempt at following one shipment. An answer that comes after its run was replaced is dropped. */
interface Run {
  shipmentId: string
  stops: Stop[]
  stopWatching?: Stop
  isLocating: boolean
  isSending: boolean
  isHalted: boolean
  lastSent?: { position: DevicePosition; at: Moment }
  startedAt: Moment
  failures: number
  failedAt?: Moment
}

const second = 1000
/** After so long without a position the customer's map no longer calls it live. */
const staleAfter = 90 * second
/** The next position is due this long after the last. Looked at this often, it leaves within a minute. */
const [dueAfter, lookEvery] = [45 * second, 5 * second]

/** After a failed send the next waits, the longer the more of them failed. */
const rests = ({ failures, failedAt }: Run) =>
  failedAt !== undefined && since(failedAt) < Math.min(Math.max(15 * failures, 20), 90) * second

/** Sends the driver's position for the one delivery that is under way, and for nothing else. */
export class DriverLiveTrackingManager {
  readonly store = createStore<DriverTracking>(() => ({
    state: 'idle',
    message: texts.noTask,
    activeShipment: null,
    lastSnapshot: null,
  }))
  private run: Run | null = null

  constructor(private readonly uses: Collaborators) {}

  /** Follows the first shipment of the list that is under way, or stops when there is none. */
  async syncActiveShipment(shipments: readonly ShipmentModel[]) {
    if (!this.uses.isDriver()) return this.stop(texts.driversOnly)
    const shipment = shipments.find(({ id, status }) => id !== 0 && isTracked(status))
    if (!shipment) return this.stop(texts.waitingForTask)

    const before = this.store.getState().activeShipment
    if (shipment.id !== before?.id) this.stop(texts.preparing(shipment.shipmentNumber), 'starting')
    this.store.setState({ activeShipment: shipment })
    if (this.run && shipment.status === before?.status) return
    if (this.run?.isHalted) return this.say('error', texts.halted)
    if (!this.run?.stopWatching) await this.start({ mayPrompt: false })
  }

  /** The driver's own press: it may ask for the permission, and forgets every refusal. */
  async enableTracking() {
    await this.start({ mayPrompt: true })
  }

  stop(message = texts.noTask, state: DriverTrackingState = 'idle') {
    this.release()
    this.run = null
    this.store.setState({ state, message, activeShipment: null, lastSnapshot: null })
  }

  private release() {
    this.run?.stopWatching?.()
    for (const stop of this.run?.stops.splice(0) ?? []) stop()
  }

  private say(state: DriverTrackingState, message: string) {
    this.store.setState({ state, message })
  }

  private async start({ mayPrompt }: { mayPrompt: boolean }) {
    const { activeShipment } = this.store.getState()
    if (!activeShipment) return
    if (!this.uses.isDriver()) return this.say('error', texts.notSignedIn)

    this.release()
    const run: Run = {
      shipmentId: String(activeShipment.id),
      stops: [],
      isLocating: false,
      isSending: false,
      isHalted: false,
      startedAt: moment(),
      failures: 0,
    }
    this.run = run
    const beat = () => void this.beat(run)
    const heartbeat = setInterval(beat, lookEvery)
    // A web app gets no positions while another app is in front, so every return sends one.
    const stopResuming = this.uses.onResume(() => void this.beat(run, { atOnce: true }))
    run.stops.push(() => clearInterval(heartbeat), stopResuming, this.uses.keepScreenAwake())

    this.say('starting', texts.locating)
    try {
      const obstacle = await this.obstacle(mayPrompt)
      if (this.run !== run) return
      if (obstacle) return this.say(...obstacle)
      await this.send(run, await this.uses.positions.current({ timeLimit: 12 * second }), { force: true })
      if (this.run !== run || run.isHalted) return
      this.watch(run)
      if (run.lastSent) this.say('live', texts.running)
    } catch (error) {
      this.fail(run, error)
    }
  }

  private async obstacle(mayPrompt: boolean): Promise<[DriverTrackingState, string] | null> {
    const { positions } = this.uses
    if (!(await positions.isServiceEnabled())) return ['error', texts.serviceOff]
    let permission = await positions.permission()
    if (permission === 'denied' && mayPrompt) permission = await positions.requestPermission()
    if (permission === 'denied') return ['waitingPermission', mayPrompt ? texts.notGranted : texts.askPermission]
    return permission === 'deniedForever' ? ['error', texts.deniedForever] : null
  }

  private watch(run: Run) {
    run.stopWatching?.()
    run.stopWatching = this.uses.positions.watch(
      { distanceFilter: 15 },
      position => void this.send(run, position),
      failure => this.fail(run, failure),
    )
  }

  private fail(run: Run, error: unknown) {
    if (this.run !== run) return
    if (!(error instanceof PositionFailure)) return this.say('error', UserFacingError.message(error))
    this.say(
      'error',
      { denied: texts.deniedForever, unavailable: texts.serviceOff, timeout: texts.noPosition }[error.kind],
    )
  }

  /** Reports a driver who stands still, and tries again for one who began indoors or has allowed the location since. */
  private async beat(run: Run, { atOnce = false } = {}) {
    const { state } = this.store.getState()
    const isDue = since(run.lastSent?.at ?? run.startedAt) >= dueAfter && !run.isLocating
    if (state === 'starting' || !(isDue || atOnce) || rests(run)) return
    if (!run.stopWatching) return this.start({ mayPrompt: false })

    const isSilent = !run.lastSent || since(run.lastSent.at) > staleAfter
    if (isSilent && state === 'live') this.say('stale', texts.locating)
    run.isLocating = true
    // While they watch, some devices give no position before the next movement.
    run.stopWatching()
    const position = await this.uses.positions.current({ timeLimit: 10 * second }).catch(() => null)
    run.isLocating = false
    if (this.run === run && !run.isHalted) this.watch(run)
    if (position) return this.send(run, position, { force: true })
    const isTold = this.run !== run || this.store.getState().state === 'error'
    if (isSilent && !isTold) this.say('stale', texts.notSent)
  }

  private async send(run: Run, position: DevicePosition, { force = false } = {}) {
    if (this.run !== run || run.isSending || run.isHalted || rests(run)) return
    if (!force && run.lastSent) {
      const hasMoved = distanceBetween(run.lastSent.position, position) >= 12
      if (since(run.lastSent.at) < (hasMoved ? 12 : 55) * second) return
    }
    run.isSending = true
    const at = moment()
    try {
      const lastSnapshot = await this.uses.repository.updateDriverLocation({
        shipmentId: run.shipmentId,
        latitude: position.latitude,
        longitude: position.longitude,
        accuracyMeters: position.accuracy,
        speedMps: position.speed,
        headingDegrees: position.heading,
      })
      if (this.run !== run) return
      Object.assign(run, { lastSent: { position, at }, failures: 0, failedAt: undefined })
      this.store.setState({ state: 'live', message: texts.sent(lastSnapshot.remainingDistanceText), lastSnapshot })
      if (!isUnderWay(lastSnapshot)) void this.checkTask(run)
    } catch (error) {
      if (this.run === run) this.afterFailedSend(run, error)
    } finally {
      run.isSending = false
    }
  }

  private afterFailedSend(run: Run, error: unknown) {
    const { statusCode = 0, message = '' } = error instanceof ApiException ? error : {}
    if (statusCode === 401 || statusCode === 403) {
      run.isHalted = true
      this.release()
      const lacksProfile = /موصل|driver_profile_required|driver profile/i.test(message)
      return this.say('error', statusCode === 401 ? texts.sessionEnded : lacksProfile ? texts.noProfile : texts.noRight)
    }
    run.failures += 1
    run.failedAt = moment()
    this.say('stale', texts.notSent)
    if (statusCode >= 400 && statusCode < 500) void this.checkTask(run)
  }

  /** Somebody else may have ended the delivery while the driver is on another page, where no list is loaded. */
  private async checkTask(run: Run) {
    const shipments = await this.uses.repository.getDriverShipments().catch(() => null)
    if (shipments && this.run === run) await this.syncActiveShipment(shipments)
  }
}
