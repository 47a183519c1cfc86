// Adds itself, as account-texts does: a page that needs more than the start texts imports these files for their effect.
import { areasTexts } from './arabic/areas'
import { addTexts } from './texts'

addTexts('ar', areasTexts)
