import { expect, test, vi } from 'vitest'
import type { ApiClient } from '@/core/http/api-client'
import type { Loss } from '@/core/saving/until-answered'
import { testMarket, type Who } from './sandbox.fixture'

export interface NewRecord {
  who: Who
  path: string
  /** `other` is the same record but for one field, which its list tells. */
  add: (api: ApiClient, other: boolean) => Promise<unknown>
  rows: (api: ApiClient) => Promise<readonly unknown[]>
}

async function ready({ who, path, rows }: NewRecord, mishap: 'fail' | 'failAfterWrite') {
  vi.spyOn(console, 'info').mockImplementation(() => {})
  const market = testMarket()
  const [{ api }, { api: colleague }] = [await market.signIn(who), await market.signIn(who)]
  const before = (await rows(colleague)).length
  await market.control({ [mishap]: { path, method: 'POST', status: 504 } })
  return {
    api,
    colleague,
    async added() {
      colleague.forgetReads()
      return (await rows(colleague)).length - before
    },
  }
}

/** What holds for every kind of record that is made with `createNew`. */
export function testNewRecords(kinds: Record<string, NewRecord>) {
  test.each(Object.entries(kinds))('%s whose answer was lost is found, and not made again', async (_, kind) => {
    const { api, added } = await ready(kind, 'failAfterWrite')
    await api.once(() => kind.add(api, false), { waitOut: ({ failure }) => Promise.reject(failure) })
    expect(await added()).toBe(1)
  })

  test.each(Object.entries(kinds))("%s that never arrived is not taken for a colleague's", async (_, kind) => {
    const { api, colleague, added } = await ready(kind, 'fail')
    const stands: Loss['stands'][] = []
    const adding = api.once(() => kind.add(api, false), {
      async waitOut(loss) {
        stands.push(loss.stands)
        if (stands.length > 1) throw loss.failure
        await kind.add(colleague, true)
        return 'waited'
      },
    })
    await expect(adding).rejects.toMatchObject({ unknownOutcome: true })
    expect(stands).toEqual([undefined, expect.stringMatching(/./)])
    expect(await added()).toBe(1)
  })
}
