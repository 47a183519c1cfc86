import type { Plugin } from 'vite'

/** The stores import React as one object. That would keep all of it in the first download, also what nobody calls. */
export const avoidWholeReact = (): Plugin => ({
  name: 'avoid-whole-react',
  apply: 'build',
  transform: {
    filter: { id: /\/zustand\/esm\// },
    handler: code => ({ code: code.replace('import React from', 'import * as React from'), map: null }),
  },
})
