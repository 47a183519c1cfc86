import type { Plugin } from 'vite'

const mark = '\0copy-for:'

/**
 * Gives each file of a page its own copy of the icons it draws. Shared, the hundreds of icons that two or three pages
 * have in common would each be a request of their own, or all lie in one chunk that everybody fetches.
 */
export function iconCopies(): Plugin {
  return {
    name: 'icon-copies',
    apply: 'build',
    enforce: 'pre',
    resolveId: {
      filter: { id: /^~icons\// },
      async handler(icon, importer = '') {
        const [, file] = importer.match(/\/src\/(features\/.*|shell\/frame\/menu\/more-navigation-icons\.ts)$/) ?? []
        const original = file && (await this.resolve(icon))
        return original ? `${mark}${file}|${original.id}` : null
      },
    },
    load: {
      filter: { id: /^\0copy-for:/ },
      async handler(id) {
        const { code } = await this.load({ id: id.slice(id.indexOf('|') + 1) })
        return code
      },
    },
  }
}
