import { QueryClientProvider } from '@tanstack/react-query'
import type { ReactNode } from 'react'
import { showNoticesWith } from '@/core/texts/notices'
import { queryClient } from '@/data/query/query-client'
import { showSnack } from '@/ui/feedback/snack'
import '@/core/texts/arabic-texts'

/** What all pages behind the sign-in need and the sign-in does not: the query client and all texts. */
export function PageProviders({ children }: { children: ReactNode }) {
  return <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
}

showNoticesWith(text => showSnack(text, { tone: 'danger' }))
