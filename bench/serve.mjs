// Serves a built web app as a production host would: HTTP/2 over TLS, brotli or gzip,
// long cache for hashed files, SPA fallback. Can also proxy paths or a whole server
// (to put an API or a server-rendered app behind the same edge).
//
//   node serve.mjs --port 7001 --dir ../dist --proxy /api=http://127.0.0.1:8001
//   node serve.mjs --port 7002 --upstream http://127.0.0.1:3000
//   node serve.mjs --port 7000 --ideal      the reference pages: / (static HTML), /spa (tiny script + JSON)
//
// Every server also has /bench/products.json and /bench/img/N.jpg, the data all targets share.
import { execFileSync } from 'node:child_process'
import fs from 'node:fs'
import http from 'node:http'
import http2 from 'node:http2'
import os from 'node:os'
import path from 'node:path'
import { fileURLToPath } from 'node:url'
import zlib from 'node:zlib'

const here = path.dirname(fileURLToPath(import.meta.url))

// One throwaway certificate for all servers on this machine; web-vitals.mjs trusts its key.
export function certificate() {
  const dir = path.join(os.tmpdir(), 'bench-cert')
  const key = path.join(dir, 'key.pem')
  const cert = path.join(dir, 'cert.pem')
  if (!fs.existsSync(cert)) {
    const made = fs.mkdtempSync(`${dir}-`)
    execFileSync(
      'openssl',
      [
        'req',
        '-x509',
        '-newkey',
        'ec',
        '-pkeyopt',
        'ec_paramgen_curve:prime256v1',
        '-nodes',
        '-keyout',
        path.join(made, 'key.pem'),
        '-out',
        path.join(made, 'cert.pem'),
        '-days',
        '365',
        '-subj',
        '/CN=127.0.0.1',
        '-addext',
        'subjectAltName=IP:127.0.0.1',
      ],
      { stdio: 'ignore' },
    )
    try {
      fs.renameSync(made, dir)
    } catch {
      fs.rmSync(made, { recursive: true })
    } // another server was first
  }
  return { key: fs.readFileSync(key), cert: fs.readFileSync(cert) }
}

// 24 products whose texts differ as much as real ones, so that they compress like real ones. Always the same.
let seed = 42
const pick = list => {
  seed = (seed * 48271) % 2147483647
  return list[seed % list.length]
}
const things =
  'سماعة حقيبة مصباح غلاية ساعة حذاء كرسي لوحة شاحن قميص طاولة مروحة خلاط دراجة معطف سجادة مرآة كاميرا طابعة خيمة نظارة مكواة ستارة وسادة'.split(
    ' ',
  )
const traits =
  'لاسلكية خفيفة قوية كهربائية جديدة مستعملة صغيرة كبيرة قابلة_للطي جلدية خشبية معدنية قطنية ملونة سوداء زرقاء رمادية بيضاء'.split(
    ' ',
  )
const phrases = [
  'بحالة ممتازة',
  'مع ضمان لمدة سنة',
  'يشحن خلال يومين',
  'مناسب للاستعمال اليومي',
  'التسليم باليد في المدينة',
  'مع كل الملحقات',
  'السعر قابل للتفاوض',
  'صناعة محلية',
  'استعمال خفيف',
  'يمكن إرجاعه خلال أسبوع',
  'لم يستعمل من قبل',
  'الكمية محدودة',
  'سهل التنظيف',
  'هدية مناسبة',
  'فيه خدش بسيط',
  'يعمل على البطارية',
]
const shops = ['متجر النور', 'دكان البيت', 'سوق الحي', 'معرض الشرق', 'بيت الهدايا', 'مخزن المدينة']
const hex = n => Array.from({ length: n }, () => pick([...'0123456789abcdef'])).join('')
export const products = things.map((thing, i) => ({
  id: `${hex(8)}-${hex(4)}-4${hex(3)}-8${hex(3)}-${hex(12)}`,
  title: `${thing} ${pick(traits)} ${pick(traits)}`.replaceAll('_', ' '),
  description: `${pick(phrases)}، ${pick(phrases)}، ${pick(phrases)}.`,
  price: 10 + (seed % 900),
  currency: 'USD',
  rating: 3 + (seed % 20) / 10,
  stock: 1 + (seed % 12),
  shop: pick(shops),
  image: `/bench/img/${i + 1}.jpg`,
}))
export const image = fs.readFileSync(path.join(here, 'product.jpg'))

