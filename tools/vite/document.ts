import { createHash } from 'node:crypto'
import type { Plugin } from 'vite'
import { readConfig } from '../../src/core/config'

const ownHosts = /^https?:\/\/localhost(:\d+)?$/

/**
 * Finishes the built page: the stylesheet's link moves behind the splash, so that the splash is painted before it has
 * come, and the content security policy gets the hashes of the inline script and style as they stand in the end.
 */
export function finishDocument(env: Record<string, string>): Plugin {
  return {
    name: 'finish-document',
    apply: 'build',
    enforce: 'post',
    generateBundle(_options, bundle) {
      const page = bundle['index.html']
      if (page?.type !== 'asset') return
      let html = String(page.source)
      const sheets = html.match(/ *<link rel="stylesheet"[^>]*>\n/g) ?? []
      for (const sheet of sheets) html = html.replace(sheet, '')
      html = html.replace('</body>', `${sheets.join('')}</body>`)
      page.source = html.replace('<meta charset="utf-8" />', `$&\n    ${policy(html, env)}`)
    },
  }
}

function policy(html: string, env: Record<string, string>) {
  const hashes = (tag: string) =>
    Array.from(html.matchAll(new RegExp(`<${tag}>([\\s\\S]*?)</${tag}>`, 'g')), ([, text = '']) => {
      return `'sha256-${createHash('sha256').update(text).digest('base64')}'`
    }).join(' ')
  const { baseUrl, realtimeWebSocketUrl } = readConfig(env, 'http://localhost')
  const api = new URL(baseUrl).origin
  const servers = ownHosts.test(api) ? '' : ` ${api} ${realtimeWebSocketUrl}`
  const rules = {
    'default-src': "'none'",
    'script-src': `'self' ${hashes('script')}`,
    'style-src': `'self' ${hashes('style')}`,
    'font-src': "'self'",
    // Merchants keep pictures of their parts on servers of their own.
    'img-src': "'self' data: blob: https:",
    'connect-src': `'self'${servers}`,
    'manifest-src': "'self'",
    'worker-src': "'self'",
    'base-uri': "'none'",
    'form-action': "'none'",
  }
  const text = Object.entries(rules).map(([name, value]) => `${name} ${value}`)
  return `<meta http-equiv="Content-Security-Policy" content="${text.join('; ')}" />`
}
