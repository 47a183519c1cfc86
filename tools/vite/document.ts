import { createHash } from 'node:crypto'
import type { Plugin, Rollup } from 'vite'
import { consoleAreas, consoleNames } from '../../src/app/router/consoles'
import { readConfig } from '../../src/core/config'
import { readTileSource } from '../../src/shell/map/tile-source'
import { firstFiles } from './first-files'
import { filesHolding, kitOf, pageFilesOf } from './page-files'

/**
 * Finishes the built page: the stylesheet's link moves behind the splash, so that the splash is painted before it has
 * come; what the first page needs is asked for together with the app's own files; and the content security policy gets the
 * hashes of the inline scripts and styles as they stand in the end.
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
      const emit = (name: string, source: string) => this.getFileName(this.emitFile({ type: 'asset', name, source }))
      html = html
        .replace('</body>', `${sheets.join('')}  </body>`)
        .replace(
          '</head>',
          `  <script>${earlyRequests(html, bundle, readConfig(env, '').baseUrl, emit)}</script>\n  </head>`,
        )
      page.source = html.replace('<meta charset="utf-8" />', `$&\n    ${policy(html, env)}`)
    },
  }
}

/**
 * `brintova.first` is what the app has left for its next start: "guest", "person", or nothing for a new visitor.
 * A console's files go in three waves (kit, page, frame), so that the line is not idle while the app starts and the
 * later ones do not hold up the first.
 */
function earlyRequests(
  html: string,
  bundle: Rollup.OutputBundle,
  api: string,
  emit: (name: string, source: string) => string,
) {
  const notYet = (files: string[]) => files.filter(file => !html.includes(file)).map(file => `/${file}`)
  const filesOf = (modules: string[]) => notYet(filesHolding(bundle, new Set(modules)))
  const known = filesOf(firstFiles.known)
  const beside = (files: string[]) => files.filter(file => !known.includes(file))
  const frame = filesOf([...firstFiles.frame, ...firstFiles.session])
  const customer = notYet(kitOf('customer', bundle))
  // By the first segment of the address, so that a console's page does not wait for its table and then for its kit.
  const byArea = consoleNames.map(name => {
    const kit = beside(notYet(kitOf(name, bundle)))
    const early = [...(html.match(/\/assets\/[^"]+/g) ?? []), ...known, ...kit]
    return {
      areas: consoleAreas[name],
      kit,
      pageFiles: `/${emit(`${name}-pages.json`, pageFilesOf(name, bundle, early))}`,
      frame: beside(frame).filter(file => !kit.includes(file)),
    }
  })
  return `{
    window.nextFiles = ${JSON.stringify([...new Set([...frame, ...filesOf(firstFiles.menuIcons), ...customer])])}
    let first
    try { first = localStorage.getItem('brintova.first') } catch {}
    const isHome = ['/', '/marketplace'].includes(location.pathname)
    const area = ${JSON.stringify(byArea)}.find(({ areas }) => areas.includes(location.pathname.split('/')[1]))
    const own = isHome ? ${JSON.stringify(beside(filesOf(firstFiles.home)))} : area?.kit ?? ${JSON.stringify(beside(customer))}
    const request = href => new Promise(onload => {
      const kind = href.endsWith('.css') ? { rel: 'preload', as: 'style' } : { rel: 'modulepreload' }
      document.head.append(Object.assign(document.createElement('link'), { ...kind, crossOrigin: '', href, onload }))
    })
    for (const href of first ? ${JSON.stringify(known)} : ${JSON.stringify(filesOf(firstFiles.visitor))}) request(href)
    const requestAll = files => Promise.all(files.map(request))
    const kit = first && requestAll(own)
    if (first === 'person' && area && !navigator.serviceWorker?.controller) {
      Promise.all([fetch(area.pageFiles).then(reply => reply.json()), kit])
        .then(([{ files, pages }]) => requestAll(pages.find(([path]) => location.pathname.match(path))[1].map(at => files[at])))
        .then(() => requestAll(area.frame))
        .catch(() => {})
    }
    if (first === 'guest' && isHome) {
      const { href } = new URL('${api}/listings/customer-home', location)
      const headers = { Accept: 'application/json', 'X-Locale': 'ar', 'Accept-Language': 'ar' }
      window.earlyReply = { href, reply: fetch(href, { headers }) }
      earlyReply.reply.catch(() => {})
    }
  }`
}

function policy(html: string, env: Record<string, string>) {
  const hashes = (tag: string) =>
    Array.from(html.matchAll(new RegExp(`<${tag}>([\\s\\S]*?)</${tag}>`, 'g')), ([, text = '']) => {
      return `'sha256-${createHash('sha256').update(text).digest('base64')}'`
    }).join(' ')
  const { baseUrl, realtimeWebSocketUrl } = readConfig(env, 'http://localhost')
  const isOwnServer = baseUrl.startsWith('http://localhost/')
  const servers = isOwnServer ? '' : ` ${new URL(baseUrl).origin} ${new URL(realtimeWebSocketUrl).origin}`
  // The map asks a tile server of its own why a tile is missing.
  const { url } = readTileSource(env)
  const tiles = url.match(/^https:\/\/[^/]+/)?.[0].replace('{s}', '*')
  // Where Firebase gives out the push token.
  const push = env.PUSH_PROJECT_ID
    ? ' https://firebaseinstallations.googleapis.com https://fcmregistrations.googleapis.com'
    : ''
  const rules = {
    // Firefox asks this rule about files that are fetched ahead. What the app never loads is named below it.
    'default-src': "'self'",
    'child-src': "'none'",
    'media-src': "'none'",
    'object-src': "'none'",
    'script-src': `'self' ${hashes('script')}`,
    'style-src': `'self' ${hashes('style')}`,
    'font-src': "'self'",
    // Merchants keep pictures of their parts on servers of their own.
    'img-src': "'self' data: blob: https:",
    'connect-src': `'self'${servers}${push}${tiles ? ` ${tiles}` : ''}`,
    'manifest-src': "'self'",
    'worker-src': "'self'",
    'base-uri': "'none'",
    'form-action': "'none'",
  }
  const text = Object.entries(rules).map(([name, value]) => `${name} ${value}`)
  return `<meta http-equiv="Content-Security-Policy" content="${text.join('; ')}" />`
}
