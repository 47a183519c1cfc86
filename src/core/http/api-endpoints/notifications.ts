/*
 * Gives the paths for notifications and for the devices registered to receive them.
 */
import { type Id, path } from '@/core/routes/path'

export const notificationDevices = '/notifications/devices'
export const notificationDevicesAll = '/notifications/devices/all'
export const notificationDevicesCurrent = '/notifications/devices/current'
export const notificationDevice = (deviceId: Id) => path`/notifications/devices/${deviceId}`
export const myNotifications = '/notifications/my'
export const notificationsReadAll = '/notifications/read-all'
export const notificationsTest = '/notifications/test'
export const notificationsUnreadCount = '/notifications/unread-count'
/**
 * Fixed words such as my, read-all and unread-count occupy this same position, so a notification
 * id must not equal one of them.
 */
export const notification = (notificationId: Id) => path`/notifications/${notificationId}`
export const notificationRead = (notificationId: Id) => path`/notifications/${notificationId}/read`
