/*
 * Answers the frames of one live connection. It greets the app, sends a beat every 20 seconds, and
 * once a token is accepted puts a line into the `liveLines` set, through which other code sends
 * events or ends the connection. Before that, subscriptions have no effect.
 */
import { randomUUID } from 'node:crypto'
import { type LiveLine, liveLines } from './live'
import { isRecord, textOf } from './reply'
import { readAccessToken } from './sessions'
import type { World } from './world'

export interface LiveConnection {
  /** A frame from the app. */
  receive(frame: string): void
  /** To be called when the connection is gone. */
  closed(): void
}

/** The server's side of one connection of the live channel, whatever carries its frames. */
export function answerLive(world: World, send: (frame: string) => void, close: () => void): LiveConnection {
  let line: LiveLine | undefined
  const beat = setInterval(() => send('2'), 20_000)
  // The timer alone must not keep the process running.
  beat.unref?.()

  // May run twice, as when the carrier reports a close that `end` began: the second run finds
  // nothing left to clear.
  function closed() {
    clearInterval(beat)
    if (line) liveLines(world).delete(line)
    line = undefined
  }

  function accept(token: string) {
    const { person, session } = readAccessToken(world, token)
    // A second token on the same connection replaces the line but keeps its conversations.
    if (line) liveLines(world).delete(line)
    line = {
      personId: person.id,
      sessionId: session.id,
      conversations: line?.conversations ?? new Set(),
      send,
      end() {
        send('41/realtime')
        closed()
        close()
      },
    }
    liveLines(world).add(line)
    send(`40/realtime,${JSON.stringify({ sid: session.id })}`)
  }

  send(`0${JSON.stringify({ sid: randomUUID() })}`)
  return {
    closed,
    receive(frame) {
      if (frame === '2') send('3')
      else if (frame.startsWith('40/realtime,')) {
        const sent = readJson(frame)
        try {
          accept(isRecord(sent) ? textOf(sent.token) : '')
        } catch {
          // A refused token also ends a line that an earlier token had opened here.
          send(`44/realtime,${JSON.stringify({ message: 'Unauthorized' })}`)
          closed()
          close()
        }
      } else if (frame.startsWith('42/realtime,')) {
        const sent = readJson(frame)
        const [event, data] = Array.isArray(sent) ? sent : []
        if (event === 'conversation.subscribe' && isRecord(data)) line?.conversations.add(textOf(data.conversationId))
      }
    },
  }
}

function readJson(frame: string): unknown {
  try {
    return JSON.parse(frame.slice(frame.indexOf(',') + 1))
  } catch {
    return null
  }
}
