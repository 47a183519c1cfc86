import { addressOf } from '@/core/routes/address'

export const caseRoutes = {
  returns: '/marketplace/my-orders/returns',
  return: (id: string) => addressOf('/marketplace/my-orders/returns/detail/:id', { id }),
  disputes: '/marketplace/my-orders/disputes',
  dispute: (id: string) => addressOf('/marketplace/my-orders/disputes/detail/:id', { id }),
} as const
