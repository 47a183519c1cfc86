import { useState } from 'react'
import { ChatColumn } from '@/shell/chat/chat-column'
import { Composer } from '@/shell/chat/composer'
import type { ShownMessage } from '@/shell/chat/message-bubble'
import { MessageList } from '@/shell/chat/message-list'
import { AppChip } from '@/ui/fields/toggles'
import { longText, wait } from './frame'

const texts = ['هل القطعة 90915-YZZE1 متوفرة؟', 'نعم، متوفرة في فرع حدة', longText]
const files = [[{ id: '1', fileName: 'invoice-2041.pdf' }], [{ url: 'assets/../icon-512.png', fileName: 'part.png' }]]

const message = (number: number, mine: boolean, text = `${number}. ${texts[number % 3]}`): ShownMessage => ({
  id: String(number),
  mine,
  sender: mine ? null : 'مركز الأمانة لقطع الغيار',
  text,
  time: '2026/03/07 09:05',
  read: number < 1000,
  files: files[998 - number],
})

/** ChatColumn, MessageList and Composer, with 1,000 messages. The text "خطأ" is refused. */
export function Chat() {
  const [chats, setChats] = useState({ long: Array.from({ length: 1000 }, (_, n) => message(n, n % 2 === 0)), new: [] })
  const [open, setOpen] = useState<keyof typeof chats>('long')
  const [locked, setLocked] = useState(false)
  const add = (mine: boolean, text?: string) =>
    setChats(now => ({ ...now, [open]: [...now[open], message(now[open].length, mine, text)] }))

  async function send(text: string) {
    await wait(800)
    if (text === 'خطأ') throw new Error('المحادثة مغلقة')
    add(true, text)
  }

  return (
    <div className="-mx-4 -mb-32">
      <ChatColumn>
        <div className="flex shrink-0 gap-2 overflow-x-auto p-2">
          <AppChip label="رسالة واردة" onPress={() => add(false)} />
          <AppChip
            label="محادثة أخرى"
            selected={open === 'new'}
            onPress={() => setOpen(open === 'new' ? 'long' : 'new')}
          />
          <AppChip label="مقفلة" selected={locked} onPress={() => setLocked(!locked)} />
        </div>
        <MessageList key={open} messages={chats[open]} />
        <Composer
          draftKey={`gallery-${open}`}
          send={send}
          attach={{ purpose: 'CHAT_ATTACHMENT', resourceType: 'WORKSHOP_CONVERSATION', max: 4 }}
          locked={locked && 'تم تأكيد استلام الطلب وأُغلقت المحادثة نهائيًا.'}
        />
      </ChatColumn>
    </div>
  )
}
