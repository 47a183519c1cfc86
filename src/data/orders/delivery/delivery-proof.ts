import { givenText, type JsonMap, toMap } from '@/core/read/read'

/** What the driver brought back from the door. */
export type DeliveryProof = ReturnType<typeof readProof>

function readProof(map: JsonMap) {
  const file = toMap(map.file)
  return {
    recipientName: givenText(map, 'recipientName'),
    deliveredAt: givenText(map, 'deliveredAt'),
    method: givenText(map, 'method'),
    signatureName: givenText(map, 'signatureName'),
    file: Object.keys(file).length
      ? {
          name: givenText(file, 'name'),
          mimeType: givenText(file, 'mimeType'),
          /** The file itself. */
          dataUrl: givenText(file, 'dataUrl'),
          /** An address that opens it for a short while. */
          accessUrl: givenText(file, 'accessUrl'),
        }
      : null,
  }
}

export const DeliveryProof = { fromMap: readProof }
