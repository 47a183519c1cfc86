import type { ApiResponse } from './transport'

/**
 * A person's last replies that came with an ETag, so that a page which polls pays only for news. They are held in memory,
 * since the browser's cache would keep them on the phone after the sign-out, and go with the session they were read in.
 * A token is renewed every few minutes, and the lists stay.
 */
export class TaggedReplies {
  private readonly replies = new Map<string, ApiResponse>()
  private session = ''

  /** Taken out, so that after a failed request the next one asks for the whole reply. */
  take(url: string, session: string) {
    if (session !== this.session) this.replies.clear()
    this.session = session
    const reply = this.replies.get(url)
    this.replies.delete(url)
    return reply
  }

  keep(url: string, session: string | undefined, reply: ApiResponse) {
    if (session !== this.session || !reply.headers.get('ETag')) return
    this.replies.set(url, reply)
    // Long lists weigh megabytes, and no page polls more than a few addresses.
    for (const oldest of this.replies.keys()) {
      if (this.replies.size <= 12) break
      this.replies.delete(oldest)
    }
  }
}
