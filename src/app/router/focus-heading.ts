let isFirstPage = true

/**
 * After a page change the keyboard and the screen reader go on from the new page's heading. Not on the first page, where
 * the browser starts at the top by itself, and not when the page has put the focus into a field or a dialog.
 */
export function focusHeading() {
  const heading = document.querySelector('h1')
  if (heading && !isFirstPage && document.activeElement === document.body) {
    heading.tabIndex = -1
    heading.style.outline = 'none'
    heading.focus({ preventScroll: true })
  }
  isFirstPage = false
}
