import type { World } from '../../server/world'
import { files, type StoredFile } from '../files'

type Paper = Pick<StoredFile, 'id' | 'ownerId' | 'purpose'> & { organizationId: number; title: string; lines: string[] }

/** A seeded file that looks like a photographed document: a register, an identity card, a receipt. */
export function seedPaper(world: World, { title, lines, organizationId, ...own }: Paper) {
  const text = (y: number, size: number, words: string) =>
    `<text x="300" y="${y}" font-size="${size}" text-anchor="middle" direction="rtl">${words}</text>`
  const picture = `<svg xmlns="http://www.w3.org/2000/svg" width="600" height="400" font-family="sans-serif" fill="#2b2b33">
    <rect width="600" height="400" fill="#faf6ea"/><rect x="16" y="16" width="568" height="368" fill="none" stroke="#b9ad8a"/>
    ${text(90, 34, title)}${lines.map((line, index) => text(165 + index * 46, 22, line)).join('')}
    <circle cx="100" cy="310" r="44" fill="none" stroke="#343499" stroke-width="4" opacity=".5"/></svg>`
  const file: StoredFile = {
    ...own,
    organizationId: String(organizationId),
    fileName: `${title}.svg`,
    mimeType: 'image/svg+xml',
    bytes: new TextEncoder().encode(picture),
    readers: [],
  }
  files(world).set(file.id, file)
  return file
}