const css = `body{margin:0;font:16px system-ui,sans-serif;background:#f5f5f5}header{padding:12px 16px;background:#fff;font-size:20px;font-weight:700}
ul{list-style:none;margin:0;padding:8px;display:grid;grid-template-columns:1fr 1fr;gap:8px}li{background:#fff;border-radius:8px;overflow:hidden}
a{color:inherit;text-decoration:none}img{width:100%;height:auto;aspect-ratio:1;display:block}h2{font-size:14px;margin:8px;font-weight:500}p{margin:8px;font-weight:700}`
const page =
  body => `<!doctype html><html lang="ar" dir="rtl"><meta charset="utf-8"><meta name="viewport" content="width=device-width,initial-scale=1">
<title>السوق</title><link rel="icon" href="data:,"><style>${css}</style><header>السوق</header>${body}</html>`
const item = (p, i) =>
  `<li class="product"><a href="/p/${p.id}"><img src="${p.image}" width="400" height="400" alt=""${i < 4 ? '' : ' loading="lazy"'}><h2>${p.title}</h2><p>${p.price} $</p></a></li>`
const idealHtml = () => page(`<ul>${products.map(item).join('')}</ul>`)
const idealSpa = () =>
  page(
    `<ul id="l"></ul><script>const item=${item};fetch('/bench/products.json').then(r=>r.json()).then(d=>{l.innerHTML=d.products.map(item).join('')})</script>`,
  )

const types = {
  html: 'text/html; charset=utf-8',
  js: 'text/javascript; charset=utf-8',
  mjs: 'text/javascript; charset=utf-8',
  css: 'text/css; charset=utf-8',
  json: 'application/json',
  webmanifest: 'application/manifest+json',
  svg: 'image/svg+xml',
  png: 'image/png',
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  webp: 'image/webp',
  avif: 'image/avif',
  gif: 'image/gif',
  ico: 'image/x-icon',
  woff2: 'font/woff2',
  woff: 'font/woff',
  ttf: 'font/ttf',
  txt: 'text/plain',
  wasm: 'application/wasm',
}
const compressible = /^(text\/|application\/(json|javascript|manifest|wasm|transit)|image\/svg)/
const cache = new Map() // compressed copies, by key

function compress(body, accept, key) {
  const encoding = /\bbr\b/.test(accept) ? 'br' : /\bgzip\b/.test(accept) ? 'gzip' : ''
  if (!encoding || body.length < 500) return { body }
  const id = key && `${encoding} ${key}`
  if (id && cache.has(id)) return { encoding, body: cache.get(id) }
  // Built files are compressed ahead at the best level, answers made on the fly at a fast one.
  const out =
    encoding === 'br'
      ? zlib.brotliCompressSync(body, { params: { [zlib.constants.BROTLI_PARAM_QUALITY]: key ? 11 : 5 } })
      : zlib.gzipSync(body, { level: key ? 9 : 6 })
  if (id) cache.set(id, out)
  return { encoding, body: out }
}

function send(req, res, status, type, body, cacheControl, key, extra = {}) {
  const headers = { 'content-type': type, 'cache-control': cacheControl, ...extra }
  if (compressible.test(type) && !headers['content-encoding']) {
    const packed = compress(body, req.headers['accept-encoding'] || '', key)
    body = packed.body
    headers.vary = 'accept-encoding'
    if (packed.encoding) headers['content-encoding'] = packed.encoding
  }
  headers['content-length'] = body.length
  res.writeHead(status, headers)
  res.end(req.method === 'HEAD' ? undefined : body)
}

