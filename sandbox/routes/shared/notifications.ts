import type { Hono } from 'hono'
import { readBody, reply } from '../../server/reply'
import { signedIn } from '../../server/sessions'
import { perWorld, type World } from '../../server/world'

interface PushDevice {
  publicId: string
  personId: string
  token: string
  platform: unknown
  deviceName: unknown
  appVersion: unknown
  isActive: boolean
}

export const pushDevices = perWorld(() => new Map<string, PushDevice>())

export function notificationRoutes(app: Hono, world: World) {
  app.post('/notifications/devices', async c => {
    const { person } = signedIn(world, c)
    const { token, platform, deviceName, appVersion } = await readBody(c, { token: 'رمز الجهاز مطلوب' })
    const publicId = pushDevices(world).get(token)?.publicId ?? `push-${pushDevices(world).size + 1}`
    const device = { publicId, personId: person.id, token, platform, deviceName, appVersion, isActive: true }
    pushDevices(world).set(token, device)
    return reply(c, device, 201)
  })

  app.delete('/notifications/devices/current', async c => {
    const { person } = signedIn(world, c)
    const { token } = await readBody(c, { token: 'رمز الجهاز مطلوب' })
    if (pushDevices(world).get(token)?.personId === person.id) pushDevices(world).delete(token)
    return reply(c, {})
  })
}
