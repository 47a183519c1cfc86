import { readFileSync } from 'node:fs'
import type { Rollup } from 'vite'
import type { ConsoleName } from '../../src/app/router/consoles'
import { source, tableOf } from './module-graph'
import { filesHolding } from './release'

/**
 * Which files each page of a console needs, as index.html reads it: `files`, and for each address a pattern with the
 * numbers of its files. Without it the page's files are asked for only once the app has started.
 */
export function pageFilesOf(name: ConsoleName, bundle: Rollup.OutputBundle, known: string[]) {
  const rows = readFileSync(tableOf(name), 'utf8').matchAll(/'(\/[^']*)': [^']*import\('@\/([^']+)'\)/g)
  const files: string[] = []
  const numberOf = (file: string) => (files.includes(file) ? files.indexOf(file) : files.push(file) - 1)
  const pages = Array.from(rows, ([, path = '', module]) => {
    const own = filesHolding(bundle, new Set([source(`${module}.tsx`)])).map(file => `/${file}`)
    return [`^${path.replace(/:\w+/g, '[^/]+')}$`, own.filter(file => !known.includes(file)).map(numberOf)]
  })
  if (pages.length === 0) throw new Error(`no page was found in the table of ${name}`)
  return JSON.stringify({ files, pages })
}
