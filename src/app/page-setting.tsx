import { QueryClientProvider } from '@tanstack/react-query'
import type { ReactNode } from 'react'
import { queryClient } from '@/data/query/query-client'
import '@/core/texts/arabic-texts'
import './page-setting.css'

/** What all pages behind the sign-in share, and the sign-in can do without: data, all texts, all looks. */
export function PageSetting({ children }: { children: ReactNode }) {
  return <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
}
