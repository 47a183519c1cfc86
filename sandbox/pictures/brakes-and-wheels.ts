/*
 * Draws brakes, tyre, wheel and suspension as SVG strings, with bolts, holes, spokes and tread
 * made by repeating one piece around a centre. Depth comes from stacking: a dark shape goes down
 * first and a lighter or narrower one on top leaves its edge visible. The strings are finished
 * when the module loads, and scene.ts merges them into its table by key.
 */
import { around, box, brass, circle, dark, ellipse, line, metal, placed, shape, steel, times, tint } from './shapes'

/**
 * The nine specks follow a sine arc: y is about 91.7 at the first, 82 at the fifth and 91.5 at the
 * last, while x goes from 52 to 148. The pad is drawn once and used twice in 'brake-pads', 62
 * units apart.
 */
const pad = [
  shape('M14 96 L22 74 Q100 28 178 74 L186 96 L172 104 L164 132 Q100 92 36 132 L28 104 Z', steel),
  shape('M34 92 Q100 46 166 92 L158 120 Q100 82 42 120 Z', '#4b4f55'),
  shape('M40 92 Q100 51 160 92 L157 101 Q100 60 43 101 Z', '#6d727a'),
  line('M100 66 V98', '#2c3035', 6),
  times(9, index => circle(52 + index * 12, 96 - Math.sin((index + 1) / 3.2) * 14, 1.3, '#a9865a')),
].join('')

/**
 * Draws the topmost bolt and lets around repeat it, so distance is measured from the point
 * 100,100. With a distance of 26 the first bolt sits at y = 74.
 */
const bolts = (count: number, distance: number, size: number, fill: string) =>
  around(count, circle(100, 100 - distance, size, fill))

/**
 * The three disc holes lie 69, 56.6 and 45.9 from the centre; with their radius of 3.6 the
 * innermost just clears the ring of 42. The tyre's face is centred on x = 94, so around gets 94 as
 * well, or the tread would run off the rim. In 'control-arm' the same path is stroked 27 and then
 * 20 wide, which leaves an edge of 3.5 on both sides. The = 0 defaults there only satisfy the type
 * checker, as both pairs are complete. The box on 'tie-rod' turns about its own centre, 77,120, to
 * lie along the rod.
 */
export const brakesAndWheels = {
  'brake-pads':
    placed(pad, 0, -30) + placed(pad, 0, 32) + line('M30 100 q-14 18 -2 36', '#d8a33c', 4) + circle(28, 138, 4, '#333'),

  'brake-disc': [
    circle(104, 104, 84, '#6f7983'),
    circle(100, 100, 84, metal),
    circle(100, 100, 78, 'none', 'stroke="#fff" stroke-opacity=".55" stroke-width="2"'),
    around(12, circle(100, 31, 3.6, '#5b646d') + circle(108, 44, 3.6, '#5b646d') + circle(116, 57, 3.6, '#5b646d')),
    circle(100, 100, 42, '#7c8690'),
    circle(100, 100, 38, steel),
    bolts(5, 26, 5, '#3b4249'),
    circle(100, 100, 14, '#3b4249'),
    circle(100, 100, 11, '#e9efe9'),
  ].join(''),

  tyre: [
    ellipse(116, 100, 72, 88, '#17191c'),
    times(9, index => line(`M${96 + index * 2} ${14 + index} L${126 + index * 5} ${18 + index * 7}`, '#3a3e43', 3)),
    circle(94, 100, 86, '#24272b'),
    around(40, box(91, 13, 5, 10, 1, '#3d4147'), 94),
    circle(94, 100, 74, dark),
    circle(94, 100, 66, 'none', 'stroke="#61676e" stroke-width="1.5"'),
    circle(94, 100, 54, 'none', 'stroke="#4a4f55" stroke-width="5" stroke-dasharray="34 12 8 12"'),
    circle(94, 100, 44, '#16181a'),
    ellipse(99, 100, 37, 40, '#eef2ee'),
    shape('M94 60 A40 40 0 0 0 94 140 A36 40 0 0 1 94 60', '#3b3f44'),
  ].join(''),

  wheel: [
    circle(100, 100, 86, '#5f6870'),
    circle(100, 100, 82, metal),
    circle(100, 100, 70, '#2e3338'),
    around(
      6,
      shape('M92 90 L84 31 Q100 25 116 31 L108 90 Z', metal) + shape('M98 86 L95 36 H105 L102 86 Z', '#7d8790'),
    ),
    circle(100, 100, 29, steel),
    bolts(6, 20, 3.8, '#33393f'),
    circle(100, 100, 11, tint),
    circle(97, 97, 4, '#fff', 'opacity=".5"'),
  ].join(''),

  shock: placed(
    [
      box(95, 4, 10, 40, 3, steel),
      box(78, 22, 44, 10, 4, dark),
      box(88, 32, 24, 46, 2, steel),
      box(82, 72, 36, 92, 7, tint),
      box(88, 76, 7, 84, 3, '#fff', 'opacity=".35"'),
      times(6, index => line(`M70 ${48 + index * 15} Q100 ${62 + index * 15} 130 ${42 + index * 15}`, '#2b2f34', 8)),
      times(6, index => line(`M72 ${46 + index * 15} Q100 ${59 + index * 15} 128 ${41 + index * 15}`, '#80878f', 2.5)),
      ellipse(100, 136, 36, 8, dark),
      circle(100, 178, 15, dark),
      circle(100, 178, 7, steel),
    ].join(''),
    0,
    0,
    18,
  ),

  'control-arm': [
    line('M38 46 Q92 74 160 112 Q104 124 54 158', '#23272b', 27),
    line('M38 46 Q92 74 160 112 Q104 124 54 158', '#59616a', 20),
    line('M44 46 Q96 72 156 107', '#98a1aa', 4),
    ...[
      [38, 46],
      [54, 158],
    ].map(([x = 0, y = 0]) => circle(x, y, 21, dark) + circle(x, y, 14, '#14171a') + circle(x, y, 8, steel)),
    ellipse(162, 112, 20, 18, steel),
    shape('M148 104 Q162 78 176 104 Z', '#2a2e33'),
    box(157, 60, 10, 32, 3, steel),
    box(153, 70, 18, 9, 2, brass),
  ].join(''),

  'tie-rod': [
    line('M28 164 L126 78', '#3b4249', 17),
    line('M27 161 L124 76', '#a7b0b9', 6),
    times(9, index => line(`M${26 + index * 6} ${156 - index * 5.3} l11 12`, '#5f6870', 2.5)),
    box(62, 108, 30, 24, 4, tint, 'transform="rotate(-41 77 120)"'),
    circle(138, 68, 24, dark),
    circle(138, 68, 15, steel),
    shape('M118 52 Q142 22 162 56 Z', '#23272b'),
    box(134, 8, 13, 30, 3, steel, 'transform="rotate(14 140 20)"'),
    line('M138 15 l12 3 M137 21 l12 3', '#5f6870', 2),
  ].join(''),
}
