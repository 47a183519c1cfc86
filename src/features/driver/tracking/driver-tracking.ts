import { hashKey, QueryObserver } from '@tanstack/react-query'
import { authController } from '@/data/auth/auth-controller'
import { shipmentsQuery } from '@/data/logistics/logistics-queries'
import { logisticsRepository } from '@/data/logistics/logistics-repository'
import { every } from '@/data/query/every'
import { aboutAMinute, queryClient } from '@/data/query/query-client'
import { keyValueStore } from '@/platform/key-value-store'
import { appLifecycle } from '@/platform/lifecycle'
import { PositionFailure, type PositionService, positionService } from '@/platform/position'
import { keepScreenAwake } from '@/platform/wake-lock'
import { reloadQuery } from '@/shell/page/reloading'
import { showSnack } from '@/ui/feedback/snack'
import { DriverLiveTrackingManager, type DriverTrackingState } from './driver-live-tracking-manager'

const allowedKey = 'brintova.position.allowed'

/** WebKit says after each page load that it has yet to ask, also where the driver has allowed it: he would have to press again. */
const positions: PositionService = {
  ...positionService,
  async permission() {
    const now = await positionService.permission()
    return now === 'denied' && (await keyValueStore.get(allowedKey)) ? 'granted' : now
  },
  async current(options) {
    try {
      const position = await positionService.current(options)
      void keyValueStore.set(allowedKey, true).catch(() => {})
      return position
    } catch (error) {
      if (error instanceof PositionFailure && error.kind === 'denied')
        void keyValueStore.remove(allowedKey).catch(() => {})
      throw error
    }
  },
}

export const driverLiveTrackingManager = new DriverLiveTrackingManager({
  repository: logisticsRepository,
  positions,
  isDriver: () => authController.state.status === 'authenticated' && authController.state.isDriver,
  onResume: appLifecycle.onResume,
  keepScreenAwake,
})

authController.onPersonChange(() => driverLiveTrackingManager.stop())

/** The driver has to do something, or nobody sees them on the map. */
export const needsHelp = (state: DriverTrackingState) => state === 'waitingPermission' || state === 'error'

/**
 * Follows the driver's deliveries on whatever page they are: phones close the app while the maps app is in front, and it
 * may come back anywhere. Every list that comes from the server decides anew whose position is sent. `onNews` is the live
 * channel, which the session has at hand. Returns the way to end it.
 */
export function followDeliveries(onNews: (reload: () => void) => () => void) {
  // Also after a first load that failed: where no page shows it, nobody would press "again".
  const list = new QueryObserver(queryClient, { ...shipmentsQuery('driver'), refetchInterval: every(aboutAMinute) })
  const reload = () => void reloadQuery(queryClient, hashKey(list.options.queryKey))
  const decide = ({ data, error, isFetching } = list.getCurrentResult()) => {
    if (data && !error && !isFetching) void driverLiveTrackingManager.syncActiveShipment(data)
  }
  const stops = [list.subscribe(decide), onNews(reload), tellOfTrouble()]
  decide()
  return () => {
    for (const stop of stops) stop()
  }
}

/** The deliveries page shows how the tracking stands. On any other the driver hears once what keeps it from running. */
function tellOfTrouble() {
  let told = ''
  const enable = () => {
    told = ''
    void driverLiveTrackingManager.enableTracking()
  }
  return driverLiveTrackingManager.store.subscribe(({ state, message }) => {
    if (state === 'live') told = ''
    if (!needsHelp(state) || message === told || location.pathname === '/driver/deliveries') return
    told = message
    showSnack(message, { tone: 'danger', action: { label: 'تفعيل الموقع', onPress: enable } })
  })
}
