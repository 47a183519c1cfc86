import { useQuery } from '@tanstack/react-query'
import { useEffect, useMemo, useRef, useState } from 'react'
import type { Address } from '@/core/routes/address'
import { currentEntry, go } from '@/core/routes/go'
import { useAuth } from '@/data/auth/auth-controller'
import { searchPlaceQuery } from '@/data/marketplace/search/catalog-queries'
import { selectedVehicleQuery } from '@/data/vehicles/vehicles-queries'
import { catalogSearch, readFilters, type SearchFilters, writeFilters } from './filters/search-filters'

const path = '/marketplace/search'

/** The history entry in which this page last wrote its search. */
let written: string | undefined

/** Changes when another link to the page was followed, not when the page itself writes its search into the address. */
export function useArrival() {
  const { name } = currentEntry()
  const arrival = useRef(name)
  // The address may name the next page already, while the file of that one is on its way.
  if (location.pathname === path && name !== written) arrival.current = name
  return arrival.current
}

export interface Category {
  id: string | null
  name: string | null
}

/** What is looked for: the page's own state, which the address repeats so that it can be shared and found again. */
export function useMarketSearch(category: Category) {
  const isCustomer = useAuth(state => state.canAccessCustomerArea)
  const { data: place } = useQuery({ ...searchPlaceQuery(), enabled: isCustomer })
  // The device knows it at once, save a new one, where the offers found without it would only be thrown away.
  const { data: car, isPending: isCarPending } = useQuery({ ...selectedVehicleQuery(), enabled: isCustomer })
  const [asked, setAsked] = useState(() => {
    const query = new URLSearchParams(location.search)
    return { q: query.get('q')?.trim() ?? '', filters: readFilters(query), chosenHere: currentEntry().name === written }
  })

  const search = useMemo(() => {
    const { q, chosenHere } = asked
    // What a link proposes gives way where no place is known; what the person left here is found as it was.
    const isLost = asked.filters.sortBy === 'nearest' && !place?.hasPosition && !chosenHere
    const filters: SearchFilters = isLost ? { ...asked.filters, sortBy: 'recommended' } : asked.filters
    return { q, filters, question: catalogSearch(q, filters, { isCustomer, categoryId: category.id }) }
  }, [asked, place, isCustomer, category.id])

  const text = useRef(asked.q)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const now = useRef(search)
  now.current = search

  /** Searches for what stands in the field, with these filters. */
  function look(filters = now.current.filters) {
    clearTimeout(timer.current)
    timer.current = undefined
    if (location.pathname !== path) return
    const q = text.current.trim()
    const query = new URLSearchParams(writeFilters(filters))
    if (q) query.set('q', q)
    if (category.id) query.set('categoryId', category.id)
    if (category.name) query.set('categoryName', category.name)
    const address: Address = String(query) ? `${path}?${query}` : path
    if (address !== location.pathname + location.search) go(address, { replace: true })
    written = currentEntry().name
    setAsked({ q, filters, chosenHere: true })
  }

  /** One letter alone finds everything and says nothing. */
  function lookForTyped() {
    timer.current = undefined
    if (text.current.trim().length !== 1) look()
  }

  useEffect(() => () => clearTimeout(timer.current), [])

  return {
    ...search,
    isCustomer,
    place,
    car,
    isReady: !isCustomer || (place !== undefined && !isCarPending),
    look,
    /** Takes what is typed, and searches once the person rests. */
    type(typed: string) {
      text.current = typed
      clearTimeout(timer.current)
      timer.current = setTimeout(lookForTyped, 280)
    },
    /** Searches now for what was typed last: nothing may change the address while a question is open. */
    settle() {
      if (timer.current === undefined) return
      clearTimeout(timer.current)
      lookForTyped()
    },
    submit(typed: string) {
      text.current = typed
      look()
    },
  }
}
