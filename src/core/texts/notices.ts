let show: ((text: string) => void) | undefined
const waiting: string[] = []

/** For work in the background that fails where no page waits for it. The frame decides how that is shown. */
export function tellPerson(text: string) {
  if (show) show(text)
  else waiting.push(text)
}

export function showNoticesWith(listener: (text: string) => void) {
  show = listener
  for (const text of waiting.splice(0)) listener(text)
}
