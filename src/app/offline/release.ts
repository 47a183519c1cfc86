import type { ConsoleName } from '../router/consoles'

/**
 * `start` opens the app and draws the market's home; `base` adds the sign-in, fonts and dialogs; the others are named after
 * the page tables.
 */
export type ListName = 'start' | 'base' | 'customer' | 'shared' | ConsoleName

/** What the build tells the service worker (tools/vite/release.ts). */
export interface Release {
  /** The entry script, whose name changes whenever any script or stylesheet does. */
  entry: string
  /** Changes with index.html. */
  version: string
  /** Every file under /assets/, with the lists that it belongs to. */
  files: Record<string, ListName[]>
}

/** What a page tells the service worker to keep. */
export interface KeepFiles {
  type: 'keep-files'
  lists: ListName[]
  /** What the page has loaded so far: on a first visit the worker did not see those requests. */
  used: string[]
}
