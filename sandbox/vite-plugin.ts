import { getRequestListener } from '@hono/node-server'
import { RESPONSE_ALREADY_SENT } from '@hono/node-server/utils/response'
import type { Plugin, PreviewServer, ViteDevServer } from 'vite'
import { WebSocketServer } from 'ws'
import { createSandbox, worldNameIn } from './app'
import { offeredCast, oneTimeCode } from './seed/people'

/** Puts the sandbox behind the app, at the same address, in Vite's dev and preview servers. */
export function sandbox(): Plugin {
  return { name: 'sandbox', configureServer: serve, configurePreviewServer: serve }
}

function serve(server: ViteDevServer | PreviewServer) {
  const market = createSandbox()

  const answer = getRequestListener(
    async (request, { outgoing }) => {
      try {
        return await market.fetch(request)
      } catch {
        // Whatever went wrong, the caller sees what a broken line looks like.
        outgoing.destroy()
        return RESPONSE_ALREADY_SENT
      }
    },
    { overrideGlobalObjects: false },
  )
  server.middlewares.use((request, response, next) => {
    if (request.url?.startsWith('/api/v1/')) answer(request, response)
    else next()
  })

  const sockets = new WebSocketServer({ noServer: true })
  server.httpServer?.on('upgrade', (request, socket, head) => {
    // Vite's own connections name a protocol; the app's live channel never does.
    if (request.headers['sec-websocket-protocol']) return
    sockets.handleUpgrade(request, socket, head, line => {
      const connection = market.connect(
        frame => line.send(frame),
        () => line.close(),
        worldNameIn(request.headers.cookie),
      )
      line.on('message', frame => connection.receive(String(frame)))
      // Without a listener, one malformed frame would end the whole process.
      line.on('error', () => line.terminate())
      line.on('close', connection.closed)
    })
  })

  const { printUrls } = server
  server.printUrls = () => {
    printUrls()
    server.config.logger.info(`\n${peopleTable()}\n`)
  }
}

/** Who can sign in. The names stand last, since terminals place Arabic text as they please. */
function peopleTable() {
  const rows = offeredCast.map(([phone, name, label]) => `  ${phone}  ${label.padEnd(36)} ${name}`)
  return [`  Sign in as (one-time code ${oneTimeCode} for all):`, ...rows].join('\n')
}
