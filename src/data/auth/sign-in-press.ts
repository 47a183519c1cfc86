import type { ApiClient } from '@/core/http/api-client'
import type { PressOptions, SentPosts } from '@/core/saving/press'

type Waiting = Pick<PressOptions, 'waitOut' | 'hasLeft'>

/**
 * The presses of one form that signs somebody in. The server takes a one-time code once, so after a lost answer the same
 * again goes on under its first key, which still brings the session.
 */
export class SignInPress {
  private unanswered?: { content: string; posts: SentPosts }

  constructor(private readonly api: Pick<ApiClient, 'once'>) {}

  async run<Result>(content: string, work: () => Promise<Result>, { waitOut, hasLeft }: Waiting = {}) {
    let wasLost = false
    try {
      const answer = await this.api.once(work, {
        opensSession: true,
        goesOn: this.unanswered?.content === content ? this.unanswered.posts : undefined,
        onSent: posts => {
          this.unanswered = { content, posts }
        },
        hasLeft,
        async waitOut(loss) {
          wasLost = true
          if (!waitOut) throw loss.failure
          return waitOut(loss)
        },
      })
      return { answer, wasLost }
    } finally {
      if (!wasLost) this.unanswered = undefined
    }
  }
}