const hopByHop = new Set([
  'connection',
  'keep-alive',
  'transfer-encoding',
  'upgrade',
  'proxy-connection',
  'http2-settings',
  'content-length',
  'content-encoding',
  'vary',
])
function forward(req, res, origin) {
  const headers = {}
  for (const [k, v] of Object.entries(req.headers)) if (k[0] !== ':' && !hopByHop.has(k)) headers[k] = v
  headers.host = req.headers[':authority'] || req.headers.host
  headers['x-forwarded-proto'] = 'https'
  headers['accept-encoding'] = 'identity' // the edge compresses, the same way for every target
  if (req.headers['content-length']) headers['content-length'] = req.headers['content-length']
  const up = http.request(new URL(req.url, origin), { method: req.method, headers }, r => {
    const chunks = []
    r.on('data', c => chunks.push(c)).on('end', () => {
      const extra = {}
      for (const [k, v] of Object.entries(r.headers)) if (!hopByHop.has(k)) extra[k] = v
      const immutable = /immutable|max-age=[1-9]\d{6}/.test(r.headers['cache-control'] || '')
      if (r.statusCode === 304 || r.statusCode === 204) {
        res.writeHead(r.statusCode, extra)
        res.end()
        return
      }
      send(
        req,
        res,
        r.statusCode,
        r.headers['content-type'] || 'text/plain',
        Buffer.concat(chunks),
        r.headers['cache-control'] || 'no-cache',
        immutable && origin + req.url,
        extra,
      )
    })
  })
  up.on('error', e => send(req, res, 502, 'text/plain', Buffer.from(String(e)), 'no-store'))
  req.pipe(up)
}

export function serve({ port, dir, upstream, proxy = [], ideal = false }) {
  const root = dir && path.resolve(dir)
  const handler = (req, res) => {
    const url = new URL(req.url, 'https://127.0.0.1')
    const file = decodeURIComponent(url.pathname)
    if (file.startsWith('/bench/img/'))
      return send(req, res, 200, 'image/jpeg', image, 'public, max-age=31536000, immutable')
    if (file === '/bench/products.json')
      return send(req, res, 200, 'application/json', Buffer.from(JSON.stringify({ products, total: 240 })), 'no-cache')
    const rule = proxy.find(([prefix]) => file.startsWith(prefix))
    if (rule) return forward(req, res, rule[1])
    if (upstream) return forward(req, res, upstream)
    if (ideal)
      return send(
        req,
        res,
        200,
        types.html,
        Buffer.from(file === '/spa' ? idealSpa() : idealHtml()),
        'no-cache',
        `ideal${file}`,
      )
    let full = path.join(root, file)
    if (!full.startsWith(root) || !fs.existsSync(full) || fs.statSync(full).isDirectory()) {
      if (path.extname(file)) return send(req, res, 404, 'text/plain', Buffer.from('not found'), 'no-store')
      full = path.join(root, 'index.html') // SPA fallback
    }
    const hashed = /[-.][\w-]{8,}\.\w+$/.test(full) && !full.endsWith('.html')
    const tag = `"${fs.statSync(full).mtimeMs.toString(36)}"`
    if (req.headers['if-none-match'] === tag) {
      res.writeHead(304, { etag: tag })
      return res.end()
    }
    return send(
      req,
      res,
      200,
      types[path.extname(full).slice(1)] || 'application/octet-stream',
      fs.readFileSync(full),
      hashed ? 'public, max-age=31536000, immutable' : 'no-cache',
      full + tag,
      { etag: tag },
    )
  }
  const server = http2.createSecureServer({ ...certificate(), allowHTTP1: true }, handler)
  return new Promise(ok => server.listen(port, '127.0.0.1', () => ok(server)))
}

if (process.argv[1] === fileURLToPath(import.meta.url)) {
  const options = { proxy: [] }
  const args = process.argv.slice(2)
  while (args.length) {
    const flag = args.shift()
    if (flag === '--ideal') options.ideal = true
    else if (flag === '--proxy') options.proxy.push(args.shift().split(/=(.*)/s))
    else if (['--port', '--dir', '--upstream'].includes(flag)) options[flag.slice(2)] = args.shift()
    else throw new Error(`unknown option ${flag}`)
  }
  await serve(options)
  console.log(`https://127.0.0.1:${options.port}/`)
}
