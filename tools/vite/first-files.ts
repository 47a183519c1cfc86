import type { ConsoleName } from '../../src/app/router/consoles'
import { source, tableOf } from './module-graph'

const sources = (...files: string[]) => files.map(source)

/**
 * What is needed first, as source files. The chunks, the early requests of index.html, the files that are kept offline and
 * the pages whose weight is held all follow from these lists.
 */
export const firstFiles = {
  /** The sign-in, for a new visitor. */
  visitor: sources('features/entry/sign-in/login-page.tsx', 'features/entry/sign-in/otp-page.tsx'),
  /** What all pages behind it need, for everybody else. */
  known: sources('app/page-providers.tsx', 'app/dialogs.tsx'),
  home: sources('features/customer/home/marketplace-home-page.tsx'),
  /** What stands around the pages of whoever is signed in: menu, bell and live channel. */
  frame: sources(
    'shell/frame/menu/sidebar.tsx',
    'shell/frame/menu/console-icons.ts',
    'shell/frame/app-alert-actions.tsx',
    'shell/page/live-reload.ts',
  ),
  /** Of the opened menu. A phone fetches them once its first page is in use. */
  menuIcons: sources('shell/frame/menu/menu-icons.ts'),
  /** Renews the session. Not in the frame's chunk, since the sign-in waits for it too. */
  session: sources('data/auth/auth-server.ts'),
}

const plan = sources('data/subscriptions/subscription-status-repository.ts')

/** What all pages of a console wait for, beside its page table. */
const waitedFor: Partial<Record<ConsoleName, string[]>> = {
  merchant: plan,
  workshop: plan,
  office: sources('core/texts/arabic/admin.ts'),
}

export const firstOfConsole = (name: ConsoleName) => [tableOf(name), ...(waitedFor[name] ?? [])]

/** The list pages whose weight tools/sizes.mjs holds. */
export const weighedPages: Record<string, [ConsoleName, path: string]> = {
  "a merchant's orders": ['merchant', '/merchant/orders'],
  "the administrator's users": ['office', '/admin/users'],
}
