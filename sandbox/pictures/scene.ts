/*
 * Turns a part's key, a view and a tint index into a complete SVG document. The drawings are
 * ready-made strings; a view adds its background and places the part, and the gradients are
 * written into the same document so that fills such as url(#ground) resolve. Only the tint
 * gradient changes with the index.
 */
import { bodyAndLights } from './body-and-lights'
import { brakesAndWheels } from './brakes-and-wheels'
import { electrics } from './electrics'
import { engineBay } from './engine-bay'
import { filtersAndFluids } from './filters-and-fluids'
import { box, ellipse, line, placed, shape, tint } from './shapes'

/**
 * With equal keys the later spread would win without an error, so a key must be used in just one
 * of the five sets.
 */
const drawings: Record<string, string> = {
  ...brakesAndWheels,
  ...filtersAndFluids,
  ...engineBay,
  ...electrics,
  ...bodyAndLights,
}

// Light, middle and deep tone of the brands' colours.
const tints = [
  ['#5fb56a', '#358a3f', '#1f5f29'],
  ['#5b8fe0', '#2f62b5', '#1c3f7c'],
  ['#ee6a5b', '#cc3b30', '#8c211a'],
  ['#f5b54a', '#e08c1a', '#a35d08'],
] as const

const gradient = (id: string, along: string, ...colours: string[]) => {
  // Spreads the stops evenly from 0 to 1: three colours give 0, 0.5 and 1. At least two are
  // needed, since one would divide 0 by 0.
  const stops = colours.map(
    (colour, index) => `<stop offset="${index / (colours.length - 1)}" stop-color="${colour}"/>`,
  )
  return `<linearGradient id="${id}" ${along}>${stops.join('')}</linearGradient>`
}
const across = 'x1="0" x2="1" y1="0" y2="0"'
const slanting = 'x1="0" x2="1" y1="0" y2="1"'

/** The drawing of a part, as a photograph would show it: whole, from close by, beside its carton, or as an icon. */
export function drawPicture(name: string, view: string, tintNumber: number) {
  const part = drawings[name]
  const colours = tints[tintNumber]
  const compose = views[view]
  // Nothing is drawn unless all three lookups succeed; a tintNumber of 4, for one, is past the end
  // of tints and gives null.
  if (!part || !colours || !compose) return null
  const defs = [
    gradient('tint', slanting, ...colours),
    gradient('metal', slanting, '#f4f6f8', '#c3cad1', '#8b959f'),
    gradient('steel', across, '#8d97a1', '#eef1f4', '#a2abb4', '#6f7983'),
    gradient('dark', slanting, '#5a6068', '#33383e', '#1d2125'),
    gradient('glass', slanting, '#ffffff', '#d6e6f2', '#9db8cc'),
    gradient('brass', slanting, '#f8e2a6', '#d5a94b', '#94691d'),
    gradient('ground', 'x1="0" x2="0" y1="0" y2="1"', '#ffffff', '#e9eeea'),
  ]
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 200 200"><defs>${defs.join('')}</defs>${compose(part)}</svg>`
}

const ground = box(0, 0, 200, 200, 0, 'url(#ground)')
const shadow = (x: number, y: number, width: number) => ellipse(x, y, width, 7, '#2a3a2c', 'opacity=".13"')

/**
 * These arrow functions read carton only when called, which is why it can be declared below them;
 * calling drawPicture before the module has finished loading would throw.
 */
const views: Record<string, (part: string) => string> = {
  icon: part => part,
  front: part => ground + shadow(100, 182, 70) + placed(part, 8, 6, 0, 0.92),
  // At 1.6 the 200-unit drawing spans 320 units, more than the viewBox shows, so its outer areas
  // are cropped.
  close: part => ground + box(0, 0, 200, 200, 0, tint, 'opacity=".1"') + placed(part, -62, -48, 0, 1.6),
  box: part => ground + shadow(100, 182, 84) + carton + placed(part, 62, 64, 0, 0.62),
}

/** What the brand packs its parts in. */
const carton = [
  shape('M18 40 L42 20 L140 20 L118 40 Z', '#d9d8ce'),
  shape('M118 40 L140 20 L140 152 L118 178 Z', '#c9c8bf'),
  box(18, 40, 100, 138, 1, '#f2f1ea'),
  shape('M18 40 H118 V78 H18 Z M18 164 H118 V178 H18 Z', tint),
  shape('M118 40 L140 20 V56 L118 78 Z M118 164 L140 139 V152 L118 178 Z', tint, 'opacity=".7"'),
  line('M30 55 H74 M30 66 H52', '#fff', 5, 'opacity=".92"'),
  line('M30 92 H60 M30 102 H50', '#a9aea2', 4),
].join('')
