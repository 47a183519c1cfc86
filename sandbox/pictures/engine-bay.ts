/*
 * Composes engine-bay items as SVG strings while the module loads, for scene.ts to look up by key.
 * The spark plug and the belt's path are kept apart because they are used several times, at other
 * angles or stroke widths. Rows of fins, grooves and threads come from an index multiplied by a
 * step, so a change to a step or a count also moves the end of the row.
 */
import { around, box, brass, circle, dark, ellipse, line, metal, placed, shape, steel, times, tint } from './shapes'

/**
 * The seven thread lines start at y 121 to 157 on the left and rise by 3 to the right, which keeps
 * them on the metal box from 116 to 160. In 'spark-plugs' the copies stand 52 apart and lean
 * outwards by 14 on either side.
 */
const plug = [
  box(95, 10, 10, 16, 3, steel),
  shape('M91 26 H109 L112 78 H88 Z', '#fdfdfb'),
  times(4, index => line(`M89 ${34 + index * 9} H111`, '#cfd6d0', 3)),
  box(89, 62, 22, 6, 1, tint),
  shape('M78 78 H122 L126 86 V100 L122 108 H78 L74 100 V86 Z', steel),
  line('M90 79 V107 M110 79 V107', '#6f7983', 1.5),
  box(84, 108, 32, 8, 2, brass),
  box(88, 116, 24, 44, 2, metal),
  times(7, index => line(`M88 ${121 + index * 6} L112 ${118 + index * 6}`, '#6f7983', 2)),
  box(97, 160, 6, 9, 1, '#fdfdfb'),
  line('M91 160 V176 H101', '#7d8790', 4.5),
].join('')

/**
 * Closed path that the belt strokes at widths 24, 15, 11 and 5. Painted from wide to narrow, they
 * leave visible bands of 4.5, 2 and 3 units on each side of the middle line; in another order the
 * widest would cover the others.
 */
const loop = 'M62 52 C100 8 176 34 162 88 C152 124 108 108 112 144 C116 184 40 186 36 136 C33 100 44 72 62 52 Z'

/**
 * The radiator's fins run from y 46 to 158, and its dark tanks are drawn afterwards to hide their
 * ends above 50 and below 154. The last fin begins at 28 + 23 * 6.1 = 168.3 and ends at 170.7,
 * still inside the core that ends at 174. The compressor's four rings move 4 to the left each time
 * and alternate dark and grey by index % 2, which reads as grooves; the steel face must follow
 * them. Its three small bolts are placed by hand, as turning one about the centre would trace a
 * circle and not the ellipse of the face.
 */
