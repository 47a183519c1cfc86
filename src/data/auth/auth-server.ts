// What `AuthController` needs to reach the server, as one file that loads after the first page.
export { authErrorMessage, isAccountTypeConflict } from './auth-errors'
export { authRepository } from './auth-repository'
export { SignInPress } from './sign-in-press'
