// What the sign-in, its code page and every phone field say.
import { signInTexts } from './arabic/sign-in'
import { addTexts } from './texts'

addTexts('ar', signInTexts)
