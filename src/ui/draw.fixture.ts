import { h, options, render } from 'preact'

// Without a browser nobody tells when to draw.
options.debounceRendering = queueMicrotask
options.requestAnimationFrame = queueMicrotask

/** Draws a component that shows nothing; the function it gives takes it away. */
export function draw(component: () => void) {
  const screen = { childNodes: [], nodeType: 1 } as never
  render(h(component as () => null, {}), screen)
  return () => render(null, screen)
}
