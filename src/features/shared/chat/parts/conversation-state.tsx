import type { ReactNode } from 'react'
import { UserFacingError } from '@/core/http/api-exception'
import { ChatColumn } from '@/shell/chat/chat-column'
import type { PageData } from '@/shell/page/use-page-data'
import { AppButton } from '@/ui/buttons/app-button'
import { StaleNotice } from '@/ui/feedback/stale-notice'
import { AppErrorState, AppLoadingState } from '@/ui/feedback/states'

interface ConversationStateProps<Data> {
  of: PageData<Data>
  errorTitle?: string
  /** The way on from a conversation that cannot be opened, where the frame has no back button. */
  onBack?: () => void
  children: (data: Data) => ReactNode
}

/** `PageState` for a conversation that fills the screen: a failed reload is told inside it, and moves no composer. */
export function ConversationState<Data>({ of, errorTitle, onBack, children }: ConversationStateProps<Data>) {
  const { data, error, reload, reloading } = of
  const message = error && UserFacingError.message(error)
  if (data !== undefined) {
    return (
      <ChatColumn>
        {message && (
          <div className="p-2 *:mb-0">
            <StaleNotice message={`تعذر تحديث المحادثة: ${message}`} onRetry={reload} retrying={reloading} />
          </div>
        )}
        {children(data)}
      </ChatColumn>
    )
  }
  if (!message) return <AppLoadingState />
  return (
    <div className="grid grid-cols-1 p-4">
      <AppErrorState title={errorTitle} message={message} onRetry={reload} retrying={reloading} />
      {onBack && <AppButton tone="ghost" label="كل المحادثات" onPress={onBack} className="justify-self-center" />}
    </div>
  )
}
