import { customerFavoritesRepository } from '@/data/favorites/favorites-repository'

/**
 * Follows a provider, or ends that: whichever was asked for, whatever another device did meanwhile. On a bad line a
 * wish often arrives and only its answer is lost.
 */
export async function setProviderFollowed(id: string, wanted: boolean) {
  const favorites = customerFavoritesRepository
  // What is gone already counts as done, so this may be asked twice.
  if (!wanted) return favorites.unfollowProvider(id).catch(() => favorites.unfollowProvider(id))
  try {
    const follows = await favorites.toggleProviderFollow(id)
    // Another device had followed it, and that was taken back.
    if (!follows) await favorites.toggleProviderFollow(id)
  } catch (error) {
    const { providers } = await favorites.getFavorites()
    if (!providers.some(one => one.id === id)) throw error
  }
}
