/*
 * Builds SVG markup for lamps, bumper, mirror, mats and wipers, drawn for the 200 by 200 viewBox
 * that scene.ts sets and picked there by key. The pieces are joined into strings once, while the
 * module loads. Later pieces paint over earlier ones, so the order within a list is also its
 * depth. The helpers and shared drawings must stand above bodyAndLights, which uses them at load
 * time.
 */
import { box, circle, dark, glass, line, metal, placed, shape, steel, times, tint } from './shapes'

/**
 * With r = 24 the circles have radii 29, 24, 17.28 and 8.16. They go from large to small, since a
 * large one drawn later would hide the rest. The highlight starts 12 left of and 4.8 above the
 * centre and ends 4.8 right of and 14.4 above it; its stroke stays 3 wide whatever r is.
 */
const lamp = (x: number, y: number, r: number) =>
  circle(x, y, r + 5, '#20252a') +
  circle(x, y, r, metal) +
  circle(x, y, r * 0.72, glass) +
  circle(x, y, r * 0.34, '#fff7d1') +
  shape(
    `M${x - r * 0.5} ${y - r * 0.2} q${r * 0.3} ${-r * 0.5} ${r * 0.7} ${-r * 0.4}`,
    'none',
    'stroke="#fff" stroke-width="3"',
  )

/**
 * The lower six bars are 48 wide against the 40 of the dark box behind them, so they stick out by
 * 4 on either side.
 */
const ledBulb = [
  box(88, 14, 24, 46, 4, metal),
  box(93, 20, 14, 32, 2, '#f9d648'),
  times(6, index => box(95, 22 + index * 5, 10, 3, 1, '#fffbe0')),
  shape('M70 60 H130 L124 78 H76 Z', steel),
  box(76, 76, 48, 14, 3, tint),
  box(80, 90, 40, 54, 4, dark),
  times(6, index => box(76, 95 + index * 8, 48, 4, 2, '#747b83')),
  line('M100 144 Q98 170 120 178', '#23272b', 7),
  box(112, 170, 28, 18, 4, '#33383e'),
].join('')

const blade = [
  line('M10 118 Q100 84 190 118', '#16181b', 9),
  line('M14 113 Q100 80 186 113', '#5a6068', 3.5),
  line('M12 126 Q100 92 188 126', '#8b929a', 2.5),
  box(78, 82, 44, 22, 7, dark),
  box(86, 88, 28, 9, 4, tint),
].join('')

const mat = [
  shape('M30 20 Q32 12 42 12 H158 Q168 12 170 20 L184 176 Q184 188 172 188 H28 Q16 188 16 176 Z', '#1d2125'),
  shape('M40 24 H160 L172 176 H28 Z', '#363b41'),
  times(8, row =>
    times(6, column => {
      // Grows from 18 in row 0 to 24.3 in row 7, so that the studs follow the slanting sides of
      // the mat.
      const spread = 18 + row * 0.9
      // Adding 3 on the left and taking 6 off the width keeps the six columns centred on x = 100:
      // row 0 runs from 49 to 151, row 7 from 30.1 to 169.9.
      return box(100 + (column - 3) * spread + 3, 36 + row * 17, spread - 6, 10, 3, '#565d65')
    }),
  ),
  box(82, 162, 36, 9, 3, tint),
].join('')

/**
 * Lists made with map are spread into the outer array, because join('') would turn a nested array
 * into text with commas between its items. Where a drawing is placed twice, as with the mats, the
 * second copy lies in front.
 */
