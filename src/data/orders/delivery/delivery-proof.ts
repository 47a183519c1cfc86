import { firstText, type JsonMap, toMap } from '@/core/read/read'

/** What the driver brought back from the door. */
export type DeliveryProof = ReturnType<typeof readProof>

function readProof(map: JsonMap) {
  const file = toMap(map.file)
  return {
    recipientName: firstText(map, 'recipientName'),
    deliveredAt: firstText(map, 'deliveredAt'),
    method: firstText(map, 'method'),
    signatureName: firstText(map, 'signatureName'),
    file: Object.keys(file).length
      ? {
          name: firstText(file, 'name'),
          mimeType: firstText(file, 'mimeType'),
          /** The file itself. */
          dataUrl: firstText(file, 'dataUrl'),
          /** An address that opens it for a short while. */
          accessUrl: firstText(file, 'accessUrl'),
        }
      : null,
  }
}

export const DeliveryProof = { fromMap: readProof }
