import { create } from 'zustand'
import type { SecureUploadedFile } from '@/core/files/secure-files'
import { fitting } from '@/core/storage/kept-shape'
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
authController.onPersonChange(() => useDrafts.setState({}, true))

const chatDraftOf = (key: string) => useDrafts.getState()[key] ?? { ...blank, ...fitting(blank, kept(key).read()) }

/** What is typed and attached in a conversation and not yet sent. */
export function useChatDraft(key: string) {
  useDrafts(drafts => drafts[key])
  return chatDraftOf(key)
}

export function changeChatDraft(key: string, change: (now: ChatDraft) => Partial<ChatDraft>) {
  const now = chatDraftOf(key)
  const draft = { ...now, ...change(now) }
  useDrafts.setState({ [key]: draft })
  kept(key).keep(draft)
}
