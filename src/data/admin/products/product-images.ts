import { camelKeys, first, firstMap, isMap, type JsonMap, toMaps, toText, toTrimmed } from '@/core/read/read'
import { embeddedImages, imageBlockMark, inOrder } from '@/data/marketplace/listing-images'

const linkKeys = [
  ...['mediaUrl', 'url', 'imageUrl', 'mainImageUrl', 'primaryImageUrl', 'productImageUrl', 'thumbnailUrl'],
  ...['photoUrl', 'fileUrl', 'viewUrl', 'publicUrl', 'coverImageUrl', 'listingImageUrl'],
]
const link = /(?:https?:\/\/|(?:\/api\/v1)?\/files\/|\/uploads\/)[^\s"'<>\\\]]+/gi

/** The office is shown a picture wherever one can be found, also behind a link in a text, which the market ignores. */
export const productImageUrl = (product: JsonMap) => productImageCandidates(product).next().value ?? ''

function* productImageCandidates(product: JsonMap): Generator<string, undefined> {
  const catalog = firstMap(product, 'product', 'catalogProduct')
  yield* fromLists(catalog)
  yield* offered(first(catalog, ...linkKeys))
  yield* offered(first(product, ...linkKeys))
  yield* fromLists(product)
  for (const key of ['description', 'notes', 'metadata'])
    for (const record of [product, catalog]) yield* inText(record[key])
}

function* fromLists(record: JsonMap) {
  for (const key of ['media', 'productMedia', 'images', 'imageUrls']) {
    const value = first(record, key)
    const list = isMap(value) ? value.data : value
    if (!Array.isArray(list)) continue
    const rows = inOrder(toMaps(list).map(camelKeys))
    for (const source of rows.length ? rows.map(row => first(row, ...linkKeys)) : list) yield* offered(source)
  }
}

function offered(source: unknown) {
  const text = toTrimmed(source).replace(/^(?=uploads\/|files\/|api\/v1\/)/, '/')
  if (text.includes(imageBlockMark)) return inText(text)
  return /^(https?:\/\/|data:image\/|\/)/.test(text) ? [text] : []
}

function inText(value: unknown) {
  const text = value && typeof value === 'object' ? JSON.stringify(value) : toText(value)
  return [...embeddedImages(text), ...(text.match(link) ?? [])]
}
