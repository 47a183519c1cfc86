/** The first segments of each console's addresses. They say which page table to fetch for an address. */
export const consoleAreas = {
  merchant: ['merchant'],
  workshop: ['workshop'],
  provider: ['provider-onboarding', 'product-imports', 'organization', 'warehouse'],
  driver: ['driver'],
  office: ['admin', 'finance', 'support'],
} as const

export type ConsoleName = keyof typeof consoleAreas

export const consoleNames = Object.keys(consoleAreas) as ConsoleName[]

export const consoleOf = (path: string) =>
  consoleNames.find(name => consoleAreas[name].some(area => area === path.split('/')[1]))
