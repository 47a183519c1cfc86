import { realtimeClient } from '@/core/realtime/realtime-client'
import { authController } from '@/data/auth/auth-controller'
import { appLifecycle } from '@/platform/lifecycle'
import { reloadOnEvents } from '@/shell/page/live-reload'
import { anyEvent } from '@/shell/page/reloading'
import '@/shell/rights/lost-rights'
import { AppAlertCenterController } from './alert-center'
import { AppNotificationCoordinator } from './notification-coordinator'
import { whileSignedIn } from './while-signed-in'

/** What runs for as long as one person is signed in: the live channel, the counts, push, a driver's position. Returns the way to end it. */
export function startLiveSession(userId: string) {
  // A line that waits for its next attempt need not wait once the person is back.
  const connect = () => void realtimeClient.connect()
  connect()
  const alerts = new AppAlertCenterController(authController.state)
  const push = new AppNotificationCoordinator(userId)
  const stops = [
    appLifecycle.onResume(connect),
    authController.store.subscribe(auth => auth.user?.id === userId && alerts.follow(auth)),
    whileSignedIn(
      auth => auth.canOpenDriverConsole,
      async () => {
        const { followDeliveries } = await import('@/features/driver/tracking/driver-tracking')
        return () => followDeliveries(reload => reloadOnEvents(anyEvent, reload))
      },
    ),
  ]
  return () => {
    for (const stop of stops) stop()
    alerts.dispose()
    push.dispose()
    realtimeClient.disconnect()
    realtimeClient.forgetConversations()
  }
}
