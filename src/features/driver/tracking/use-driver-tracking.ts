import { useStore } from 'zustand'
import { authController } from '@/data/auth/auth-controller'
import { logisticsRepository } from '@/data/logistics/logistics-repository'
import { appLifecycle } from '@/platform/lifecycle'
import { positionService } from '@/platform/position'
import { keepScreenAwake } from '@/platform/wake-lock'
import { DriverLiveTrackingManager } from './driver-live-tracking-manager'

/** It outlives the page: a driver who opens a chat is still followed. */
export const driverLiveTrackingManager = new DriverLiveTrackingManager({
  repository: logisticsRepository,
  positions: positionService,
  isDriver: () => authController.state.status === 'authenticated' && authController.state.isDriver,
  onResume: appLifecycle.onResume,
  keepScreenAwake,
})
authController.onPersonChange(() => driverLiveTrackingManager.stop())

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
  const needsHelp = tracking.state === 'waitingPermission' || tracking.state === 'error'
  return {
    ...tracking,
    tone: tones[tracking.state],
    enable: needsHelp ? () => void driverLiveTrackingManager.enableTracking() : undefined,
  }
}
