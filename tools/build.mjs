// `npm run build`: makes the files for a real server, in release/. vite.config.ts checks the settings first.
import { spawnSync } from 'node:child_process'
import { installPackages, root } from './install.mjs'

installPackages()
const command = ['--no-install', 'vite', 'build', ...process.argv.slice(2)]
process.exit(spawnSync('npx', command, { cwd: root, stdio: 'inherit' }).status ?? 1)
