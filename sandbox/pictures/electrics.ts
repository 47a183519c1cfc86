/*
 * Draws batteries, cables, motors and sensors as SVG strings for the picture table in scene.ts.
 * Tilted items are first composed upright from many pieces and then turned as one, so their inner
 * coordinates stay straight and easy to edit. Round ones repeat a slot or winding about their own
 * centre. As elsewhere in SVG, what comes later in a list covers what came before.
 */
import { around, box, brass, circle, dark, ellipse, line, metal, placed, shape, steel, times, tint } from './shapes'

/**
 * Drawn from its own origin rather than in picture coordinates, so the caller has to wrap it in a
 * transform. SVG applies the scale first, then the turn, then the move: for the first clamp the
 * point 48,0 becomes 55.2,0 and lands near 88.4,11.5.
 */
const clamp = (colour: string) =>
  [
    shape('M0 0 L34 -8 L48 0 L40 8 L4 12 Z', colour),
    shape('M0 20 L34 30 L48 20 L40 13 L4 10 Z', colour),
    line('M46 2 L62 7 M46 18 L62 13', '#c98f3a', 6),
    circle(30, 10, 5, '#d9dfe3'),
  ].join('')

/**
 * The alternator is centred on 100,104, and both calls to around must name that point to stay in
 * line with its circles. Its windings reach from radius 40 in to 28, but the dark circle of 34
 * drawn next hides their inner half. In the starter, teeth from radius 20 to 11 stand over a disc
 * of 17 and under one of 12, so 3 units stick out. The cable loops have no fill, or the larger
 * ones would hide what lies inside them. The sensor's cable and plug stay outside the turned group
 * and keep picture coordinates; the cable comes first so that the body can cover it.
 */
