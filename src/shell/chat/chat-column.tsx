import { createContext, type ReactNode, type RefObject, useLayoutEffect, useMemo, useRef, useState } from 'react'

interface Chat {
  draftKey?: string
  setDraftKey?: (key: string) => void
  /** Nothing can be written here, or not any more. */
  isLocked?: boolean
  setLocked?: (isLocked: boolean) => void
  /** The `draftKey` that the composer was last drawn with. */
  composer?: RefObject<string | null>
}

/** Tells the messages which composer writes among them, by its `draftKey`. */
export const ChatContext = createContext<Chat>({})

/**
 * A conversation that fills the screen below where it begins. Only the messages scroll, and the composer stays above the
 * phone's keyboard. What is written stands among the messages at once, with its state.
 *
 *   <AppScaffold title={chat.title} bleed bottomNavigation={false}>
 *     <ChatColumn>
 *       <MessageList key={id} messages={messages} />
 *       <Composer draftKey={`chat-${id}`} send={(text, files, stamp) => repository.send(id, text, files, stamp)} />
 *     </ChatColumn>
 *   </AppScaffold>
 */
export function ChatColumn({ children }: { children: ReactNode }) {
  const column = useRef<HTMLDivElement>(null)
  const [draftKey, setDraftKey] = useState<string>()
  const [isLocked, setLocked] = useState(false)
  const composer = useRef<string>(null)
  const chat = useMemo(() => ({ draftKey, setDraftKey, isLocked, setLocked, composer }), [draftKey, isLocked])

  // At every drawing, since a notice may have come or gone above it.
  useLayoutEffect(() => {
    const element = column.current
    if (!element) return
    element.style.height = `calc(var(--screen) - ${element.getBoundingClientRect().top + scrollY}px)`
  })

  return (
    <div ref={column} className="flex min-h-48 flex-col">
      <ChatContext.Provider value={chat}>{children}</ChatContext.Provider>
    </div>
  )
}
