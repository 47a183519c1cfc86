// What registering, the choice of a place on the map and closed pages say.
import { accountTexts } from './arabic/account'
import { addTexts } from './texts'

addTexts('ar', accountTexts)
