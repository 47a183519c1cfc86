import { perWorld } from '../server/world'
import { castId } from './people'

/** What people have in the platform's own wallet. */
export const wallets = perWorld(() => new Map([[castId('customer'), 25_000]]))
