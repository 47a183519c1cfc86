import { accountTexts } from './english/account'
import { adminTexts } from './english/admin'
import { areasTexts } from './english/areas'
import { addTexts } from './texts'

addTexts('en', { ...accountTexts, ...areasTexts, ...adminTexts })
