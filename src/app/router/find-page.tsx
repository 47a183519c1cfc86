import type { ComponentType } from 'react'
import { loadOfficeTexts } from '@/core/texts/load-texts'
import { authController } from '@/data/auth/auth-controller'
import type { PagePath } from '@/shell/navigation/routes'
import { lazyPage } from '@/ui/lazy'
import { entryPages } from '../pages/entry'
import { sharedPages } from '../pages/shared'
import { type ConsoleName, consoleOf } from './consoles'
import { type Page, type PageTable, page } from './page'

type Params = Record<string, string>
type PageProps = { params: Params; query: URLSearchParams }

type SomePages = Partial<PageTable<PagePath>>

const everybodysPages: SomePages = { ...entryPages, ...sharedPages }

const lazyTables: Record<ConsoleName | 'customer', () => Promise<SomePages>> = {
  customer: async () => (await import('../pages/customer')).customerPages,
  merchant: async () => (await import('../pages/merchant')).merchantPages,
  workshop: async () => (await import('../pages/workshop')).workshopPages,
  provider: async () => (await import('../pages/provider')).providerPages,
  driver: async () => (await import('../pages/driver')).driverPages,
  office: async () => (await import('../pages/office')).officePages,
}

const notFound = page(
  () => import('@/features/entry/access/not-found-page'),
  file => <file.NotFoundPage />,
)

async function rowOf(path: PagePath | null) {
  if (path === null) return notFound
  const row = everybodysPages[path] ?? (await lazyTables[consoleOf(path) ?? 'customer']())[path]
  // The router reads the parameters off the same path that typed the row.
  return row as Page<Params>
}

async function loadPage({ load, isStartPage }: Page<Params>): Promise<ComponentType<PageProps>> {
  if (isStartPage) return load().then(draw => props => draw(props.params, props.query))
  const [draw, { PageProviders }] = await Promise.all([
    load(),
    import('../page-providers'),
    authController.state.hasAdministrativeAccess && loadOfficeTexts(),
  ])
  return props => <PageProviders>{draw(props.params, props.query)}</PageProviders>
}

const components = new Map<PagePath | null, ComponentType<PageProps>>()

/** The component for a path of the route table, or for none. Always the same one, so that a page keeps its state. */
export function findPage(path: PagePath | null) {
  const component = components.get(path) ?? lazyPage(async () => loadPage(await rowOf(path)))
  components.set(path, component)
  return component
}
