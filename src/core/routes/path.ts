export type Id = string | number

/** A path in which every identifier is exactly one segment: path`/orders/${id}/invoice`. */
export function path(fixed: TemplateStringsArray, ...ids: Id[]) {
  return fixed.reduce((start, rest, index) => start + segment(ids[index - 1] ?? '') + rest)
}

function segment(id: Id) {
  // Both mean a way up in an address, also when they are percent-encoded: the request would go to another resource.
  if (id === '.' || id === '..') throw new Error(`Not an identifier: ${id}`)
  return encodeURIComponent(id)
}
