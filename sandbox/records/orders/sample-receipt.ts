import { files, type StoredFile } from '../../seed/files'
import type { World } from '../../server/world'
import type { Order } from './order'

// A slip with a green band and grey lines.
const picture = Uint8Array.from(
  Buffer.from(
    'iVBORw0KGgoAAAANSUhEUgAAAPAAAAFAAgMAAAD/hhnAAAAACVBMVEX6+vY1ij+qr7Tfa356AAAAaklEQVR42u3bwQkAIQxFwZztzya3yq1AkP1BVpi5v7NJwJqBEovFYrFYLBaLxWJxAQD/N54dYvHXGAA6pxOxOI8BINp+F8+NWGwmAeD8nCIWN8UAEF1MxOLhTgIALaIvOWKxWCw+HgNwiRcq/SP8nhfSPwAAAABJRU5ErkJggg==',
    'base64',
  ),
)

/** The picture of a transfer slip that the order's customer, store and the office may open. */
export function sampleReceipt(world: World, order: Order) {
  const file: StoredFile = {
    id: `receipt-${order.id}`,
    ownerId: order.personId,
    organizationId: String(order.organizationId),
    purpose: 'PAYMENT_PROOF',
    fileName: 'receipt.png',
    mimeType: 'image/png',
    bytes: picture,
    readers: [],
  }
  files(world).set(file.id, file)
  return file
}
