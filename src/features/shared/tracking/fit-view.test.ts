import { expect, test } from 'vitest'
import { fitView } from './fit-view'

const east = (degrees: number) => ({ latitude: 15, longitude: 44 + degrees })

test.each([
  ['no point', [], 800, 13],
  ['one point', [east(0)], 800, 16],
  ['three kilometres', [east(0), east(0.028)], 800, 15],
  ['three kilometres on a phone', [east(0), east(0.028)], 240, 13],
  ['another town', [east(0), east(2)], 800, 9],
])('%s', (_name, points, width, zoom) => expect(fitView(points, { width, height: 290 }).zoom).toBe(zoom))
