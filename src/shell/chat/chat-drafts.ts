import { create } from 'zustand'
import type { SecureUploadedFile } from '@/core/files/secure-files'
import { authController } from '@/data/auth/auth-controller'
import { personalDraft } from '@/data/auth/personal-draft'

export interface ChatDraft {
  text: string
  files: readonly SecureUploadedFile[]
}

const blank: ChatDraft = { text: '', files: [] }
const kept = (key: string) => personalDraft<ChatDraft>(`brintova.chat-draft.${key}`)

// Outside the composer, so that an upload or a reply that ends after the person has moved on finds its own conversation.
const useDrafts = create<Record<string, ChatDraft>>(() => ({}))
const useSending = create<Record<string, boolean>>(() => ({}))
authController.onPersonChange(() => {
  useDrafts.setState({}, true)
  useSending.setState({}, true)
})

export const chatDraftOf = (key: string) => useDrafts.getState()[key] ?? { ...blank, ...kept(key).read() }

/** What is typed and attached in a conversation and not yet sent. */
export function useChatDraft(key: string) {
  useDrafts(drafts => drafts[key])
  return { ...chatDraftOf(key), sending: useSending(sending => sending[key] ?? false) }
}

export function changeChatDraft(key: string, change: (now: ChatDraft) => Partial<ChatDraft>) {
  const now = chatDraftOf(key)
  const draft = { ...now, ...change(now) }
  useDrafts.setState({ [key]: draft })
  kept(key).keep(draft)
}

/** Sends a draft, and takes out of it what was sent and nothing else: the person may have typed on meanwhile. */
export async function sendChatDraft(key: string, sent: ChatDraft, send: () => Promise<unknown>) {
  useSending.setState({ [key]: true })
  try {
    await send()
    changeChatDraft(key, ({ text, files }) => ({
      text: text === sent.text ? '' : text,
      files: files.filter(file => !sent.files.some(({ id }) => id === file.id)),
    }))
  } finally {
    useSending.setState({ [key]: false })
  }
}
