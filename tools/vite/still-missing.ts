import type { Plugin, Rollup } from 'vite'

/**
 * A lazy import lists all the files that the browser asks for at once. The files that the importing one itself needs have
 * come long before, and listing them too would only make it longer.
 */
export function stillMissing() {
  let bundle: Rollup.OutputBundle = {}
  const plugin: Plugin = {
    name: 'still-missing',
    apply: 'build',
    generateBundle: {
      order: 'pre',
      handler(_options, files) {
        bundle = files
      },
    },
  }
  const resolveDependencies = (_file: string, needed: string[], { hostId }: { hostId: string }) => {
    const loaded = new Set([hostId])
    for (const name of loaded) {
      const file = bundle[name]
      if (file?.type === 'chunk') for (const next of file.imports) loaded.add(next)
    }
    return needed.filter(name => !loaded.has(name))
  }
  return { plugin, resolveDependencies }
}
