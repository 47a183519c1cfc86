/*
 * Draws filters, cans, a bottle and a thermostat as SVG strings. Cans and flat filters come from
 * functions that take fills and an emblem, so variants share one outline. An emblem travels as
 * finished markup from the caller through can to label, which inserts it unchanged. These
 * functions are constants and run while filtersAndFluids is being built, so they must be declared
 * above it.
 */
import { around, box, brass, circle, dark, ellipse, glass, line, shape, steel, times, tint } from './shapes'

/**
 * The point x,y is not the middle of the height: the drop reaches from y - size to y + 1.5 * size.
 * At y = 122 with size 9 that is 113 to 135.5.
 */
const drop = (x: number, y: number, size: number, fill: string) =>
  shape(`M${x} ${y - size} q${size} ${size * 1.1} 0 ${size * 2} q${-size} ${-size * 0.9} 0 ${-size * 2}`, fill) +
  shape(
    `M${x} ${y - size} C${x + size * 1.5} ${y + size * 0.6} ${x + size * 0.8} ${y + size * 1.5} ${x} ${y + size * 1.5} C${x - size * 0.8} ${y + size * 1.5} ${x - size * 1.5} ${y + size * 0.6} ${x} ${y - size} Z`,
    fill,
  )

/**
 * The emblem is not moved here, so the caller gives it in picture coordinates and keeps it above
 * the first line, at y + height - 22. On a can that line is at 150, and the oil drop ends at
 * 138.5. The lines are inset by 10 and 18 on both sides.
 */
const label = (x: number, y: number, width: number, height: number, emblem: string) =>
  box(x, y, width, height, 5, '#fbfcfa') +
  emblem +
  line(`M${x + 10} ${y + height - 22} h${width - 20} M${x + 18} ${y + height - 12} h${width - 36}`, '#9aa59b', 4)

/** A four-litre can with its handle. */
const can = (body: string, cap: string, emblem: string) =>
  [
    box(48, 14, 38, 22, 5, cap),
    times(6, index => line(`M${53 + index * 6} 18 v13`, '#000', 1.5, 'opacity=".25"')),
    shape('M46 34 H90 L98 46 H146 Q160 48 160 64 V172 Q160 184 148 184 H50 Q38 184 38 172 V60 Q38 44 46 34 Z', body),
    shape('M102 58 H140 Q148 58 148 66 V84 Q148 90 141 90 H116 Q108 90 106 82 Z', '#eef2ee'),
    shape('M46 42 Q52 38 56 42 V176 H48 Q44 174 44 168 Z', '#fff', 'opacity=".3"'),
    label(56, 98, 92, 74, emblem),
  ].join('')

/** A panel of folded paper in its frame. */
const panel = (frame: string, light: string, shade: string, folds: number) =>
  [
    shape('M18 66 L30 150 H170 L182 66 V82 L172 166 H28 L18 82 Z', '#23272b'),
    box(18, 44, 164, 104, 10, frame),
    box(28, 54, 144, 84, 3, shade),
    times(folds, index => {
      // Divides the 144 units of the inner box evenly: 18 folds are 8 wide each, 24 folds are 6.
      const width = 144 / folds
      // The light strip takes 55% of a fold and the shade behind it shows through the rest, so 8
      // units split into 4.4 light and 3.6 dark.
      return box(28 + index * width, 54, width * 0.55, 84, 0, light)
    }),
    line('M28 82 H172 M28 110 H172', shade, 2, 'opacity=".6"'),
    line('M28 48 H172', '#fff', 2, 'opacity=".5"'),
  ].join('')

/**
 * The grooves of 'oil-filter' are 20 long at the left, about 26 in the middle and 20.8 at the
 * right, to suggest a round body; the top ellipse drawn next hides their upper ends. Its white
 * band reuses the 54 by 14 arc of the base, so it curves with the can. The coolant emblem is drawn
 * about 100,100; halved and moved by 52,72 it lands on 102,122, the same point as the drop on the
 * oil can.
 */
