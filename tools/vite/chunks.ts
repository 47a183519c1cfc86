import { consoleNames } from '../../src/app/router/consoles'
import { firstFiles } from './first-files'
import { ModuleGraph, type Modules, type Role, roles, source, tableOf } from './module-graph'

/**
 * Cuts the app into files. Few for the first pages, since each costs a slow line a moment; every other page is a file of
 * its own. A chunk imports only from those above it:
 *
 *     start            what every visit needs
 *     fields           the kit's text fields, for the sign-in and every form
 *     sign-in          the sign-in and its code page
 *     pages            the frame, the query client and the texts: what all pages behind the sign-in need
 *     home             the market's home
 *     after-first      paths of the server and query classes that the first pages do not call
 *     common           kit pieces that several roles use, and the pages outside the consoles use often
 *     forms            the saving of forms, which most lists need only with their dialogs
 *     common-consoles  kit pieces of several consoles
 *     common-<role>    kit pieces of one role
 *     frame            what stands around the pages of whoever is signed in: menu, bell and live channel
 *
 * The entry and the page tables name the pages' files and so change with each of them. No page may import from these,
 * or one changed word would give every file a new name and every phone all of them to fetch again.
 */
export function chunkGroups() {
  let names: Map<string, string> | undefined
  const name = (id: string, modules: Modules) => {
    names ??= nameChunks(new ModuleGraph(modules))
    return names.get(id) ?? null
  }
  return { includeDependenciesRecursively: false, groups: [{ name, debugName: 'by role' }] }
}

const namesPages = /\/index\.html$|\/src\/(main\.tsx|app\/(?!router\/(page|consoles)\.ts|fonts\.ts))/
/** Reached through an index file by the first pages too, though only later ones call them. */
const notForFirstPages =
  /\/(queriesObserver|useQueries|infiniteQueryObserver|useInfiniteQuery)\.js$|\/api-endpoints\/(?!all|auth|marketplace)\w+\.ts$/
/** A kit piece with fewer users is a file of its own, which only their pages fetch. */
const manyUsers = 12
const isConsole = (role: Role) => consoleNames.some(name => name === role)

function nameChunks(graph: ModuleGraph) {
  const names = new Map<string, string>()
  const claim = (name: string, ids: Iterable<string>) => {
    for (const id of ids) if (!names.has(id) && !id.endsWith('.css')) names.set(id, name)
  }
  // In "common", what reads several sources would bring all this along to pages that need none of it.
  const severalSources = ['shell/page/sources.ts', 'shell/page/use-sources.ts']
  claim('after-first', ['app/pages/ask-ahead.ts', 'core/time/within.ts', ...severalSources].map(source))
  claim(
    'after-first',
    [...graph.reachedFrom([source('main.tsx')])].filter(id => notForFirstPages.test(id)),
  )

  const start = [...graph.loadedWith(['main.tsx', 'shell/frame/page-frame.tsx', 'ui/layout/logo.tsx'].map(source))]
  claim(
    'start',
    start.filter(id => !namesPages.test(id)),
  )
  const signIn = [...graph.loadedWith(firstFiles.visitor)]
  const home = [...graph.loadedWith(firstFiles.home)]
  claim(
    'start',
    signIn.filter(id => home.includes(id)),
  )
  claim(
    'fields',
    signIn.filter(id => /\/src\/(ui|core)\//.test(id)),
  )
  claim('sign-in', signIn)
  claim('pages', graph.loadedWith(firstFiles.known))
  claim('pages', graph.loadedWith(home.filter(id => !/\/src\/(features|data\/marketplace)\//.test(id))))
  claim('home', home)

  const reach = roles.map(role => ({ role, ids: graph.reachedFrom([tableOf(role)]) }))
  const rolesOf = (id: string) => reach.filter(({ ids }) => ids.has(id)).map(({ role }) => role)
  const users = usersOfModules(graph)
  const sharedKit = [...users]
    .filter(([id, lazyFiles]) => lazyFiles.length >= manyUsers && /\/src\/(ui|shell)\//.test(id))
    .map(([id]) => id)

  const form = source('shell/saving/use-save.tsx')
  claim(
    'forms',
    sharedKit.filter(id => [...graph.loadedWith([id])].includes(form)),
  )
  for (const id of graph.loadedWith(sharedKit)) {
    const owners = rolesOf(id)
    const usesOutsideConsoles = users.get(id)?.filter(user => !rolesOf(user).every(isConsole)).length ?? 0
    if (owners.length === 1) claim(`common-${owners[0]}`, [id])
    else if (owners.every(isConsole)) claim('common-consoles', [id])
    // What is left becomes a file of its own, so that a customer fetches the consoles' table only with a page that has one.
    else if (usesOutsideConsoles >= 3) claim('common', [id])
  }
  claim('frame', graph.loadedWith(firstFiles.frame))
  return names
}

/** For each module, the lazily loaded files that bring it along. */
function usersOfModules(graph: ModuleGraph) {
  const users = new Map<string, string[]>()
  for (const lazy of new Set([...graph.reachedFrom([source('main.tsx')])].flatMap(graph.lazyImportsOf))) {
    for (const id of graph.loadedWith([lazy])) users.set(id, [...(users.get(id) ?? []), lazy])
  }
  return users
}
