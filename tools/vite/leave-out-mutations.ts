import type { Plugin } from 'vite'

const unused = `export class MutationCache {
  clear() {}
  findAll() { return [] }
  async resumePausedMutations() {}
}`

/** The query client brings a way of its own to write, which nobody here uses: writes go through `shell/saving`. */
export const leaveOutMutations = (): Plugin => ({
  name: 'leave-out-mutations',
  apply: 'build',
  load: id => (id.endsWith('/query-core/build/modern/mutationCache.js') ? unused : undefined),
})
