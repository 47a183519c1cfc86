import { expect, test } from 'vitest'
import { emptyListing } from '../form/listing-values'
import { inStore } from '../store.fixture'
import { changesFor, quickFill } from './quick-fill'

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
