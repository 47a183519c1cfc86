import { writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress } from 'node:zlib'
import type { Plugin } from 'vite'

const compress = promisify(brotliCompress)

/** Puts its smallest form beside each text, a seventh less than gzip. A web server has no time to make it for each visitor. */
export const brotliFiles = (): Plugin => ({
  name: 'brotli-files',
  apply: (_, { command, mode }) => command === 'build' && mode !== 'sandbox',
  async writeBundle({ dir = '' }, bundle) {
    await Promise.all(
      Object.values(bundle)
        .filter(({ fileName }) => /\.(js|json|css|html|svg|wasm|ttf)$/.test(fileName))
        .map(async file => {
          const content = file.type === 'chunk' ? file.code : file.source
          await writeFile(join(dir, `${file.fileName}.br`), await compress(content))
        }),
    )
  },
})
