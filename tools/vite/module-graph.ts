import { existsSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { normalizePath } from 'vite'
import { consoleNames } from '../../src/app/router/consoles'

/** The id of a source file. Ends the build when the file is gone, or what is said of it would count for nothing. */
export function source(file: string) {
  const path = fileURLToPath(new URL(`../../src/${file}`, import.meta.url))
  if (!existsSync(path)) throw new Error(`tools/vite names src/${file}, which is no longer there`)
  return normalizePath(path)
}

export const roles = ['entry', 'customer', 'shared', ...consoleNames] as const
export type Role = (typeof roles)[number]

export const tableOf = (role: Role) => source(`app/pages/${role}.tsx`)

export interface Modules {
  getModuleInfo(id: string): { importedIds: readonly string[]; dynamicallyImportedIds: readonly string[] } | null
}

/** Who imports whom, for the plugins that cut the app into files and list them. */
export class ModuleGraph {
  constructor(private readonly modules: Modules) {}

  lazyImportsOf = (id: string) => this.modules.getModuleInfo(id)?.dynamicallyImportedIds ?? []

  /** These modules and all that is loaded with them. */
  loadedWith = (roots: Iterable<string>) => this.reachedFrom(roots, () => false)

  /** The same, and what they may load later, as far as `follows` allows. */
  reachedFrom(roots: Iterable<string>, follows: (lazy: string, importer: string) => boolean = () => true) {
    const found = new Set(roots)
    for (const id of found) {
      for (const next of this.modules.getModuleInfo(id)?.importedIds ?? []) found.add(next)
      for (const next of this.lazyImportsOf(id)) if (follows(next, id)) found.add(next)
    }
    return found
  }
}
