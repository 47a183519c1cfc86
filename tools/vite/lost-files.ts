import type { Plugin } from 'vite'

/**
 * Runs in the browser in place of Vite's own helper, with each dynamic import and the files that it needs: those are asked for
 * at once, and a stylesheet is waited for. What is imported again goes into every try's own copy of the file, so all who ask
 * get the same copy.
 */
const helper = `
const scriptRel = document.createElement('link').relList.supports('modulepreload') ? 'modulepreload' : 'preload'
const styles = {}

function ask(file) {
  const isStyle = file.endsWith('.css')
  const href = '/' + file
  if (isStyle && styles[file]) return styles[file]
  if (document.querySelector((isStyle ? '[rel=stylesheet]' : 'link') + '[href="' + href + '"]')) return
  const link = document.createElement('link')
  Object.assign(link, isStyle ? { rel: 'stylesheet' } : { rel: scriptRel, as: 'script' }, { crossOrigin: '', href })
  document.head.append(link)
  if (!isStyle) return
  return styles[file] = new Promise((done, failed) => {
    link.onload = done
    link.onerror = () => {
      link.remove()
      delete styles[file]
      failed(new Error(href))
    }
  })
}

const lostTries = {}
function importAgain(error, load) {
  const [address] = /https?:\\S+\\.js/.exec(String(error)) ?? []
  if (!address) {
    const early = [...document.querySelectorAll('link[rel=modulepreload]')]
    return Promise.allSettled(early.map(({ href }) => fetch(href))).then(load)
  }
  const tries = lostTries[address] ?? 1
  return import(/* @vite-ignore */ address + '?again=' + tries).catch(() => {
    lostTries[address] = tries + 1
    throw error
  })
}

export const __vitePreload = (load, files = []) =>
  Promise.all(files.map(ask)).then(() => load().catch(error => importAgain(error, load)))
export const __vitePreloadThunk = (load, files) => __vitePreload(load, files).then(use => use?.())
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
    if (!code.includes('export const __vitePreload = '))
      this.error('The helper of dynamic imports is written differently now')
    return helper
  },
})
