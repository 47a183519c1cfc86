import { readdirSync, readFileSync } from 'node:fs'
import { posix as path } from 'node:path'
import { expect, test } from 'vitest'

const floors = ['platform', 'core', 'ui', 'data', 'shell', 'features', 'app']
const imports = /\b(?:from|import)\b[\s(]*['"]((?:@|\.\.?)\/[^'"]+)/g

function brokenRule(file: string, imported: string) {
  const target = imported.startsWith('@/') ? imported.slice(2) : path.join(path.dirname(file), imported)
  const [floor = '', role] = file.split('/')
  const [targetFloor = '', targetRole = ''] = target.split('/')
  if (floors.indexOf(targetFloor) > floors.indexOf(floor)) return 'imports go down only'
  if (floor === 'features' && targetFloor === floor && ![role, 'shared'].includes(targetRole))
    return 'a role imports only itself and features/shared/; what two roles need goes there, or down a floor'
}

test('imports go down only, and a role imports only itself and features/shared/', () => {
  const faults: string[] = []
  for (const name of readdirSync('src', { recursive: true, encoding: 'utf8' })) {
    const file = name.replaceAll('\\', '/')
    if (!/^\w+\/.*\.tsx?$/.test(file)) continue
    for (const [, imported = ''] of readFileSync(`src/${file}`, 'utf8').matchAll(imports)) {
      const rule = brokenRule(file, imported)
      if (rule) faults.push(`src/${file} imports ${imported}: ${rule}`)
    }
  }
  expect(faults).toEqual([])
})
