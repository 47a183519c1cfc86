// Fills that every drawing may use; `scene` defines them, and "tint" is the colour of the part's brand.
export const tint = 'url(#tint)'
export const metal = 'url(#metal)'
export const steel = 'url(#steel)'
export const dark = 'url(#dark)'
export const glass = 'url(#glass)'
export const brass = 'url(#brass)'

export const circle = (x: number, y: number, r: number, fill: string, more = '') =>
  `<circle cx="${x}" cy="${y}" r="${r}" fill="${fill}" ${more}/>`

export const ellipse = (x: number, y: number, rx: number, ry: number, fill: string, more = '') =>
  `<ellipse cx="${x}" cy="${y}" rx="${rx}" ry="${ry}" fill="${fill}" ${more}/>`

export const box = (x: number, y: number, width: number, height: number, round: number, fill: string, more = '') =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${round}" fill="${fill}" ${more}/>`

export const shape = (d: string, fill: string, more = '') => `<path d="${d}" fill="${fill}" ${more}/>`

export const line = (d: string, colour: string, width: number, more = '') =>
  `<path d="${d}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round" ${more}/>`

/** A group that is moved, turned (degrees, about its own middle) and scaled. */
export const placed = (content: string, x: number, y: number, turn = 0, scale = 1) =>
  `<g transform="translate(${x} ${y}) rotate(${turn} 100 100) scale(${scale})">${content}</g>`

export const times = (count: number, draw: (index: number) => string) =>
  Array.from({ length: count }, (_, index) => draw(index)).join('')

/** Copies on a circle about a point, the middle of the picture unless another is named. */
export const around = (count: number, content: string, x = 100, y = 100) =>
  times(count, index => `<g transform="rotate(${Math.round((3600 / count) * index) / 10} ${x} ${y})">${content}</g>`)
