import { personalDraft } from '@/data/auth/personal-draft'
import type { CustomerConversation } from '@/data/chat/chat-models'
import { chatKeys } from '@/data/chat/chat-queries'
import { customerChatRepository as repository } from '@/data/chat/chat-repository'
import { chatSummary } from '@/data/chat/chat-rules'
import { FormDialog } from '@/shell/saving/form-dialog'
import { useAction } from '@/shell/saving/use-action'
import { copyAndSay } from '@/ui/buttons/app-copy-button'
import { type Asked, ask } from '@/ui/dialogs/ask'
import { confirm } from '@/ui/dialogs/confirm'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppTextField } from '@/ui/fields/app-text-field'
import { useFields } from '@/ui/fields/use-fields'
import WorkshopIcon from '~icons/material-symbols/car-repair-outline-rounded'
import StoreIcon from '~icons/material-symbols/storefront-outline-rounded'
import { ChatHeader } from './parts/chat-header'

interface ConversationHeaderProps {
  chat: CustomerConversation
  driverMode: boolean
  onBack: () => void
}

export function ConversationHeader({ chat, driverMode, onBack }: ConversationHeaderProps) {
  const { id, isOpen, isBlocked } = chat
  const setStatus = useAction((status: 'OPEN' | 'CLOSED') => repository.updateStatus(id, status), {
    done: (_, status) => (status === 'CLOSED' ? 'تم إغلاق المحادثة' : 'تم إعادة فتح المحادثة'),
    failed: 'تعذر تحديث حالة المحادثة: ',
    stale: chatKeys,
  })
  const setBlocked = useAction((blocked: boolean) => (blocked ? repository.block(id) : repository.unblock(id)), {
    done: (_, blocked) => (blocked ? 'تم حظر إرسال الرسائل' : 'تم إلغاء الحظر'),
    failed: 'تعذر تحديث الحظر: ',
    stale: chatKeys,
  })

  async function changeBlock() {
    const message = chat.orderId
      ? 'لن تصل رسائل جديدة في هذه المحادثة حتى تلغي الحظر، ولا رسائل من يوصل طلبك.'
      : 'لن تصل رسائل جديدة في هذه المحادثة حتى تلغي الحظر.'
    if (isBlocked || (await confirm({ title: 'حظر المحادثة', message, confirmLabel: 'حظر', danger: true })))
      await setBlocked.run(!isBlocked)
  }

  const customerActions = [
    chat.canSend && {
      label: isOpen ? 'إغلاق المحادثة' : 'إعادة فتح المحادثة',
      onPress: () => setStatus.run(isOpen ? 'CLOSED' : 'OPEN'),
      busy: setStatus.busy,
    },
    {
      label: isBlocked ? 'إلغاء حظر المحادثة' : 'حظر المحادثة',
      danger: !isBlocked,
      onPress: changeBlock,
      busy: setBlocked.busy,
    },
    { label: 'الإبلاغ عن المحادثة', danger: true, onPress: () => ask(ChatReportSheet, { id }) },
  ]

  return (
    <ChatHeader
      icon={chat.providerTypeLabel.includes('ورشة') ? WorkshopIcon : StoreIcon}
      title={chat.providerName}
      lines={[chat.title, `${chat.providerTypeLabel} • ${chat.serviceLabel}`]}
      onBack={onBack}
      menu={[
        { label: 'نسخ ملخص المحادثة', onPress: () => copyAndSay(chatSummary(chat), 'تم نسخ ملخص المحادثة') },
        ...(driverMode ? [] : customerActions),
      ]}
    />
  )
}

const reasons = [
  { value: 'SPAM', label: 'رسائل مزعجة أو متكررة' },
  { value: 'HARASSMENT', label: 'إساءة أو مضايقة' },
  { value: 'FRAUD', label: 'اشتباه احتيال' },
  { value: 'INAPPROPRIATE_CONTENT', label: 'محتوى غير مناسب' },
  { value: 'OTHER', label: 'سبب آخر' },
]

function ChatReportSheet({ id, answer }: { id: string } & Asked<true>) {
  const form = useFields({ reason: 'SPAM', details: '' }, {}, { draft: personalDraft(`brintova.chat-report.${id}`) })
  return (
    <FormDialog
      title="الإبلاغ عن المحادثة"
      form={form}
      send={report => repository.report(id, report)}
      submitLabel="إرسال البلاغ"
      done="تم إرسال البلاغ للمراجعة"
      failed="تعذر إرسال البلاغ: "
      answer={answer}
    >
      <AppDropdown label="سبب البلاغ" choices={reasons} {...form.choice('reason')} />
      <AppTextField label="تفاصيل إضافية" lines={3} maxLength={1000} {...form.field('details')} />
    </FormDialog>
  )
}
