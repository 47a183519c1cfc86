export const allLevels = ['governorate', 'city', 'district', 'branch', 'provider'] as const
export type ProviderLevel = (typeof allLevels)[number]

/** Where a loaded record belongs, by name. A `provider` that is an identifier has its `providerName` beside it. */
export type ProviderPlace = { readonly [Level in ProviderLevel | 'providerName']?: string }

export type ProviderFilter = { [Level in ProviderLevel]?: string }

export const anyProvider = { governorate: 'ALL', city: 'ALL', district: 'ALL', branch: 'ALL', provider: 'ALL' }

export const isWithin = (place: ProviderPlace, filter: ProviderFilter, levels: readonly ProviderLevel[] = allLevels) =>
  levels.every(level => (filter[level] ?? 'ALL') === 'ALL' || filter[level] === place[level])
