// `npm start`: installs what is missing and starts the app with its sandbox behind it, at one address.
import { spawn } from 'node:child_process'
import { installPackages, root } from './install.mjs'

installPackages()
spawn('npx', ['--no-install', 'vite', ...process.argv.slice(2)], { cwd: root, stdio: 'inherit' })
