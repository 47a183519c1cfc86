import { perWorld, type World } from './world'

/** One open connection of the live channel, after its token was accepted. */
export interface LiveLine {
  personId: string
  sessionId: string
  conversations: Set<string>
  send: (frame: string) => void
  /** Tells the app that the server has closed the channel, and closes it. */
  end: () => void
}

export const liveLines = perWorld(() => new Set<LiveLine>())

/** Sends an event to every open app of a person, or to everybody who follows a conversation. */
export function publish(
  world: World,
  to: { personId: string } | { conversationId: number | string },
  event: string,
  data: unknown = {},
) {
  const frame = `42/realtime,${JSON.stringify([event, data])}`
  const reached = [...liveLines(world)].filter(line =>
    'personId' in to ? line.personId === to.personId : line.conversations.has(String(to.conversationId)),
  )
  for (const line of reached) line.send(frame)
  return reached.length
}
