import { create } from 'zustand'

export interface AppAlertCenterState {
  notificationCount: number
  chatUnreadCount: number
  urgentCount: number
  newOrderCount: number
  approvalCount: number
}

export const noAlerts: AppAlertCenterState = {
  notificationCount: 0,
  chatUnreadCount: 0,
  urgentCount: 0,
  newOrderCount: 0,
  approvalCount: 0,
}

/** What waits for the signed-in person. The frame only draws it; the alert centre, which loads later, counts. */
export const useFrameBadges = create(() => noAlerts)

/** What waits behind an entry of the menus, by the entry's id. */
export function appAlertCountForNavigationItem(itemId: string, alerts: AppAlertCenterState) {
  const id = itemId.toLowerCase()
  if (id.includes('notification')) return alerts.notificationCount
  if (id.includes('chat')) return alerts.chatUnreadCount
  if (id === 'merchant.orders') return alerts.newOrderCount
  return /verification|approval/.test(id) ? alerts.approvalCount : 0
}
