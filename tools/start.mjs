// `npm start`: installs what is missing and starts the app with its sandbox behind it, at one address.
import { installPackages, run } from './install.mjs'

await installPackages()
process.exitCode = run('vite', process.argv.slice(2))
