import { create } from 'zustand'

export const useRefreshes = create(() => 0)

/** The person has filtered or refreshed: lists that keep their order take the one that they would open in. */
export const sortAnew = () => useRefreshes.setState(count => count + 1)
