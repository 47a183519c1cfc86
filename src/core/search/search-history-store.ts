import { parsed, toTrimmed } from '@/core/read/read'
import { type KeyValueStore, keyValueStore } from '@/platform/key-value-store'

const key = 'marketplace_recent_searches_v1'

function parse(stored: unknown): string[] {
  const searches = parsed(stored)
  const texts = Array.isArray(searches) ? searches.map(toTrimmed) : []
  return texts.filter(Boolean).slice(0, 10)
}

const without = (searches: string[], query: string) =>
  searches.filter(search => search.toLowerCase() !== query.toLowerCase())

/** The last ten searches of this device, newest first. Every change answers the new list. */
export class SearchHistoryStore {
  constructor(private readonly store: KeyValueStore) {}

  read = async () => parse(await this.store.get(key))
  remove = (query: string) => this.change(searches => without(searches, query.trim()))
  clear = () => this.store.remove(key)

  async add(text: string) {
    const query = text.trim()
    return query ? this.change(searches => [query, ...without(searches, query)].slice(0, 10)) : this.read()
  }

  private async change(step: (searches: string[]) => string[]) {
    let searches: string[] = []
    await this.store.change(key, stored => {
      searches = step(parse(stored))
      return JSON.stringify(searches)
    })
    return searches
  }
}

export const searchHistoryStore = new SearchHistoryStore(keyValueStore)
