import { apiClient } from '@/core/http/api-client'
import { ApiException } from '@/core/http/api-exception'
import type { SentPosts } from '@/core/saving/press'
import { MovedOn } from '@/core/saving/until-answered'
import { writeMayHaveReachedServer } from '@/core/saving/write-or-confirm'
import type { FormDraft, SentForm } from '@/ui/fields/use-fields'

type Draft = Partial<Pick<FormDraft<never>, 'sent' | 'noteSent'>>

/** What a form knows of its presses, also of one before a reload. */
export class FormPress {
  /** What was sent, and nobody knows how it ended. The same values, pressed again, go on with it; others are a new press. */
  unclear: SentForm | undefined
  /** The press that the form waits for; none once its person has left. */
  private awaited = ''
  /** The press whose person has left its sheet. */
  private left = ''

  constructor(private readonly draft: () => Draft | undefined) {
    this.unclear = draft()?.sent?.()
  }

  /** Takes the place of the last press. `values` is a function, since files get their identifiers on the way. */
  begin(id: string, values: () => object, onlyLooks?: boolean) {
    const isSameSession = apiClient.watchSession()
    if (onlyLooks && this.unclear?.hasLeft) this.left = id
    const hasLeft = () => this.left === id
    const goesOn = this.unclear?.posts
    this.endLast()
    this.awaited = id
    const onSent = (posts: SentPosts) => {
      if (!isSameSession() || !(this.isAwaited(id) || this.isKept(id))) return
      this.unclear = { id, values: values(), posts, hasLeft: hasLeft() }
      this.draft()?.noteSent?.(this.unclear)
    }
    // Noted before anything is sent, so that whoever opens the form again can end this press.
    onSent(goesOn ?? {})
    return { name: id, goesOn, onSent, hasLeft, onlyLooks }
  }

  /** Nothing more of the last press is sent. */
  endLast() {
    if (this.unclear) apiClient.endPress(this.unclear.id)
  }

  isAwaited(id: string) {
    return this.awaited === id
  }

  /** The draft still holds what this press has sent. */
  isKept(id: string) {
    return this.draft()?.sent?.()?.id === id
  }

  /** Its page has closed. */
  leave() {
    this.awaited = ''
  }

  /** Its person waits no longer, which still holds when the form opens again. */
  leaveSheet() {
    this.left = this.awaited
    if (this.unclear) this.draft()?.noteSent?.({ ...this.unclear, hasLeft: true })
    this.leave()
  }

  /** The next press is a new one. */
  forget() {
    this.unclear = undefined
    this.draft()?.noteSent?.()
  }

  /** Something of it is there, or may be: a press can also fail before it reaches what was sent earlier. */
  get mayStand() {
    return this.posts.some(post => (post.answer || post.isFound ? !post.isGroundwork : !post.isRefused))
  }

  /** True when the server may have what was sent. `values` are what the form held then. */
  failed(error: unknown, values: object) {
    const isOpen = this.posts.some(post => !(post.answer || post.isFound || post.isRefused || post.isGroundwork))
    if (isOpen && error instanceof ApiException) error.followsLoss = true
    const followsLoss = error instanceof ApiException && error.followsLoss
    if (this.mayStand || followsLoss || writeMayHaveReachedServer(error)) {
      if (this.unclear) this.unclear = { ...this.unclear, values }
      return true
    }
    this.forget()
    // It may have arrived before the colleague went on.
    return error instanceof MovedOn
  }

  private get posts() {
    return Object.values(this.unclear?.posts ?? {})
  }
}
