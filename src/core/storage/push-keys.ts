/** What the page and the service worker keep about push in the key-value store. */
export const pushKeys = {
  /** The envelope of a tap that no page has opened yet. */
  pendingTap: 'brintova.pending_notification',
  token: 'brintova.notification.registered_token',
  user: 'brintova.notification.registered_user',
  prompted: 'brintova.notification.permission_prompted',
  /** The person who has stopped push on this device; it is not registered again until they ask. */
  stoppedBy: 'brintova.notification.stopped_by',
} as const
