import type { ListingBranch } from '@/data/merchant/listings/catalog-models'
import { MerchantListingsRepository } from '@/data/merchant/listings/merchant-listings-repository'
import { signedInAs, type Who } from '@/data/sandbox.fixture'

/** Somebody of the largest store. */
export async function inStore(who: Who = 'merchantOwner') {
  const client = await signedInAs(who)
  const repositoryOver = (api: typeof client.api) => new MerchantListingsRepository(api)
  const repository = repositoryOver(client.api)
  const branches = await repository.getMerchantProductBranches([], { includeAllBranches: true })
  const writes = (path: string) => client.sent.filter(call => call.method !== 'GET' && call.path === path)
  return { ...client, repository, repositoryOver, branches, branch: branches[0] as ListingBranch, writes }
}

export const newPicture = () => ({ name: 'part.jpg', base64: btoa('a picture') })
