// `npm run build`: makes the files for a real server, in release/. vite.config.ts checks the settings first.
import { installPackages, run } from './install.mjs'

await installPackages()
process.exitCode = run('vite', ['build', ...process.argv.slice(2)])
