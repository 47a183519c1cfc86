import { createStore } from 'zustand/vanilla'

export class AuthorizationSnapshot {
  constructor(
    private readonly permissions: ReadonlySet<string> = new Set(),
    readonly scope = 'ASSIGNED',
  ) {}

  can = (permission: string) => this.permissions.has(permission)
  canAny = (permissions: readonly string[]) => permissions.some(this.can)
}

/** Permissions granted beside the person's own. Nothing grants any so far. */
export const authorizationScope = createStore(() => ({ current: new AuthorizationSnapshot() }))
