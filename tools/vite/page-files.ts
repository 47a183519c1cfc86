import { readFileSync } from 'node:fs'
import type { Rollup } from 'vite'
import type { ConsoleName } from '../../src/app/router/consoles'
import { firstOfConsole } from './first-files'
import { source, tableOf } from './module-graph'

type TableName = ConsoleName | 'customer'

/** The addresses of a page table, each with the source file of its page. */
export function pagesOf(name: TableName) {
  const rows = readFileSync(tableOf(name), 'utf8').matchAll(
    /^ {2}'(\/.*?)':(?: page\(\s*\(\) => import\('@\/(.+?)'\))?/gm,
  )
  return Array.from(rows, ([, path = '', module]) => {
    if (module) return { path, page: source(`${module}.tsx`) }
    throw new Error(`${path} in ${tableOf(name)} does not begin with: page(() => import('@/…'),`)
  })
}

/** The files that hold these modules, with the files and stylesheets that they import. */
export function filesHolding(bundle: Rollup.OutputBundle, modules: Set<string>) {
  const chunks = Object.values(bundle).filter(file => file.type === 'chunk')
  const found = new Set(chunks.filter(chunk => chunk.moduleIds.some(id => modules.has(id))))
  for (const { imports } of found) for (const chunk of chunks) if (imports.includes(chunk.fileName)) found.add(chunk)
  return [...found].flatMap(chunk => [chunk.fileName, ...(chunk.viteMetadata?.importedCss ?? [])])
}

/** What every page of a table waits for, and what most of them import. */
export function kitOf(name: TableName, bundle: Rollup.OutputBundle) {
  const first = name === 'customer' ? [tableOf(name)] : firstOfConsole(name)
  const pages = pagesOf(name).map(({ page }) => filesHolding(bundle, new Set([page])))
  const usual = new Set(
    pages.flat().filter(file => pages.filter(files => files.includes(file)).length > pages.length / 2),
  )
  return [...new Set([...filesHolding(bundle, new Set(first)), ...usual])]
}

/**
 * Which files each page of a console needs, as index.html reads it: `files`, and for each address a pattern with the
 * numbers of its files. Without it the page's files are asked for only once the app has started.
 */
export function pageFilesOf(name: ConsoleName, bundle: Rollup.OutputBundle, known: string[]) {
  const files: string[] = []
  const numberOf = (file: string) => (files.includes(file) ? files.indexOf(file) : files.push(file) - 1)
  const pages = pagesOf(name).map(({ path, page }) => {
    const own = filesHolding(bundle, new Set([page])).map(file => `/${file}`)
    return [`^${path.replace(/:\w+/g, '[^/]+')}$`, own.filter(file => !known.includes(file)).map(numberOf)]
  })
  return JSON.stringify({ files, pages })
}
