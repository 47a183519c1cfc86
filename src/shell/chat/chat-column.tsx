import { type ReactNode, useLayoutEffect, useRef } from 'react'

/**
 * A conversation that fills the screen below where it begins, or a dialog of the kind "page". Only the messages scroll,
 * and the composer stays above the phone's keyboard.
 *
 *   <AppScaffold title={chat.title} bleed bottomNavigation={false}>
 *     <ChatColumn>
 *       <MessageList key={id} messages={messages} />
 *       <Composer draftKey={`chat-${id}`} send={(text, files, stamp) => repository.send(id, text, files, stamp)} />
 *     </ChatColumn>
 *   </AppScaffold>
 */
export function ChatColumn({ children, inDialog }: { children: ReactNode; inDialog?: boolean }) {
  const column = useRef<HTMLDivElement>(null)

  // At every drawing, since a notice may have come or gone above it.
  useLayoutEffect(() => {
    const element = column.current
    if (!element || inDialog) return
    element.style.height = `calc(100dvh - ${element.getBoundingClientRect().top + scrollY}px)`
  })

  return (
    <div ref={column} className={`flex min-h-48 flex-col ${inDialog ? '-m-5 h-[calc(100%+2.5rem)]' : ''}`}>
      {children}
    </div>
  )
}
