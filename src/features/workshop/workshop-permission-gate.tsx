import type { ReactNode } from 'react'
import { useStore } from 'zustand'
import { useAuth } from '@/data/auth/auth-controller'
import { authorizationScope } from '@/data/auth/rights/authorization-scope'
import { WorkshopAccessPolicy, type WorkshopCapability } from '@/data/workshop/workshop-access'

interface WorkshopPermissionGateProps {
  capability: WorkshopCapability
  children: ReactNode
}

/** A control that only those see who may use it. */
export function WorkshopPermissionGate({ capability, children }: WorkshopPermissionGateProps) {
  const snapshot = useStore(authorizationScope, scope => scope.current)
  const allowed = useAuth(state => WorkshopAccessPolicy.can(state, snapshot, capability))
  return allowed ? children : null
}
