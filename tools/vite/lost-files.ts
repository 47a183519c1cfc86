import type { Plugin } from 'vite'

const importing = 'baseModule().catch(handlePreloadError)'

/** Runs in the browser. The address goes into every try's own copy of the file, so all who ask get the same copy. */
const importAgain = `
const lostTries = {}
function importAgain(error, baseModule) {
  const [address] = /https?:\\S+\\.js/.exec(String(error)) ?? []
  if (!address) {
    const early = [...document.querySelectorAll('link[rel=modulepreload]')]
    return Promise.allSettled(early.map(({ href }) => fetch(href))).then(baseModule)
  }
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
 *
 * WebKit does not say which file it was. It remembers a lost early request even beyond the page, until the file has been
 * fetched in another way.
 */
export const findLostFiles = (): Plugin => ({
  name: 'find-lost-files',
  apply: 'build',
  transform(code, id) {
    if (!id.endsWith('vite/preload-helper.js')) return
    if (!code.includes(importing)) this.error('The helper of dynamic imports is written differently now')
    return (
      code.replace(importing, 'baseModule().catch(error => importAgain(error, baseModule)).catch(handlePreloadError)') +
      importAgain
    )
  },
})
