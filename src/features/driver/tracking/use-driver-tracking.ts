/*
 * Joins the tracking manager's store to what the driver's screens need: a tone for each state, and
 * `enable` only where `needsHelp` says so.
 */
import { useStore } from 'zustand'
import { driverLiveTrackingManager, needsHelp } from './driver-tracking'

const tones = {
  idle: 'info',
  starting: 'info',
  waitingPermission: 'warning',
  live: 'success',
  stale: 'warning',
  error: 'danger',
} as const

export function useDriverTracking() {
  const tracking = useStore(driverLiveTrackingManager.store)
  return {
    ...tracking,
    tone: tones[tracking.state],
    enable: needsHelp(tracking.state) ? () => void driverLiveTrackingManager.enableTracking() : undefined,
  }
}
