import type { Plugin } from 'vite'

const importing = 'baseModule().catch(handlePreloadError)'

/** Runs in the browser. The address goes into every try's own copy of the file, so all who ask get the same copy. */
const importAgain = `
const lostTries = {}
function importAgain(error) {
  const [address] = /https?:\\S+\\.js/.exec(String(error)) ?? []
  if (!address) throw error
  const tries = lostTries[address] ?? 1
  return import(/* @vite-ignore */ address + '?again=' + tries).catch(() => {
    lostTries[address] = tries + 1
    throw error
  })
}
`

/**
 * Chromium remembers for as long as a page lives that the line lost one of its files, and never asks for it again. Under
 * another address it does, so whatever is tried again on a weak line really is.
 */
export const findLostFiles = (): Plugin => ({
  name: 'find-lost-files',
  apply: 'build',
  transform(code, id) {
    if (!id.endsWith('vite/preload-helper.js')) return
    if (!code.includes(importing)) this.error('The helper of dynamic imports is written differently now')
    return code.replace(importing, 'baseModule().catch(importAgain).catch(handlePreloadError)') + importAgain
  },
})
