import { expect, test } from 'vitest'
import { draftFile } from './draft-file'

const photo = (name: string) => ({ name, type: 'image/jpeg', bytes: new Uint8Array(3) })

test('a draft that ends takes its own photo along, not the one that was chosen for another since', async () => {
  const first = draftFile.keep(photo('first'), undefined)
  const second = draftFile.keep(photo('second'), undefined)
  draftFile.keep(null, first)
  expect(await draftFile.read(second)).toMatchObject({ name: 'second' })
  draftFile.keep(null, second)
  expect(await draftFile.read(second)).toBeNull()
})
