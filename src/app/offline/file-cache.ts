import type { KeepFiles, ListName, Release } from './release'

/** What one release's worker leaves for the next. */
interface Memory {
  /** The lists of the last person here. */
  lists: ListName[]
  /** The files of the release that was activated last. */
  files: string[]
}

const memoryKey = '/offline-memory.json'

/** The service worker's store of the app's files. A file's name holds its hash, so a stored one is never out of date. */
export class FileCache {
  private readonly pageKey: string
  private queue: Promise<unknown> = Promise.resolve()

  constructor(
    private readonly release: Release,
    private readonly open: () => Promise<Cache> = () => caches.open('brintova-files'),
    private readonly request: (url: string, options?: RequestInit) => Promise<Response> = (...args) => fetch(...args),
  ) {
    this.pageKey = `/index.html?${release.version}`
  }

  /** Fails unless the app can open from the cache afterwards; the release before then stays in charge. */
  async install({ savesData }: { savesData: boolean }) {
    const page = await this.request('/', { cache: 'no-cache' })
    if (!(await page.clone().text()).includes(this.release.entry)) throw new Error('index.html is of another release')
    await this.storeAll(this.filesOf(savesData ? ['start'] : ['base', ...(await this.recall()).lists]))
    await (await this.open()).put(this.pageKey, page)
  }

  /** Drops old files. Those of the release before stay, since a tab that is still open may ask for them. */
  purge() {
    return this.inTurn(async () => {
      const files = Object.keys(this.release.files)
      const wanted = new Set([this.pageKey, memoryKey, ...files, ...(await this.recall()).files])
      // First, as the browser may end the worker before all are gone.
      await this.remember({ files })
      const cache = await this.open()
      for (const key of await cache.keys()) {
        const { pathname, search } = new URL(key.url)
        if (!wanted.has(pathname + search)) await cache.delete(key)
      }
    })
  }

  /** What fails is tried again with the next message. */
  keep({ lists, used }: KeepFiles) {
    return this.inTurn(async () => {
      await this.remember({ lists })
      await this.storeAll([...used.filter(url => Object.hasOwn(this.release.files, url)), ...this.filesOf(lists)])
    })
  }

  /** One after the other, so that no file is fetched twice and nothing is remembered over something newer. */
  private inTurn(work: () => Promise<void>) {
    this.queue = this.queue.then(work).catch(() => {})
    return this.queue
  }

  /** index.html, which answers every address of the app. */
  page = () => this.find(this.pageKey)

  /** From the cache, else from the network and into the cache. */
  async file(url: string, waitUntil: (work: Promise<unknown>) => void) {
    const stored = await this.find(url)
    if (stored) return stored
    const response = await this.request(url)
    // A full disk must not keep the file from the page.
    waitUntil(this.store(url, response.clone()).catch(() => {}))
    return response
  }

  private filesOf(lists: ListName[]) {
    const { files } = this.release
    return Object.keys(files).filter(url => files[url]?.some(list => lists.includes(list)))
  }

  /** Three at a time, which leaves a slow line room for what the person asks for. */
  private async storeAll(urls: string[]) {
    const waiting = new Set(urls).values()
    const work = async () => {
      for (const url of waiting) if (!(await this.find(url))) await this.store(url, await this.request(url))
    }
    await Promise.all([work(), work(), work()])
  }

  private async store(url: string, response: Response) {
    // A server that lacks the file, or a hotel's Wi-Fi, may answer with a web page and a 200.
    const isPage = response.headers.get('content-type')?.includes('text/html')
    if (!response.ok || isPage) throw new Error(`Not served: ${url}`)
    await (await this.open()).put(url, response)
  }

  private find(url: string) {
    return this.open()
      .then(cache => cache.match(url, { ignoreVary: true }))
      .catch(() => undefined)
  }

  private async recall(): Promise<Memory> {
    const kept = await this.find(memoryKey)
    // Damaged, it must not keep the next release from being installed.
    return { lists: [], files: [], ...(await kept?.json().catch(() => {})) }
  }

  private async remember(change: Partial<Memory>) {
    await (await this.open()).put(memoryKey, new Response(JSON.stringify({ ...(await this.recall()), ...change })))
  }
}
