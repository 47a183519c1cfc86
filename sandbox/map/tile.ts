import { type City, type Point, places } from '../seed/places'
import type { World } from '../server/world'
import { abroad, border, type Line, roadsBetween, seas, socotra, yemen } from './geography'
import { townPlan } from './town-plan'

type Spot = [x: number, y: number]

const size = 256
const colours = { sea: '#cfe0ea', abroad: '#ecebe6', land: '#f5f3ec', town: '#e8e5dc', road: '#f2cf8f', ink: '#3c4640' }
const mainTowns = ['صنعاء', 'عدن', 'تعز', 'الحديدة', 'المكلا']

/** One square of the map as a drawing: coast, roads, towns, and inside the towns streets and quarters. */
export function drawTile(world: World, zoom: number, column: number, row: number) {
  const scale = size * 2 ** zoom
  const spot = ({ longitude, latitude }: Point): Spot => {
    const sine = Math.sin((latitude * Math.PI) / 180)
    const x = ((longitude + 180) / 360) * scale - column * size
    const y = (0.5 - Math.log((1 + sine) / (1 - sine)) / (4 * Math.PI)) * scale - row * size
    return [x, y]
  }
  const spots = (line: Line) => line.map(([longitude, latitude]) => spot({ longitude, latitude }))
  const shape = (coast: Line) => {
    const inside = clip(spots(coast))
    return inside.length ? `M${pathOf(inside)}Z` : ''
  }
  const label = (place: Point & { name: string }, height: number, look = '') => {
    const [x, y] = spot(place)
    return isNear([x, y], 160)
      ? `<text x="${round(x)}" y="${round(y)}" font-size="${height}" ${look}>${place.name}</text>`
      : ''
  }
  const { cities } = places(world)
  const { districts, areas } = townPlan(world)
  const named = ({ nameAr: name, latitude, longitude }: Point & { nameAr: string }) => ({ name, latitude, longitude })
  const isShown = ({ id, nameAr, stateId }: City) =>
    zoom >= 9 || mainTowns.includes(nameAr) || (zoom >= 7 && cities.find(one => one.stateId === stateId)?.id === id)

  const reachOf = ({ id }: City) => 3 + districts.filter(district => district.cityId === id).length / 2
  const streets = () =>
    cities.map(city => drawStreets(spot(city), (scale / 40_075) * 1.03, reachOf(city), zoom)).join('')
  const country = shape(yemen) + shape(socotra)

  const parts = [
    `<path d="${abroad.map(shape).join('')}" fill="${colours.abroad}"/><path d="${country}" fill="${colours.land}"/>`,
    `<path d="M${pathOf(spots(border))}" fill="none" stroke="#a9a497" stroke-dasharray="6 4"/>`,
    zoom >= 11 ? `<clipPath id="land"><path d="${country}"/></clipPath><g clip-path="url(#land)">${streets()}</g>` : '',
    ...(zoom >= 6 ? roadsBetween(cities).map(([from, to]) => drawRoad(spot(from), spot(to), zoom)) : []),
    ...(zoom < 9 ? seas.map(sea => label(sea, 13, 'style="fill:#5f8ba3;font-style:italic"')) : []),
    ...(zoom < 13 ? cities.filter(isShown).map(city => dot(spot(city)) + label(named(city), 14, 'dy="-8"')) : []),
    ...(zoom >= 13 ? districts.map(district => label(named(district), 15)) : []),
    ...(zoom >= 15 ? areas.map(quarter => label(named(quarter), 13, 'font-weight="400"')) : []),
  ]
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${size}" height="${size}" viewBox="0 0 ${size} ${size}"><style>text{font-family:Tajawal,system-ui,'Noto Sans Arabic',sans-serif;font-weight:700;text-anchor:middle;fill:${colours.ink};stroke:#fff;stroke-width:3px;paint-order:stroke}</style><rect width="${size}" height="${size}" fill="${colours.sea}"/>${parts.join('')}</svg>`
}

const round = (value: number) => Math.round(value * 10) / 10
const pathOf = (spots: Spot[]) => spots.map(([x, y]) => `${round(x)} ${round(y)}`).join('L')
const isNear = ([x, y]: Spot, margin: number) => x > -margin && x < size + margin && y > -margin && y < size + margin

const dot = ([x, y]: Spot) =>
  isNear([x, y], 9) ? `<circle cx="${round(x)}" cy="${round(y)}" r="3.5" fill="#fff" stroke="${colours.ink}"/>` : ''

function drawRoad([fromX, fromY]: Spot, [toX, toY]: Spot, zoom: number) {
  const overlaps = (one: number, other: number, margin: number) =>
    Math.max(one, other) > -margin && Math.min(one, other) < size + margin
  const bend = Math.hypot(toX - fromX, toY - fromY) * 0.05
  if (!overlaps(fromX, toX, bend + 9) || !overlaps(fromY, toY, bend + 9)) return ''
  const middle = `${round((fromX + toX) / 2 + bend)} ${round((fromY + toY) / 2 - bend)}`
  const way = `M${round(fromX)} ${round(fromY)}Q${middle} ${round(toX)} ${round(toY)}`
  return `<path d="${way}" fill="none" stroke="${colours.road}" stroke-width="${Math.max(1.5, zoom - 6)}"/>`
}

/** Streets cross every 200 metres, main streets every kilometre. */
function drawStreets([x, y]: Spot, kilometre: number, kilometres: number, zoom: number) {
  const reach = kilometres * kilometre
  if (!isNear([x, y], reach)) return ''
  const lines = (step: number, width: number) => {
    const ways: string[] = []
    for (let away = -reach; away <= reach; away += step) {
      const half = round(Math.sqrt(Math.max(0, reach ** 2 - away ** 2)))
      if (Math.abs(x + away - size / 2) < size) ways.push(`M${round(x + away)} ${round(y - half)}v${2 * half}`)
      if (Math.abs(y + away - size / 2) < size) ways.push(`M${round(x - half)} ${round(y + away)}h${2 * half}`)
    }
    return `<path d="${ways.join('')}" stroke="#fff" stroke-width="${width}"/>`
  }
  return [
    `<circle cx="${round(x)}" cy="${round(y)}" r="${round(reach)}" fill="${colours.town}"/>`,
    zoom >= 13 ? lines(kilometre / 5, Math.max(1, (zoom - 12) * 2)) : '',
    lines(kilometre, Math.max(1.5, (zoom - 10) * 2)),
  ].join('')
}

/** What lies in the square and a little around it, so that a coast far outside costs nothing. */
function clip(corners: Spot[]) {
  const low = -20
  const high = size + 20
  let kept = corners
  for (const axis of [0, 1] as const) {
    for (const [limit, side] of [
      [low, 1],
      [high, -1],
    ] as const) {
      const inside = (spot: Spot) => (spot[axis] - limit) * side >= 0
      kept = kept.flatMap((spot, index, all) => {
        const before = all.at(index - 1) as Spot
        if (inside(before) === inside(spot)) return inside(spot) ? [spot] : []
        const share = (limit - before[axis]) / (spot[axis] - before[axis])
        const edge: Spot = [before[0] + share * (spot[0] - before[0]), before[1] + share * (spot[1] - before[1])]
        return inside(spot) ? [edge, spot] : [edge]
      })
    }
  }
  return kept
}
