export {}

let popover: HTMLElement | undefined
let content: Element | null | undefined

/**
 * For browsers without popovers: a short message would lie under the open dialog, so it is shown in that. Only what the
 * popover holds moves, since its own element has to stay where the page's engine looks for it.
 */
function place() {
  const dialog = Array.from(document.querySelectorAll('dialog[open]')).at(-1)
  if (!popover || !content || (dialog ?? popover).contains(content)) return
  const before = content.parentElement
  const layer = dialog ? (popover.cloneNode() as HTMLElement) : popover
  layer.append(content)
  if (before !== popover) before?.remove()
  if (!dialog) return
  layer.removeAttribute('id')
  dialog.append(layer)
}

HTMLElement.prototype.togglePopover = function (isShown) {
  popover = this
  content ??= this.firstElementChild
  place()
  return Boolean(isShown)
}
// A dialog that closes gives it back.
new MutationObserver(place).observe(document.body, { childList: true, subtree: true })
