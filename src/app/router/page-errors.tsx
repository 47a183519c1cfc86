import { Component, type ReactNode } from 'react'
import { tabStorage } from '@/platform/browser-storage'
import { isMissingFile, whileLineIsLost } from '@/platform/line'
import { AppErrorState } from '@/ui/feedback/states'

const reloadMark = 'brintova.reloaded'

/** A page that breaks again after this may do so by what was typed in it and kept. */
function loadAnew() {
  if (history.state?.isBroken) dispatchEvent(new Event('drop-drafts'))
  history.replaceState({ ...history.state, isBroken: true }, '')
  location.reload()
}

interface PageErrorsProps {
  children: ReactNode
  /** Fetches the page's file once more; its end is what counts, not how it ends. */
  fetchAgain: () => Promise<unknown> | null
}

/** Catches what breaks while a page is drawn, so that the rest of the app goes on. */
export class PageErrors extends Component<PageErrorsProps, { error: unknown }> {
  override state = { error: null }
  private stopWaiting?: () => void
  private hasLeft = false

  static getDerivedStateFromError(error: unknown) {
    return { error }
  }

  override componentDidCatch(error: unknown) {
    console.error('[Brintova][Page]', error)
    if (!isMissingFile(error)) return
    this.stopWaiting ??= whileLineIsLost(() => this.tryFileAgain())
    void this.loadNewRelease()
  }

  /** Only while the server answers: a reload without a line could leave the person without the app. */
  private async loadNewRelease() {
    const answer = await fetch('/', { method: 'HEAD' }).catch(() => null)
    if (!answer?.ok || this.hasLeft || !this.state.error) return
    // Once only: when the new release lacks the file too, the person gets the message below instead of a loop.
    if (Math.abs(Date.now() - Number(tabStorage.get(reloadMark))) < 60_000) return
    if (tabStorage.set(reloadMark, String(Date.now()))) location.reload()
  }

  /** The message stays until the file has come, or is missing once more. */
  private async tryFileAgain() {
    if (!this.state.error) return this.endWait()
    await this.props.fetchAgain()
    this.setState({ error: null })
  }

  private endWait() {
    this.stopWaiting?.()
    this.stopWaiting = undefined
  }

  override componentWillUnmount() {
    this.hasLeft = true
    this.endWait()
  }

  override render() {
    const { error } = this.state
    if (!error) return this.props.children
    const [message, retry] = isMissingFile(error)
      ? [
          'تعذر الوصول إلى الخدمة مؤقتًا. تحقق من الاتصال وحاول مرة أخرى.',
          // A reload may follow, if that is what it takes.
          () => {
            tabStorage.set(reloadMark, '')
            this.setState({ error: null })
          },
        ]
      : ['تعذر إكمال العملية. حاول مرة أخرى.', loadAnew]
    return (
      <main className="grid min-h-(--screen) place-items-center">
        <AppErrorState message={message} onRetry={retry} />
      </main>
    )
  }
}
