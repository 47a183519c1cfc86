// What nobody waits for: loaded once the first page is in use, so that it does not stand in that page's way.
import '@/data/cart/guest-cart'
import { queryClient } from '@/data/query/query-client'
import { localeController } from '@/data/translations/locale-controller'
import { loadWhenLineIsBack } from '@/shell/page/load-when-line-is-back'
import { loadFonts } from './fonts'
import { followSignIn } from './notifications/follow-sign-in'
import { prefetchNextFiles, startOfflineFiles } from './offline/offline-files'

followSignIn()
loadWhenLineIsBack(queryClient)
void localeController.start()
void loadFonts()
prefetchNextFiles()
if (!CSS.supports('overflow-anchor', 'none')) import('./router/scroll-anchoring').catch(() => {})
// Later still, since the service worker fetches many files at once.
if (import.meta.env.PROD) setTimeout(startOfflineFiles, 3000)
