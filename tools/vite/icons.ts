import { icons } from '@iconify-json/material-symbols'
import type { Plugin } from 'vite'

const importLine = /^import (\w+) from '~icons\/material-symbols\/([\w-]+)'/gm

/**
 * Writes each icon's path into the file that imports it. As modules, the hundreds of icons that two or three pages have
 * in common would each be a request of their own, or all lie in one chunk that everybody fetches.
 */
export function iconPaths(): Plugin {
  return {
    name: 'icon-paths',
    enforce: 'pre',
    transform: {
      filter: { code: '~icons/' },
      handler(code) {
        const drawn = code.replace(importLine, (_, name, icon) => {
          const path = pathOf(icon) ?? this.error(`There is no icon "${icon}" of a single path.`)
          return `const ${name} = /* @__PURE__ */ drawPath('${path}')`
        })
        // On the first line, so that all others keep their numbers.
        return drawn === code ? null : { code: `import { drawPath } from '@/ui/icon'; ${drawn}`, map: null }
      },
    },
  }
}

function pathOf(icon: string) {
  const { body } = icons.icons[icons.aliases?.[icon]?.parent ?? icon] ?? {}
  return body?.match(/^<path fill="currentColor" d="([^"]+)"\/>$/)?.[1]
}
