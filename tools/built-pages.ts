import { readdirSync, readFileSync } from 'node:fs'

const folder = new URL('../src/app/pages/', import.meta.url)

/** Every row of every page table, read off the source, so that Node need not load a page to know of it. */
export const builtPages = () =>
  readdirSync(folder).flatMap(file =>
    Array.from(readFileSync(new URL(file, folder), 'utf8').matchAll(/^ {2}'(\/[^']*)': /gm), ([, path = '']) => ({
      role: file.replace(/\.tsx$/, ''),
      path,
    })),
  )
