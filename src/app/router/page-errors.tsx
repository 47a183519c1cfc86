import { Component, type ReactNode } from 'react'
import { AppErrorState } from '@/ui/feedback/states'

const reloadMark = 'brintova.reloaded'

/** A page whose file is gone: a new release has replaced it, or there is no line. */
const isMissingFile = (error: unknown) =>
  /dynamically imported module|module script failed|preload CSS|Importing a module/i.test(String(error))

interface PageErrorsProps {
  children: ReactNode
  /** Fetches the page's file once more; its end is what counts, not how it ends. */
  fetchAgain: () => Promise<unknown> | null
}

/** Catches what breaks while a page is drawn, so that the rest of the app goes on. */
export class PageErrors extends Component<PageErrorsProps, { error: unknown }> {
  override state = { error: null }
  private pause = 4000

  static getDerivedStateFromError(error: unknown) {
    return { error }
  }

  override componentDidCatch(error: unknown) {
    console.error('[Brintova][Page]', error)
    if (!isMissingFile(error)) return
    void this.waitForFile()
    if (!navigator.onLine) return
    // Once only: when the new release lacks the file too, the person gets the message below instead of a loop.
    try {
      if (Date.now() - Number(sessionStorage.getItem(reloadMark)) < 60_000) return
      sessionStorage.setItem(reloadMark, String(Date.now()))
    } catch {
      return
    }
    location.reload()
  }

  /** The message stays until the file has come, or is missing once more. */
  private async waitForFile() {
    this.pause *= 2
    await new Promise(resolve => {
      setTimeout(resolve, this.pause * Math.random())
      addEventListener('online', resolve, { once: true })
    })
    await this.props.fetchAgain()
    this.setState({ error: null })
  }

  override render() {
    const { error } = this.state
    if (!error) return this.props.children
    const [message, retry] = isMissingFile(error)
      ? [
          'تعذر الوصول إلى الخدمة مؤقتًا. تحقق من الاتصال وحاول مرة أخرى.',
          // A reload without a line could leave the person without the app. With one it may follow, if that is what it takes.
          () => {
            try {
              sessionStorage.removeItem(reloadMark)
            } catch {}
            this.setState({ error: null })
          },
        ]
      : ['تعذر إكمال العملية. حاول مرة أخرى.', () => location.reload()]
    return (
      <main className="grid min-h-dvh place-items-center">
        <AppErrorState message={message} onRetry={retry} />
      </main>
    )
  }
}
