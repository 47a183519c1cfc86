import { chatKeys } from '@/data/chat/chat-queries'
import type { MerchantChatTicket } from '@/data/merchant/support-tickets/merchant-chat-models'
import { merchantChatsRepository as repository } from '@/data/merchant/support-tickets/merchant-chats-repository'
import { useMay } from '@/shell/rights/use-rights'
import { askReason } from '@/shell/saving/ask-reason'
import { useAction } from '@/shell/saving/use-action'

const changeStatus = (ticket: MerchantChatTicket, status: 'IN_PROGRESS' | 'RESOLVED') =>
  askReason({
    title: 'تحديث حالة المحادثة',
    message: [ticket.customerName, ticket.subject].join(' • '),
    label: 'ملاحظة يقرؤها العميل (اختيارية)',
    submitLabel: 'حفظ',
    send: note => repository.updateMerchantTicketStatus(ticket.ticketId, status, note, ticket.status),
  })

/** The menu entries that change a conversation; who may only look gets none. */
export function useTicketActions() {
  const mayManage = useMay('merchant.orders.manage')
  const markRead = useAction((ticketId: string) => repository.markMerchantTicketRead(ticketId), { stale: chatKeys })

  const actionsOf = (ticket: MerchantChatTicket, { inProgress = true } = {}) => [
    mayManage && {
      label: 'تحديد كمقروء',
      onPress: () => markRead.run(ticket.ticketId),
      busy: markRead.busyWith(ticket.ticketId),
    },
    mayManage && inProgress && { label: 'قيد المتابعة', onPress: () => changeStatus(ticket, 'IN_PROGRESS') },
    mayManage && { label: 'تم الحل', onPress: () => changeStatus(ticket, 'RESOLVED') },
  ]
  return { mayManage, actionsOf }
}
