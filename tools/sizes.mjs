// Prints what a build costs a phone, in kB after brotli as the bench counts them, and fails when a limit is passed: `node tools/sizes.mjs dist`.
import { readdirSync, readFileSync } from 'node:fs'
import { brotliCompressSync } from 'node:zlib'

const folder = process.argv[2] ?? 'dist'
const { files, firstRows } = JSON.parse(readFileSync(`${folder}/release.json`, 'utf8'))
const listed = list => Object.keys(files).filter(file => files[file].includes(list))
const sizeOf = file => brotliCompressSync(readFileSync(folder + file)).length / 1024

const figures = [
  ['kept offline by every visitor', ['/index.html', '/sw.js', ...listed('base')], 200],
  ['the common chunk', Object.keys(files).filter(file => /\/common-[\w-]{8}\.js$/.test(file)), 35],
  // On a cheap phone with a slow line each further kB makes these pages wait about 8 ms longer.
  ["a guest's home: script and CSS", listed('start'), 83],
  ...firstRows.map(([page, needed]) => [page, needed.map(file => `/${file}`), 150]),
]
const roleLists = new Set(
  Object.values(files)
    .flat()
    .filter(list => !['start', 'base'].includes(list)),
)
for (const list of roleLists) figures.push([`kept beside that: ${list}`, listed(list)])

for (const [name, members, limit] of figures) {
  const size = members.reduce((sum, file) => sum + sizeOf(file), 0)
  const missed = size > limit || members.length === 0
  const verdict = limit ? ` (at most ${limit}${missed ? ', MISSED' : ''})` : ''
  console.log(
    `${name.padEnd(34)}${String(members.length).padStart(4)} files ${size.toFixed(1).padStart(7)} kB${verdict}`,
  )
  if (missed) process.exitCode = 1
  if (!(size > limit)) continue
  console.log(`
  What to do: code that only a press needs, such as a dialog or an export, belongs behind an import() of its own, and what
  one page alone uses into that page's file (tools/vite/chunks.ts says what is shared). The heaviest of these files:
  ${members
    .sort((one, other) => sizeOf(other) - sizeOf(one))
    .slice(0, 8)
    .map(file => `${file.replace(/.*\//, '')} ${sizeOf(file).toFixed(1)}`)
    .join(', ')}
  A new page also brings a row in the tables that all pages of its console wait for, some 0.03 kB. When nothing else has
  grown, the page is right and the limit in tools/sizes.mjs may rise by 1.
`)
}

// One is enough for an iPhone older than iOS 16.4 to refuse the whole file, a library's too.
for (const file of readdirSync(`${folder}/assets`)) {
  const [found] =
    (/\.m?js$/.test(file) &&
      /.{0,40}(\(\?<[=!]|\bstatic ?\{).{0,40}/.exec(readFileSync(`${folder}/assets/${file}`, 'utf8'))) ||
    []
  if (!found) continue
  console.log(`${file} holds a look-behind or a static block, which older iPhones cannot read: ${found}`)
  process.exitCode = 1
}
