import { createHash } from 'node:crypto'
import { build, type Plugin, type Rollup } from 'vite'
import type { ListName, Release } from '../../src/app/offline/release'
import { consoleNames } from '../../src/app/router/consoles'
import { firstFiles, firstOfConsole, weighedPages } from './first-files'
import { ModuleGraph, roles, source, tableOf } from './module-graph'
import { filesHolding, pagesOf } from './page-files'

/** Heavy, and of no use without the network: kept only once they have been used. So are all workers. */
const heavyPackages = /node_modules\/(pdfjs-dist|pdfkit|zxing-wasm|@firebase)\//
/** The rows of the page tables that every visitor keeps. */
const basePages = /\/src\/features\/(entry\/(?!registration)|customer\/home\/)/
/** What these load later (the customer's car, a provider's plan) only people who are signed in need. */
const forSignedIn = /\/src\/data\/(marketplace|subscriptions)\//
/** Reached from every page, but not every visitor's to keep: a list of its own, or none until it is used. */
const notForEverybody: [RegExp, ListName | null][] = [
  [/\/core\/texts\/arabic\/admin/, 'office'],
  [/\/core\/texts\/english/, null],
  [/\/live-session\./, 'shared'],
]

/**
 * Finds which files each role needs, and writes that to release.json, for tools/sizes.mjs, and into the service worker,
 * which is a program of its own and therefore built by itself.
 */
export const releaseFiles = (): Plugin => ({
  name: 'release-files',
  apply: 'build',
  enforce: 'post',
  generateBundle: {
    order: 'post',
    async handler(_options, bundle) {
      const graph = new ModuleGraph(this)
      const release = describeRelease(graph, bundle)
      checkFrameIsNotAwaited(graph, bundle)
      const firstRows = Object.entries(weighedPages).map(([title, [name, path]]) => {
        const page = pagesOf(name).find(row => row.path === path)?.page ?? this.error(`${path} is no page`)
        return [title, startFiles(bundle, ...firstFiles.frame, ...firstFiles.session, ...firstOfConsole(name), page)]
      })
      this.emitFile({ type: 'asset', fileName: 'release.json', source: JSON.stringify({ ...release, firstRows }) })
      this.emitFile({ type: 'asset', fileName: 'sw.js', source: await buildWorker(release) })
    },
  },
})

async function buildWorker(release: Release) {
  const built = await build({
    configFile: false,
    logLevel: 'warn',
    resolve: { tsconfigPaths: true },
    define: { RELEASE: JSON.stringify(release) },
    build: { write: false, target: 'es2022', lib: { entry: 'src/sw.ts', name: 'app', formats: ['iife'] } },
  })
  const [{ output }] = built as [Rollup.RollupOutput]
  return output[0].code
}

function describeRelease(graph: ModuleGraph, bundle: Rollup.OutputBundle): Release {
  const chunks = Object.values(bundle).filter(file => file.type === 'chunk')
  const assets = Object.keys(bundle).filter(file => file.startsWith('assets/'))
  const lists = new Map(assets.map(file => [file, new Set<ListName>()]))
  const add = (list: ListName, files: Iterable<string>) => {
    for (const file of files) lists.get(file)?.add(list)
  }
  const filesOf = (modules: Set<string>) => filesHolding(bundle, modules)
  const brings = (lazy: string, pattern: RegExp) => [...graph.loadedWith([lazy])].some(id => pattern.test(id))
  const tables = roles.map(tableOf)
  const isForEverybody = (lazy: string) => !notForEverybody.some(([pattern]) => brings(lazy, pattern))
  const isKept = (lazy: string) => !brings(lazy, heavyPackages) && isForEverybody(lazy)

  const start = startFiles(bundle, ...firstFiles.home)
  add('start', start)

  const base = graph.reachedFrom([source('main.tsx')], (lazy, importer) => {
    if (forSignedIn.test(importer)) return false
    return (!tables.includes(importer) || basePages.test(lazy)) && !tables.includes(lazy) && isKept(lazy)
  })
  add('base', [...start, ...filesOf(base), ...assets.filter(file => file.endsWith('.woff2'))])

  for (const role of roles) if (role !== 'entry') add(role, filesOf(graph.reachedFrom([tableOf(role)], isKept)))
  const all = [...graph.reachedFrom([source('main.tsx')])]
  for (const [pattern, list] of notForEverybody)
    if (list) add(list, filesOf(new Set(all.filter(id => pattern.test(id)))))

  const page = bundle['index.html']
  return {
    entry: chunks.find(chunk => chunk.isEntry)?.fileName ?? '',
    version: createHash('sha256')
      .update(page?.type === 'asset' ? page.source : '')
      .digest('hex')
      .slice(0, 12),
    files: Object.fromEntries(
      [...lists].map(([file, names]) => [`/${file}`, names.has('base') ? [...names].filter(isEverybodys) : [...names]]),
    ),
  }
}

/** What a page may want of the frame's file: a sign-out of its own, the live channel, the bell's addresses. */
const framesOwn = /\/src\/(shell\/(frame|alerts)\/|core\/realtime\/|shell\/page\/live-reload\.)/

/**
 * Menu and bell load beside the page. As soon as both import one more small module it may be packed with theirs, and the
 * page is drawn that much later.
 */
function checkFrameIsNotAwaited(graph: ModuleGraph, bundle: Rollup.OutputBundle) {
  const frame = Object.values(bundle).find(file => file.type === 'chunk' && file.name === 'frame')
  const inFrame = frame?.type === 'chunk' ? frame.moduleIds.filter(id => !framesOwn.test(id)) : []
  for (const { path, page } of [...consoleNames, 'customer' as const].flatMap(pagesOf)) {
    const needed = graph.loadedWith([page])
    const shared = inFrame.find(id => needed.has(id))
    if (shared)
      throw new Error(`${path} waits for menu and bell: pack ${shared} with "after-first" in tools/vite/chunks.ts`)
  }
}

/** What a visit with an empty cache fetches to run these source files. */
const startFiles = (bundle: Rollup.OutputBundle, ...files: string[]) =>
  filesHolding(bundle, new Set([source('main.tsx'), ...firstFiles.known, ...files]))

const isEverybodys = (list: ListName) => list === 'start' || list === 'base'