export const engineBay = {
  'spark-plugs': placed(plug, -52, 8, -14) + placed(plug, 0, -2) + placed(plug, 52, 8, 14),

  belt: [
    line(loop, '#1d2125', 24),
    line(loop, '#4a5057', 15),
    line(loop, '#23272b', 11),
    line(loop, '#5d646c', 5),
    line('M74 45 C96 24 130 28 146 46', tint, 4, 'stroke-dasharray="22 8 6 8"'),
  ].join(''),

  'water-pump': [
    shape('M52 34 Q100 8 142 30 L176 62 Q186 104 166 140 L128 172 Q88 186 52 160 L26 124 Q16 78 52 34 Z', '#7c8690'),
    shape('M54 40 Q100 16 138 36 L168 66 Q178 104 160 136 L124 164 Q88 178 56 154 L32 120 Q24 80 54 40 Z', metal),
    ...[
      [52, 46],
      [144, 42],
      [166, 122],
      [96, 168],
      [34, 112],
    ].map(([x = 0, y = 0]) => circle(x, y, 11, steel) + circle(x, y, 5, '#3b4249')),
    circle(102, 102, 52, '#59626b'),
    circle(100, 100, 50, steel),
    circle(100, 100, 42, 'none', 'stroke="#6f7983" stroke-width="3"'),
    around(4, circle(100, 76, 6, '#3b4249')),
    circle(100, 100, 14, dark),
    circle(98, 98, 7, metal),
  ].join(''),

  'engine-mount': [
    shape('M18 156 H182 L172 178 H28 Z', steel),
    ellipse(42, 167, 8, 4, '#3b4249'),
    ellipse(158, 167, 8, 4, '#3b4249'),
    shape('M46 156 Q44 104 70 92 H130 Q156 104 154 156 Z', dark),
    line('M58 150 Q58 116 76 104', '#80878f', 4),
    box(58, 78, 84, 20, 7, metal),
    shape('M84 80 L92 34 Q124 14 152 30 L166 54 L142 62 L118 56 L116 80 Z', metal),
    circle(144, 44, 12, steel),
    circle(144, 44, 6, '#3b4249'),
    box(93, 60, 14, 20, 2, brass),
  ].join(''),

  radiator: [
    box(26, 46, 148, 112, 2, '#aab4bd'),
    times(24, index => box(28 + index * 6.1, 46, 2.4, 112, 0, '#e3e8ec')),
    times(12, index => line(`M28 ${52 + index * 9.4} H172`, '#7b858f', 1.6)),
    box(16, 26, 168, 24, 8, dark),
    box(16, 154, 168, 24, 8, dark),
    line('M26 31 H150', '#8b929a', 3),
    box(128, 12, 26, 16, 4, tint),
    ellipse(141, 12, 16, 5, steel),
    line('M30 38 H8', '#2b2f34', 15),
    line('M170 166 H192', '#2b2f34', 15),
    times(4, index => circle(40 + index * 40, 166, 2.5, '#767d85')),
  ].join(''),

  fan: [
    box(16, 16, 168, 168, 22, dark),
    circle(100, 100, 78, '#e4eae5'),
    circle(100, 100, 78, 'none', 'stroke="#16181b" stroke-width="5"'),
    around(
      7,
      shape('M94 84 Q64 62 72 28 Q92 20 108 28 Q98 54 108 84 Z', '#3d434a') + line('M76 32 Q74 58 96 80', '#767d85', 2),
    ),
    line('M100 100 L24 24 M100 100 L176 24 M100 100 V184', '#23272b', 6, 'opacity=".35"'),
    circle(100, 100, 27, tint),
    circle(100, 100, 18, dark),
    circle(95, 94, 6, '#fff', 'opacity=".35"'),
    ...[
      [30, 30],
      [170, 30],
      [30, 170],
      [170, 170],
    ].map(([x = 0, y = 0]) => circle(x, y, 6, steel)),
  ].join(''),

  compressor: [
    shape('M78 44 H158 Q178 46 180 66 V138 Q178 158 158 160 H78 Z', metal),
    line('M104 46 V158 M132 46 V158', '#7d8790', 4),
    times(5, index => line(`M140 ${62 + index * 18} H170`, '#9aa4ad', 4)),
    box(112, 26, 22, 22, 4, steel),
    box(142, 30, 18, 18, 4, steel),
    circle(123, 26, 7, tint),
    circle(151, 30, 6, '#3b4249'),
    box(88, 156, 22, 18, 5, metal),
    box(138, 156, 22, 18, 5, metal),
    ellipse(76, 102, 50, 66, '#23272b'),
    times(4, index =>
      ellipse(72 - index * 4, 102, 48, 64, 'none', `stroke="${index % 2 ? '#666d75' : '#15181b'}" stroke-width="3"`),
    ),
    ellipse(60, 102, 44, 60, steel),
    ellipse(58, 102, 33, 46, dark),
    ellipse(56, 102, 24, 34, metal),
    ellipse(55, 102, 8, 11, '#3b4249'),
    ellipse(56, 80, 3.5, 5, '#59626b'),
    ellipse(42, 114, 3.5, 5, '#59626b'),
    ellipse(70, 114, 3.5, 5, '#59626b'),
  ].join(''),
}
