import { existsSync, readdirSync, readFileSync } from 'node:fs'
import type { Plugin } from 'vite'

/** Tools that leave something of their own in a release: the drawings of the icons, and the styles that all others rest on. */
const alsoCopied = ['node_modules/@iconify-json/material-symbols', 'node_modules/tailwindcss']

interface Locked {
  version: string
  license?: string
  dev?: boolean
  optional?: boolean
}

/** Most licences want their notice beside every copy, and a release is one. Vite's own list leaves out what workers import. */
export const licences = (): Plugin => ({
  name: 'licences',
  apply: 'build',
  generateBundle() {
    const { packages }: { packages: Record<string, Locked> } = JSON.parse(readFileSync('package-lock.json', 'utf8'))
    const notices = Object.entries(packages)
      .filter(([folder, one]) => folder && ((!one.dev && !one.optional) || alsoCopied.includes(folder)))
      .map(([folder, { version, license }]) => {
        const files = existsSync(folder) ? readdirSync(folder).filter(file => /^licen[sc]e/i.test(file)) : []
        const texts = files.map(file => readFileSync(`${folder}/${file}`, 'utf8').trim())
        return [`## ${folder.replace(/.*node_modules\//, '')} ${version} (${license})`, ...texts].join('\n\n')
      })
    this.emitFile({ type: 'asset', fileName: 'licences.md', source: `# Licences\n\n${notices.join('\n\n')}\n` })
  },
})
