import { realtimeClient } from '@/core/realtime/realtime-client'
import { authController } from '@/data/auth/auth-controller'
import { appLifecycle } from '@/platform/lifecycle'
import { AppAlertCenterController } from './alert-center'
import { AppNotificationCoordinator } from './notification-coordinator'

/** What runs for as long as one person is signed in: the live channel, the counts, push. Returns the way to end it. */
export function startLiveSession(userId: string) {
  // A line that waits for its next attempt need not wait once the person, or the network, is back.
  const connect = () => void realtimeClient.connect()
  connect()
  const alerts = new AppAlertCenterController(authController.state)
  const push = new AppNotificationCoordinator(userId)
  const stops = [
    appLifecycle.onResume(connect),
    appLifecycle.onOnlineChange(online => online && connect()),
    authController.store.subscribe(auth => auth.user?.id === userId && alerts.follow(auth)),
  ]
  return () => {
    for (const stop of stops) stop()
    alerts.dispose()
    push.dispose()
    realtimeClient.disconnect()
    realtimeClient.forgetConversations()
  }
}
