import { expect, test } from 'vitest'
import { emptyListing } from '../form/listing-values'
import { inStore } from '../store.fixture'
import { changesFor, isOtherPart, quickFill } from './quick-fill'

test('an unknown code after a known one keeps nothing of the first part, and all that was typed', async () => {
  const { repository } = await inStore()
  let values = { ...emptyListing, price: '1500', quantity: '4' }
  const enter = async (code: string) => {
    const { filled } = await quickFill(code, one => repository.lookupProductByCode(one))
    values = { ...values, ...changesFor(filled, values) }
  }
  await enter('04465-0k340')
  expect(values).toMatchObject({ title: expect.stringContaining('فحمات'), partNumber: expect.stringMatching(/\S/) })
  expect([values.categoryId, values.partBrandId, values.description, values.cars?.length]).not.toContain('')
  await enter('XY-9')
  expect(values).toEqual({
    ...emptyListing,
    price: '1500',
    quantity: '4',
    partNumber: 'XY-9',
    fromCode: expect.any(Array),
  })
})

test.each([
  ['XY-9', 'سير', 'xy-9', false],
  ['XY-10', 'سير', 'XY-9', true],
  ['XY-9', 'سير', '', false],
  ['XY-9', '', '', false],
])('%s, which no catalogue knows, after «%s» with the number "%s" was left', (code, title, partNumber, isOther) => {
  expect(isOtherPart(code, { partNumber: code }, { ...emptyListing, title, partNumber })).toBe(isOther)
})
