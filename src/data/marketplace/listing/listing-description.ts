import { toText } from '@/core/read/read'
import { embeddedImage, imageBlockMark } from '../listing-images'

export const imageBlock = new RegExp(`(\\[\\[)?${imageBlockMark}[\\s\\S]*?(\\]\\]+|$)`, 'g')
const storedFile = /[[{]?["\\]*(https?:\/\/[^\s/"]+)?(\/api\/v1)?\/files\/uploaded-files\/[^\s"\\\]}]*["\\]*[\]}]?/g
const edges = /^[\s[\]{}"\\:؛;،,\-–—]+|[\s[\]{}"\\:؛;،,\-–—]+$/g

/** What a merchant wrote about a listing, without the pictures and file addresses that tools have put into the text. */
export const cleanDescription = (description: unknown) =>
  toText(description)
    .replace(imageBlock, ' ')
    .replace(embeddedImage, ' ')
    .replace(storedFile, ' ')
    .replace(/\s+/g, ' ')
    .replace(edges, '')
