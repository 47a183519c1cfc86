import { chatKeys } from '@/data/chat/chat-queries'
import { merchantChatsRepository as repository } from '@/data/merchant/support-tickets/merchant-chats-repository'
import { useMay } from '@/shell/rights/use-rights'
import { askReason } from '@/shell/saving/ask-reason'
import { useAction } from '@/shell/saving/use-action'

const changeStatus = (ticketId: string, status: 'IN_PROGRESS' | 'RESOLVED') =>
  askReason({
    title: 'تحديث حالة المحادثة',
    label: 'ملاحظة اختيارية للتوثيق',
    submitLabel: 'حفظ',
    send: note => repository.updateMerchantTicketStatus(ticketId, status, note),
  })

/** The menu entries that change a conversation; who may only look gets none. */
export function useTicketActions() {
  const mayManage = useMay('merchant.orders.manage')
  const markRead = useAction((ticketId: string) => repository.markMerchantTicketRead(ticketId), { stale: chatKeys })

  const actionsOf = (ticketId: string, { inProgress = true } = {}) => [
    mayManage && { label: 'تحديد كمقروء', onPress: () => markRead.run(ticketId), busy: markRead.busyWith(ticketId) },
    mayManage && inProgress && { label: 'قيد المتابعة', onPress: () => changeStatus(ticketId, 'IN_PROGRESS') },
    mayManage && { label: 'تم الحل', onPress: () => changeStatus(ticketId, 'RESOLVED') },
  ]
  return { mayManage, actionsOf }
}
