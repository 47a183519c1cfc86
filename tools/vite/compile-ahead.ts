import type { Plugin } from 'vite'

/**
 * Has the browser compile these files whole while they arrive, beside the main thread. Otherwise it compiles each function
 * when it is first called, which on a cheap phone doubles the time that the first page takes to draw. Only for files whose
 * functions are mostly called at the start: the others would cost memory for nothing.
 */
export function compileAhead(names: string[]): Plugin {
  return {
    name: 'compile-ahead',
    apply: 'build',
    enforce: 'post',
    generateBundle: {
      order: 'post',
      handler(_options, bundle) {
        for (const file of Object.values(bundle)) {
          // Counts only in the very first line.
          if (file.type === 'chunk' && names.includes(file.name))
            file.code = `//# allFunctionsCalledOnLoad\n${file.code}`
        }
      },
    },
  }
}