export const bodyAndLights = {
  headlight: [
    shape('M10 116 Q24 60 96 46 L180 34 Q196 36 192 56 Q186 112 150 138 Q92 166 34 152 Q6 146 10 116 Z', '#20252a'),
    shape('M20 114 Q34 70 98 56 L176 45 Q184 46 181 58 Q174 104 144 128 Q92 152 38 142 Q18 138 20 114 Z', '#5d6973'),
    shape(
      'M20 114 Q34 70 98 56 L176 45 Q184 46 181 58 Q174 104 144 128 Q92 152 38 142 Q18 138 20 114 Z',
      glass,
      'opacity=".55"',
    ),
    lamp(70, 104, 24),
    lamp(124, 90, 20),
    shape('M152 60 L176 54 Q174 82 158 100 L150 84 Z', '#f2a33a'),
    line('M32 130 Q92 146 140 118', '#fff', 5),
    shape('M30 100 Q44 76 100 64 L150 56 L146 62 Q70 74 38 108 Z', '#fff', 'opacity=".55"'),
  ].join(''),

  'tail-light': [
    shape('M60 10 H128 Q150 12 150 36 L140 168 Q138 188 118 190 H74 Q56 190 54 172 L46 30 Q46 12 60 10 Z', '#23272b'),
    shape('M62 18 H126 Q141 20 141 36 L136 84 H54 L51 34 Q52 19 62 18 Z', '#d9332a'),
    shape('M54 88 H136 L134 120 H56 Z', '#f0a02f'),
    shape('M56 124 H134 L132 148 H58 Z', '#eef3f6'),
    shape('M58 152 H132 L131 168 Q129 181 117 182 H75 Q63 181 62 170 Z', '#b81f18'),
    times(3, row => times(5, column => circle(66 + column * 15, 34 + row * 17, 4.6, '#ff9a8c'))),
    line('M62 104 H128 M64 136 H126', '#fff', 2, 'opacity=".5"'),
    shape('M60 26 Q60 22 66 22 L76 178 H70 Q66 176 65 168 Z', '#fff', 'opacity=".35"'),
  ].join(''),

  bulb: placed(ledBulb, -42, 4, -10) + placed(ledBulb, 42, 4, 10),

  bumper: [
    shape('M6 84 Q16 44 54 42 H146 Q184 44 194 84 L188 128 Q176 154 140 156 H60 Q24 154 12 128 Z', '#3d434a'),
    shape('M10 82 Q20 48 56 46 H144 Q180 48 190 82 L184 104 Q150 92 100 92 Q50 92 16 104 Z', metal),
    shape('M52 62 H148 L140 84 Q100 80 60 84 Z', '#1d2125'),
    times(3, index => line(`M${56 + index * 2} ${66 + index * 6} H${144 - index * 2}`, '#6a727a', 2)),
    shape('M56 112 H144 L134 144 H66 Z', '#16181b'),
    times(4, index => line(`M${60 + index * 3} ${119 + index * 7} H${140 - index * 3}`, '#4f565e', 2.5)),
    ...[30, 170].map(x => circle(x, 118, 14, '#16181b') + circle(x, 118, 9, glass) + circle(x, 118, 4, '#fff7d1')),
    line('M20 78 Q30 54 58 52 H120', '#fff', 3, 'opacity=".8"'),
    box(84, 98, 32, 9, 2, '#f7f8f6'),
  ].join(''),

  mirror: [
    shape('M140 96 L186 118 Q192 160 172 176 L146 150 Z', dark),
    shape('M18 62 Q24 26 74 24 H128 Q164 28 162 74 Q160 132 130 144 Q74 156 40 138 Q12 122 18 62 Z', tint),
    shape('M28 66 Q34 38 76 36 H124 Q152 38 150 74 Q148 120 126 131 Q76 142 46 127 Q24 114 28 66 Z', '#20252a'),
    shape('M36 70 Q40 46 78 44 H120 Q143 46 141 76 Q139 112 121 122 Q78 132 51 119 Q33 108 36 70 Z', glass),
    shape('M36 92 Q70 76 90 90 T141 84 Q139 112 121 122 Q78 132 51 119 Q36 110 36 92 Z', '#86a98b', 'opacity=".75"'),
    line('M52 60 L84 50 M50 74 L102 56', '#fff', 4, 'opacity=".9"'),
    line('M30 46 Q40 31 72 30 H112', '#f2a33a', 5),
  ].join(''),

  'floor-mats': placed(mat, 62, 8, 8, 0.66) + placed(mat, 6, 36, -6, 0.74),

  wipers: placed(blade, 2, -44, -24) + placed(blade, 18, 34, -24, 0.84),
}
