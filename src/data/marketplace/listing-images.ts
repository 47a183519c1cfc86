import { camelKeys, first, isMap, type JsonMap, toMaps, toText, toTruth, toWhole } from '@/core/read/read'

/** Some merchants' tools write pictures into the text of a listing, in a block that begins with this word. */
export const imageBlockMark = 'DUDEZEZU_RAVAVEZ_UVEZER_UDED64'

/** Every picture of a listing, wherever its map keeps them, the first one to show first. */
export const listingImages = (listing: JsonMap) => [...new Set(imagesIn(camelKeys(listing)))]

/** The picture for a card. Looks no further than it must: texts with pictures in them are long. */
export const listingImage = (listing: JsonMap) => imagesIn(camelKeys(listing)).next().value ?? ''

function* imagesIn(listing: JsonMap): Generator<string, undefined> {
  const product = camelKeys(listing.product)
  yield* fromLists(product.media, product.productMedia)
  yield* offered(first(product, 'primaryImageUrl', 'imageUrl', 'thumbnailUrl', 'mediaUrl'))
  yield* fromLists(product.images, product.imageUrls)
  const own = ['mediaUrl', 'productImageUrl', 'primaryImageUrl', 'imageUrl', 'thumbnailUrl']
  yield* offered(first(listing, ...own, 'mainImageUrl', 'coverImageUrl', 'listingImageUrl'))
  yield* fromLists(listing.media, listing.productMedia, listing.images, listing.imageUrls)
  for (const { description, notes, metadata } of [listing, product])
    for (const text of [description, notes, metadata]) yield* embeddedImages(text)
}

function* fromLists(...lists: unknown[]) {
  for (const list of lists) {
    if (!Array.isArray(list)) continue
    const rows = toMaps(list)
    if (!rows.length) for (const source of list) yield* offered(source)
    for (const row of inOrder(rows.map(camelKeys)))
      yield* offered(first(row, 'mediaUrl', 'url', 'imageUrl', 'fileUrl', 'viewUrl'))
  }
}

/** As the merchant sorted them. Where nobody did, the newest is first, and without dates the last one counts as that. */
export function inOrder(rows: JsonMap[]) {
  const known = rows.map(row => ({
    row,
    place: toWhole(row.sortOrder) ?? 0,
    date: toText(row.createdAt),
    primary: toTruth(row.isPrimary) === true,
  }))
  type Known = (typeof known)[number]
  const unsorted = known.every(({ place }) => place === known[0]?.place)
  const dated = known.some(({ date }) => date)
  const newerFirst = (a: Known, b: Known) => (a.date === b.date ? 0 : a.date > b.date ? -1 : 1)
  known.sort(
    (a, b) => (unsorted && newerFirst(a, b)) || +b.primary - +a.primary || a.place - b.place || newerFirst(a, b),
  )
  if (unsorted && !dated) known.reverse().sort((a, b) => +b.primary - +a.primary)
  return known.map(({ row }) => row)
}

function* offered(source: unknown) {
  const text = toText(source).trim()
  if (text.includes(imageBlockMark)) yield* embeddedImages(text)
  else if (/^(https?:\/\/|data:image\/|\/)/.test(text)) yield text
}

/** The pictures that were written into a text, or into any other value, as data. */
export function embeddedImages(value: unknown): string[] {
  const text = isMap(value) || Array.isArray(value) ? JSON.stringify(value) : toText(value)
  if (!text.includes('data:image')) return []
  // Inside JSON, slashes and line ends may be escaped, once or twice.
  const plain = text.replace(/\\+(?:[rn]|(\/))/g, '$1')
  return Array.from(plain.matchAll(embeddedImage), ([image]) => image.replace(/\s+/g, ''))
}

export const embeddedImage = /data:image\/[\w.+-]+;base64,[A-Za-z0-9+/=\r\n]+/g
