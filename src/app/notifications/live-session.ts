import { realtimeClient } from '@/core/realtime/realtime-client'
import { appLifecycle } from '@/platform/lifecycle'

/** What runs for as long as one person is signed in. Returns the way to end it. */
export function startLiveSession() {
  // A line that waits for its next attempt need not wait once the person, or the network, is back.
  const connect = () => void realtimeClient.connect()
  connect()
  const stops = [appLifecycle.onResume(connect), appLifecycle.onOnlineChange(online => online && connect())]
  return () => {
    for (const stop of stops) stop()
    realtimeClient.disconnect()
    realtimeClient.forgetConversations()
  }
}
