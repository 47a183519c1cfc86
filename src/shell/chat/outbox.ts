import type { QueryKey } from '@tanstack/react-query'
import { useLayoutEffect, useMemo } from 'react'
import { create } from 'zustand'
import type { SecureUploadedFile } from '@/core/files/secure-files'
import { ApiException, UserFacingError } from '@/core/http/api-exception'
import { isUnsent, turnedAway } from '@/core/saving/until-answered'
import { fitting } from '@/core/storage/kept-shape'
import { within } from '@/core/time/within'
import { authController } from '@/data/auth/auth-controller'
import { personalDraft } from '@/data/auth/personal-draft'
import { queryClient } from '@/data/query/query-client'
import { runWrite } from '@/data/query/run-write'
import { showSnack } from '@/ui/feedback/snack'
import { type ChatDraft, changeChatDraft } from './chat-drafts'
import { newMessageStamp } from './message-stamp'
import type { SentMessage } from './sent-messages'

/** How the messages of one conversation reach the server. */
export interface Carrier {
  /** Must give the server the `stamp`, by which a second try is known. */
  send: (text: string, files: readonly SecureUploadedFile[], stamp: string) => Promise<unknown>
  /** Said before the reason of a refusal. */
  failed: string
  /** The beginnings of the only query keys that a message makes stale; without them, everything reloads. */
  stale?: readonly QueryKey[]
}

interface Kept {
  messages: readonly SentMessage[]
}

const kept = (key: string) => personalDraft<Kept>(`brintova.chat-outbox.${key}`)
const carriers = new Map<string, Carrier>()
const onScreen = new Set<string>()
const underWay = new Map<string, Promise<void>>()
const lastShown = new Map<string, string | undefined>()

// Outside the page, so that a message that was sent goes out also when its writer has moved on.
const useOutbox = create<Record<string, readonly SentMessage[]>>(() => ({}))
authController.onPersonChange(() => useOutbox.setState({}, true))

const none: readonly SentMessage[] = []

const messagesIn = (key: string) => useOutbox.getState()[key] ?? restored(key)

/** Whatever was on its way when the page was reloaded may have arrived or not. */
const restored = (key: string): readonly SentMessage[] =>
  (fitting<Kept>({ messages: none }, kept(key).read()).messages ?? none).map(one =>
    one.state === 'sending' ? { ...one, state: 'unconfirmed' } : one,
  )

function change(key: string, how: (now: readonly SentMessage[]) => readonly SentMessage[]) {
  const messages = how(messagesIn(key))
  useOutbox.setState({ [key]: messages })
  kept(key).keep({ messages: messages.some(one => !one.seenAs) ? messages : none })
}

const update = (key: string, stamp: string, changes: Partial<SentMessage>) =>
  change(key, now => now.map(one => (one.stamp === stamp ? { ...one, ...changes } : one)))

/** What was sent from this device, with the state of each message. */
export function useSentMessages(key = '') {
  const inMemory = useOutbox(outbox => outbox[key])
  return useMemo(() => inMemory ?? restored(key), [inMemory, key])
}

/** The conversation is on screen. What is sent in it travels by its `carrier`, also after its writer has moved on. */
export function useCarrier(key: string, carrier: Carrier) {
  useLayoutEffect(() => void carriers.set(key, carrier))
  useLayoutEffect(() => {
    onScreen.add(key)
    return () => void onScreen.delete(key)
  }, [key])
}

/** The conversation as it is on screen: the last message that the server has sent, and which of them are from here. */
export function noteShown(key: string, lastId: string | undefined, recognised: ReadonlyMap<string, string>) {
  lastShown.set(key, lastId)
  const newIds = new Map([...recognised].map(([id, stamp]) => [stamp, id]))
  if (messagesIn(key).some(one => !one.seenAs && newIds.has(one.stamp)))
    change(key, now => now.map(one => ({ ...one, seenAs: one.seenAs ?? newIds.get(one.stamp) })))
}

/**
 * Puts a message into the conversation and sends it, after those before it. The same words again are a second try as
 * long as nobody knows whether they arrived, and a new message from then on.
 */
export function sendMessage(key: string, { text, files }: ChatDraft) {
  const last = messagesIn(key).at(-1)
  const ids = (all: ChatDraft['files']) => all.map(file => file.id).join()
  const mayBeRetried = last && ['unconfirmed', 'unsent'].includes(last.state) && !last.seenAs
  if (mayBeRetried && last.text === text && ids(last.files) === ids(files)) return sendAgain(key, last)
  const stamp = newMessageStamp()
  change(key, now => [...now, { stamp, text, files, state: 'sending', after: lastShown.get(key) }])
  return deliver(key, stamp)
}

export function sendAgain(key: string, { stamp, state }: SentMessage) {
  update(key, stamp, { state: 'sending' })
  return deliver(key, stamp, state === 'unconfirmed')
}

export const dropMessage = (key: string, stamp: string) => change(key, now => now.filter(one => one.stamp !== stamp))

/** Puts a refused message back where it was written, before whatever stands there by now. */
export function editMessage(key: string, { stamp, text, files }: SentMessage) {
  changeChatDraft(key, now => ({
    text: [text, now.text].filter(Boolean).join('\n'),
    files: [...files, ...now.files],
  }))
  dropMessage(key, stamp)
}

function deliver(key: string, stamp: string, mayHaveArrived = false) {
  const delivery = (underWay.get(key) ?? Promise.resolve()).then(() => carry(key, stamp, mayHaveArrived))
  underWay.set(key, delivery)
  return delivery
}

async function carry(key: string, stamp: string, mayHaveArrived: boolean) {
  const find = () => useOutbox.getState()[key]?.find(one => one.stamp === stamp)
  const message = find()
  const carrier = carriers.get(key)
  if (!message || !carrier) return
  const { send, failed, stale } = carrier
  try {
    await runWrite(() => send(message.text, message.files, stamp), { stale })
    if (find()) update(key, stamp, { state: 'sent' })
  } catch (error) {
    const unknown = error instanceof ApiException ? error.unknownOutcome : undefined
    if (unknown) {
      await readConversation(stale)
    }
    // Another person uses the app by now, or the message was seen where it belongs.
    if (!find() || find()?.seenAs) return
    const reason = failed + UserFacingError.message(error)
    const { statusCode = 0 } = error instanceof ApiException ? error : {}
    const hasStayed = error instanceof ApiException && isUnsent(error)
    const isUnsure = unknown || (mayHaveArrived && (hasStayed || turnedAway.includes(statusCode)))
    update(key, stamp, { state: isUnsure ? 'unconfirmed' : hasStayed ? 'unsent' : 'refused', reason })
    if (!onScreen.has(key))
      showSnack(isUnsure ? 'لم يتأكد وصول رسالتك. افتح المحادثة للتحقق.' : reason, { tone: 'danger' })
  }
}

/** Most lost answers belong to a message that has arrived. It shows as being sent until that is known. */
const readConversation = (stale: Carrier['stale'] = [[]]) =>
  within(
    5000,
    Promise.all(
      stale.map(queryKey => queryClient.refetchQueries({ queryKey, type: 'active' }, { cancelRefetch: false })),
    ),
  ).catch(() => {})