export const filtersAndFluids = {
  'oil-filter': [
    ellipse(100, 168, 54, 14, '#1b1e21'),
    shape('M46 46 V164 A54 14 0 0 0 154 164 V46 Z', tint),
    shape('M56 50 V172 q7 3 14 4 V50 Z', '#fff', 'opacity=".32"'),
    shape('M134 50 V174 q10 -3 20 -10 V50 Z', '#000', 'opacity=".18"'),
    times(13, index => line(`M${50 + index * 8.3} 48 v${20 + Math.sin(index / 4) * 6}`, '#000', 2.5, 'opacity=".2"')),
    ellipse(100, 46, 54, 15, tint),
    ellipse(100, 44, 44, 11, '#fff', 'opacity=".22"'),
    shape('M46 96 A54 14 0 0 0 154 96 V136 A54 14 0 0 1 46 136 Z', '#fbfcfa'),
    drop(100, 122, 9, '#d59a2b'),
    line('M62 118 h16 M122 118 h16', '#7d877e', 4),
  ].join(''),

  'fuel-filter': [
    line('M74 46 V20 H50', '#5f6870', 11),
    line('M126 46 V20 H150', '#5f6870', 11),
    line('M73 42 V20 H52 M125 42 V20 H148', '#c9d0d6', 4),
    box(54, 40, 92, 20, 7, dark),
    box(58, 58, 84, 76, 5, steel),
    box(58, 78, 84, 34, 0, tint),
    drop(100, 92, 7, '#fff'),
    shape('M64 134 H136 V160 Q134 172 118 174 H82 Q66 172 64 160 Z', '#f3d27a', 'opacity=".85"'),
    shape('M64 152 H136 V160 Q134 172 118 174 H82 Q66 172 64 160 Z', '#8fc3e6', 'opacity=".9"'),
    line('M72 138 V162', '#fff', 4, 'opacity=".7"'),
    box(91, 172, 18, 13, 3, dark),
  ].join(''),

  'air-filter': panel(tint, '#fffdf4', '#dcd2b4', 18),
  'cabin-filter': panel('#cfd6d0', '#6c747c', '#3b4147', 24) + line('M132 46 h26 m-8 -6 l8 6 l-8 6', '#358a3f', 4),

  'oil-can': can(tint, dark, drop(102, 122, 11, '#d59a2b')),
  coolant: can(
    '#7ccf8a',
    '#e9b83a',
    `<g transform="translate(52 72) scale(.5)">${around(6, line('M100 100 V74 M92 80 l8 8 l8 -8', '#2f86c9', 6))}</g>`,
  ),

  bottle: [
    box(84, 12, 32, 26, 5, dark),
    times(5, index => line(`M${89 + index * 5.5} 17 v16`, '#fff', 1.5, 'opacity=".25"')),
    shape('M86 36 H114 V50 Q140 60 140 84 V172 Q140 186 126 186 H74 Q60 186 60 172 V84 Q60 60 86 50 Z', tint),
    shape('M70 78 Q72 66 82 62 V180 H76 Q70 178 70 172 Z', '#fff', 'opacity=".35"'),
    label(66, 92, 68, 72, drop(100, 112, 9, '#c98a1e')),
  ].join(''),

  thermostat: [
    shape('M76 96 L82 164 H118 L124 96 Z', 'none', 'stroke="#b98b35" stroke-width="7"'),
    times(5, index => line(`M70 ${110 + index * 10} Q100 ${122 + index * 10} 130 ${106 + index * 10}`, '#858f99', 5)),
    box(88, 118, 24, 52, 8, brass),
    ellipse(100, 98, 80, 26, '#5f6870'),
    ellipse(100, 92, 80, 26, steel),
    ellipse(100, 90, 62, 18, 'none', 'stroke="#5f6870" stroke-width="2"'),
    ellipse(100, 86, 42, 13, brass),
    shape('M66 84 Q70 40 100 36 Q130 40 134 84', 'none', 'stroke="#c99a40" stroke-width="9"'),
    circle(100, 38, 9, brass),
    ellipse(36, 92, 5, 3, glass),
  ].join(''),
}
