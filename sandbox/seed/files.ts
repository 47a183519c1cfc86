import { nextId, perWorld, type World } from '../server/world'

export interface StoredFile {
  id: string
  ownerId: string
  organizationId: string
  purpose: string
  fileName: string
  mimeType: string
  bytes: Uint8Array<ArrayBuffer>
  /** Anybody may fetch it, signed in or not. */
  isPublic?: boolean
  /** People who were handed the file: the other side of a chat, say. */
  readers: string[]
}

export const files = perWorld(() => new Map<string, StoredFile>())

export function storeFile(world: World, file: Omit<StoredFile, 'id' | 'readers'>) {
  const stored = { ...file, id: `F${nextId(world)}`, readers: [] }
  files(world).set(stored.id, stored)
  return stored
}

export const fileUrl = (id: string) => `/api/v1/files/uploaded-files/${id}/view`
