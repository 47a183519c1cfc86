import { withLock } from '@/platform/cross-tab'
import { type SecureStorageService, secureStorageService } from './secure-storage-service'

/** How the server knows this device again. */
export class DeviceIdentity {
  readonly deviceName = 'Brintova ANDROID'
  readonly platform = 'ANDROID'

  constructor(
    readonly deviceFingerprint: string,
    /** Lets a trusted device sign in without a code. */
    readonly deviceToken: string | null,
  ) {}

  toJson({ includeDeviceToken = true } = {}) {
    const { deviceFingerprint, deviceName, platform, deviceToken } = this
    return { deviceFingerprint, deviceName, platform, ...(includeDeviceToken && deviceToken && { deviceToken }) }
  }
}

export class DeviceIdentityService {
  private identity: Promise<DeviceIdentity> | undefined

  constructor(private readonly secure: SecureStorageService) {}

  load(): Promise<DeviceIdentity> {
    // Two tabs that start together must not each make a fingerprint.
    this.identity ??= withLock('brintova.device', () => this.read()).catch(error => {
      this.identity = undefined
      throw error
    })
    return this.identity
  }

  getTrustedDevicePhone = () => this.secure.getTrustedDevicePhone()

  async saveTrustedDeviceToken(token: string, phone: string) {
    await this.secure.saveTrustedDeviceToken(token, { phone })
    const { deviceFingerprint } = await this.load()
    this.identity = Promise.resolve(new DeviceIdentity(deviceFingerprint, token))
  }

  private async read() {
    const [stored, deviceToken] = await Promise.all([
      this.secure.getDeviceFingerprint(),
      this.secure.getTrustedDeviceToken(),
    ])
    const fingerprint = stored || newFingerprint()
    if (!stored) await this.secure.saveDeviceFingerprint(fingerprint)
    return new DeviceIdentity(fingerprint, deviceToken)
  }
}

function newFingerprint() {
  const letters = 'abcdefghijklmnopqrstuvwxyz0123456789'
  return `brn_${Array.from(crypto.getRandomValues(new Uint32Array(40)), number => letters[number % 36]).join('')}`
}

export const deviceIdentityService = new DeviceIdentityService(secureStorageService)
