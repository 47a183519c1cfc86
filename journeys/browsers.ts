import { existsSync } from 'node:fs'

/** For the few journeys that need what only a whole browser has, such as notifications or a camera. */
export const wholeChromium = process.env.CHROMIUM || '/usr/bin/chromium'

const shell = `${wholeChromium}-headless-shell`

/** The same engine without the browser around it, where that is installed: a journey costs half as much in it. */
export const lightChromium = existsSync(shell) ? shell : wholeChromium
