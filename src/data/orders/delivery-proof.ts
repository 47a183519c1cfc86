import { type JsonMap, toMap } from '@/core/read/read'
import { text } from './fields'

/** What the driver brought back from the door. */
export type DeliveryProof = ReturnType<typeof readProof>

function readProof(map: JsonMap) {
  const file = toMap(map.file)
  return {
    recipientName: text(map, 'recipientName'),
    deliveredAt: text(map, 'deliveredAt'),
    method: text(map, 'method'),
    signatureName: text(map, 'signatureName'),
    file: Object.keys(file).length
      ? {
          name: text(file, 'name'),
          mimeType: text(file, 'mimeType', 'mime_type'),
          /** The file itself. */
          dataUrl: text(file, 'dataUrl', 'data_url'),
          /** An address that opens it for a short while. */
          accessUrl: text(file, 'accessUrl'),
        }
      : null,
  }
}

export const DeliveryProof = { fromMap: readProof }
