export function LongList() {
  return null
}
