import { expect, test } from 'vitest'
import { leavesGap, nextWindow, type Standing, windowAround } from './row-window'

/** A thousand rows in lines of 100 pixels, on a screen of 800; `top` is where the drawn ones begin. */
function standing(from: number, to: number, top: number, perLine = 1, guess = 100): Standing {
  const heights = Array.from({ length: 1000 }, (_, row) => (row >= from && row < to ? 100 : guess) / perLine)
  const bottom = top + Math.ceil((to - from) / perLine) * 100
  return { drawn: { from, to }, top, bottom, heights, perLine, screenHeight: 800 }
}

test.each([
  ['a new list fills the screen and no more', standing(0, 1, 450), 0, [0, 4]],
  ['by the height of the drawn rows, not by the guess', standing(0, 1, 450, 1, 30), 0, [0, 4]],
  ['in whole lines', standing(0, 3, 450, 3), 0, [0, 12]],
  ['then it grows a step', standing(0, 4, 450), 200, [0, 6]],
  ['but not beyond what is kept', standing(0, 13, 450), 200, [0, 14]],
  ['scrolling down lets go of what is far above', standing(0, 22, -1350), 200, [3, 24]],
  ['scrolling up, of what is far below', standing(50, 80, -50), 200, [48, 69]],
  ['a jump down draws the screen only', standing(0, 14, -50_000), 200, [500, 508]],
  ['a jump up, in whole lines', standing(900, 930, 20_050, 3), 200, [297, 324]],
  ['a jump past the end keeps the last line', standing(0, 12, -200_000, 3), 200, [999, 1000]],
  ['a list far below the screen keeps its first line', standing(0, 3, 5000, 3), 200, [0, 3]],
])('%s', (_name, now, step, [from, to]) => expect(nextWindow(now, step)).toEqual({ from, to }))

test.each([
  [standing(0, 3, 450), true],
  [standing(0, 4, 450), false],
  [standing(10, 30, 20), true],
  [standing(997, 1000, -20), false],
])('a gap is an empty place in sight where rows belong (%#)', (now, has) => expect(leavesGap(now)).toBe(has))

test.each([
  ['rows came above', 'xyzabcdefg', 1, { from: 5, to: 8 }],
  ['rows went, a drawn one too', 'defg', 1, { from: 0, to: 2 }],
  ['cards side by side keep whole lines', 'xxabcdefg', 3, { from: 3, to: 9 }],
  ['the order was turned round', 'gfedcba', 1, undefined],
  ['they were scattered', 'cxxxxdxxxxe', 1, undefined],
  ['none is left', 'abfg', 1, undefined],
])('the window follows its rows: %s', (_name, keys, perLine, window) =>
  expect(windowAround([...'cde'], [...keys], perLine)).toEqual(window),
)
