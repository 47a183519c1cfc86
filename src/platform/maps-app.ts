const appStartsWithin = 1500

/**
 * Opens a "geo:" or navigation link in the phone's maps app, or a web map in a new tab, and tells whether it opened.
 * A browser does not say whether an app took a link; one did when this page loses the focus.
 */
export async function openMapLink(link: string): Promise<boolean> {
  if (link.startsWith('https:')) {
    const tab = window.open(link, '_blank')
    if (tab) tab.opener = null
    return tab !== null
  }
  if (!/^(geo|google\.navigation):/.test(link) || !/Android/.test(navigator.userAgent)) return false
  const left = new Promise<boolean>(resolve => {
    addEventListener('blur', () => resolve(true), { once: true })
    setTimeout(() => resolve(document.hidden), appStartsWithin)
  })
  location.href = link
  return left
}