export const electrics = {
  battery: [
    shape('M22 62 L42 44 H178 L164 62 Z', '#4a5057'),
    shape('M164 62 L178 44 V158 L164 178 Z', '#16181b'),
    box(22, 62, 142, 116, 6, dark),
    box(22, 62, 142, 20, 5, '#565d65'),
    box(44, 38, 24, 16, 4, '#7a828a'),
    ellipse(56, 38, 12, 4.5, metal),
    box(42, 50, 28, 8, 3, '#d23c31'),
    box(132, 38, 24, 16, 4, '#7a828a'),
    ellipse(144, 38, 12, 4.5, metal),
    box(130, 50, 28, 8, 3, '#2f62b5'),
    line('M74 52 Q100 22 126 52', '#1d2125', 6),
    line('M34 72 h12 M40 66 v12 M140 72 h12', '#fff', 3.5),
    box(32, 92, 122, 74, 5, tint),
    shape('M100 98 L76 132 H92 L84 160 L114 122 H97 L106 98 Z', '#fff3c9'),
    line('M42 104 h22 M42 114 h14 M122 148 h22 M130 158 h14', '#fff', 4, 'opacity=".75"'),
  ].join(''),

  'jumper-cables': [
    ...[0, 1, 2].map(turn =>
      ellipse(96, 104, 74 - turn * 9, 58 - turn * 8, 'none', 'stroke="#c93a2f" stroke-width="7"'),
    ),
    ...[0, 1, 2].map(turn =>
      ellipse(106, 112, 70 - turn * 9, 54 - turn * 8, 'none', 'stroke="#2a2e33" stroke-width="7"'),
    ),
    ellipse(94, 100, 74, 57, 'none', 'stroke="#f0897f" stroke-width="1.6"'),
    box(84, 148, 26, 24, 5, tint),
    `<g transform="translate(38 34) rotate(-24) scale(1.15)">${clamp('#d23c31')}</g>`,
    `<g transform="translate(110 30) rotate(8) scale(1.15)">${clamp('#33383e')}</g>`,
  ].join(''),

  alternator: [
    shape('M70 14 H130 L126 44 H74 Z', metal),
    circle(100, 22, 8, '#3b4249'),
    shape('M30 150 L16 178 L44 186 L62 168 Z', metal),
    circle(32, 174, 7, '#3b4249'),
    circle(104, 106, 76, '#5f6870'),
    circle(100, 104, 76, metal),
    around(18, box(96, 36, 8, 24, 4, '#40474e'), 100, 104),
    circle(100, 104, 43, '#b06a34'),
    around(24, line('M100 64 V76', '#7d4519', 3), 100, 104),
    circle(100, 104, 34, '#23272b'),
    ...[30, 26, 22].map(r => circle(100, 104, r, 'none', 'stroke="#7d8790" stroke-width="2"')),
    circle(100, 104, 16, steel),
    circle(100, 104, 7, '#3b4249'),
    box(150, 60, 26, 18, 4, tint),
  ].join(''),

  starter: placed(
    [
      box(46, 78, 106, 64, 10, dark),
      box(46, 84, 106, 10, 4, '#80878f'),
      box(60, 78, 12, 64, 0, steel),
      box(128, 78, 12, 64, 0, steel),
      box(72, 40, 76, 36, 8, steel),
      box(142, 46, 18, 24, 4, brass),
      box(158, 53, 12, 8, 2, '#b98b35'),
      shape('M46 70 L20 82 Q10 110 20 138 L46 150 Z', metal),
      circle(34, 110, 17, '#40474e'),
      around(12, box(31, 90, 6, 9, 1, '#c9d0d6'), 34, 110),
      circle(34, 110, 12, steel),
      box(152, 92, 16, 36, 6, metal),
      box(84, 104, 34, 18, 3, tint),
    ].join(''),
    2,
    -4,
    -12,
  ),

  coil: placed(
    [
      box(66, 14, 62, 40, 8, dark),
      box(122, 22, 32, 24, 5, '#3d434a'),
      line('M130 28 v12 M138 28 v12 M146 28 v12', '#d5a94b', 3),
      box(38, 26, 32, 18, 8, '#454b52'),
      circle(50, 35, 6, brass),
      box(74, 20, 40, 7, 3, tint),
      shape('M78 54 H116 L112 96 H82 Z', '#454b52'),
      box(84, 94, 26, 74, 6, dark),
      times(5, index => line(`M85 ${106 + index * 13} H109`, '#71787f', 3)),
      box(80, 160, 34, 24, 8, '#23272b'),
      line('M90 100 V156', '#8b929a', 3, 'opacity=".6"'),
    ].join(''),
    0,
    0,
    24,
  ),

  sensor: [
    line('M112 86 C150 60 182 84 164 118 C150 146 112 130 128 168', '#2a2e33', 8),
    line('M113 84 C150 58 184 82 166 116', '#71787f', 2),
    box(108, 162, 42, 26, 6, tint),
    line('M118 170 v10 M129 170 v10 M140 170 v10', '#fff', 3, 'opacity=".8"'),
    placed(
      [
        box(86, 4, 28, 40, 7, steel),
        times(3, row => times(3, column => circle(93 + column * 7, 14 + row * 10, 2, '#3b4249'))),
        box(82, 42, 36, 34, 2, metal),
        times(6, index => line(`M82 ${47 + index * 5} L118 ${45 + index * 5}`, '#6f7983', 2)),
        shape('M68 76 H132 L138 86 V102 L132 112 H68 L62 102 V86 Z', steel),
        line('M84 77 V111 M116 77 V111', '#6f7983', 2),
        box(80, 112, 40, 44, 6, metal),
        box(86, 154, 28, 18, 6, dark),
      ].join(''),
      -24,
      -18,
      -52,
      0.92,
    ),
  ].join(''),

  'phone-holder': [
    box(58, 12, 84, 146, 14, '#1d2125'),
    box(64, 20, 72, 130, 8, '#dfeee1'),
    line('M72 122 L96 96 L108 108 L128 72', '#fff', 11),
    line('M74 122 L96 97 L108 109 L126 76', '#358a3f', 5),
    circle(126, 72, 8, '#d23c31'),
    circle(126, 72, 3, '#fff'),
    ellipse(100, 164, 42, 13, dark),
    ellipse(100, 160, 42, 12, tint),
    box(92, 170, 16, 18, 4, steel),
  ].join(''),
}
