// Adds itself: a page that needs more than the start texts imports this file for its effect, or the app has
// waited for `loadAllTexts` before it shows the page.
import { accountTexts } from './arabic/account'
import { areasTexts } from './arabic/areas'
import { addTexts } from './texts'

addTexts('ar', { ...accountTexts, ...areasTexts })
