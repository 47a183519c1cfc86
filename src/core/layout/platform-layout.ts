/** What fits, by the width of the screen in CSS pixels, for code that cannot leave it to the stylesheet. */
export const PlatformLayout = {
  isTablet: (width: number) => width >= 600 && width < 1100,

  /** The frame of an installed desktop program. There is none: the app runs in a browser and on phones. */
  isDesktopShell: () => false,

  /** Nothing on a phone, where content takes the whole width. */
  contentMaxWidth(width: number) {
    if (width >= 1700) return 1480
    if (width >= 1440) return 1360
    if (width >= 1100) return 1200
    return width >= 600 ? 920 : undefined
  },
}
