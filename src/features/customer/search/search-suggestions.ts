import { useEffect, useState } from 'react'
import { searchHistoryStore } from '@/core/search/search-history-store'
import type { MarketplaceSearchFacets } from '@/data/marketplace/search/catalog-search'

/** What the customer searched for lately on this device. Guests leave no trace and see none. */
export function useRecentSearches(isCustomer: boolean) {
  const [searches, setSearches] = useState<readonly string[]>([])
  // A full device keeps no new searches; nothing else depends on that.
  const show = (change: Promise<readonly string[]>) => void change.then(setSearches, () => {})

  useEffect(() => {
    if (isCustomer) searchHistoryStore.read().then(setSearches, () => {})
  }, [isCustomer])

  return {
    searches: isCustomer ? searches : [],
    add: (text: string) => isCustomer && text.trim() && show(searchHistoryStore.add(text)),
    remove: (text: string) => show(searchHistoryStore.remove(text)),
    clear: () => show(searchHistoryStore.clear().then(() => [])),
  }
}

/** The categories and brands with the most of the found offers. */
export function popularSearches({ categories, brands }: MarketplaceSearchFacets) {
  const names = [...categories, ...brands].sort((one, other) => other.count - one.count).map(one => one.displayName)
  const plain = names.map(name => name.toLowerCase())
  return names.filter((name, index) => name && plain.indexOf(plain[index] ?? '') === index).slice(0, 8)
}
