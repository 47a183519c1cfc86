import { queryOptions } from '@tanstack/react-query'
import { sessionSecurityRepository } from './session-security-repository'

export const sessionSecurityQuery = () =>
  queryOptions({ queryKey: ['session-security'], queryFn: () => sessionSecurityRepository.loadOverview() })
