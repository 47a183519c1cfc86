import { create } from 'zustand'
import type { Address } from '@/core/routes/address'

interface FrameBadges {
  /** The bell in the top bar: the inbox it opens and how many are unread. Without one no bell is drawn. */
  bell: { href: Address; unread: number } | null
  /** What waits behind an entry of the menus, by the entry's id: `{ 'merchant.orders': 3 }`. */
  counts: Readonly<Record<string, number>>
}

/** The frame only draws these. Whoever counts writes them: `useFrameBadges.setState({ bell, counts })`. */
export const useFrameBadges = create<FrameBadges>(() => ({ bell: null, counts: {} }))
