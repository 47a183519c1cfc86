/*
 * Checks the widths at which the layout changes: 1099 is still a tablet with 920, 1100 is none and
 * gets 1200.
 */
import { expect, test } from 'vitest'
import { PlatformLayout } from './platform-layout'

test.each([
  [599, false, undefined],
  [600, true, 920],
  [1099, true, 920],
  [1100, false, 1200],
  [1440, false, 1360],
  [1700, false, 1480],
])('a screen %d wide: tablet %s, content at most %s', (width, tablet, content) => {
  expect([PlatformLayout.isTablet(width), PlatformLayout.contentMaxWidth(width)]).toEqual([tablet, content])
})
