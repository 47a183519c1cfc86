import { formatDate, isSameLocalDay } from '@/core/time/time'
import type { CustomerConversation } from './chat-models'

const isFinished = (chat: CustomerConversation) =>
  !chat.isOpen || chat.chatMode === 'CLOSED_DELIVERY' || !!chat.deliveryConfirmation?.isConfirmed

const awaitsConfirmation = (chat: CustomerConversation) =>
  chat.requiresDeliveryConfirmation || chat.chatMode.includes('CONFIRMATION')

export function chatVisualState(chat: CustomerConversation) {
  if (chat.deliveryDisputed) return { label: 'بلاغ عدم استلام', tone: 'warning', icon: 'support' } as const
  if (isFinished(chat)) return { label: 'مكتملة', tone: 'success', icon: 'done' } as const
  if (awaitsConfirmation(chat)) return { label: 'بانتظار تأكيد العميل', tone: 'info', icon: 'confirm' } as const
  if (!chat.canReply) return { label: 'للقراءة فقط', tone: 'neutral', icon: 'lock' } as const
  if (chat.status.includes('WAIT')) return { label: 'تحتاج متابعة', tone: 'warning', icon: 'wait' } as const
  return { label: 'متاحة للرد', tone: 'success', icon: 'chat' } as const
}

const driverFilters: Record<string, (chat: CustomerConversation) => boolean> = {
  ACTIVE: chat => chat.canReply,
  WAITING: chat => awaitsConfirmation(chat) || chat.status.includes('WAIT'),
  READ_ONLY: chat => !chat.canReply && chat.isOpen,
  CLOSED: isFinished,
}

/** A driver's inbox is filtered on the phone: the unread first, then those that take a reply, then the latest. */
export const visibleDriverConversations = (all: readonly CustomerConversation[], status: string, unreadOnly: boolean) =>
  all
    .filter(chat => (driverFilters[status]?.(chat) ?? true) && (!unreadOnly || chat.unreadCount > 0))
    .sort(
      (one, other) =>
        Math.sign(other.unreadCount) - Math.sign(one.unreadCount) ||
        Number(other.canReply) - Number(one.canReply) ||
        Number(other.updatedAt) - Number(one.updatedAt),
    )

export function compactChatTime(time: Date, now: Date) {
  if (isSameLocalDay(time, now)) return formatDate(time, 'HH:mm')
  if (isSameLocalDay(time, new Date(now.getTime() - 86_400_000))) return 'أمس'
  return `${time.getDate()}/${time.getMonth() + 1}`
}

export const shortChatId = (id: string) => (id.length > 12 ? id.slice(-10) : id)

function statusLabel(status: string) {
  if (['OPEN', 'IN_PROGRESS'].includes(status)) return 'نشطة'
  if (['PENDING', 'WAITING_REPLY', 'WAITING_CUSTOMER', 'WAITING_MERCHANT'].includes(status)) return 'بانتظار رد'
  if (['RESOLVED', 'COMPLETED'].includes(status)) return 'مكتملة'
  return status === 'CLOSED' ? 'مغلقة' : status.replaceAll('_', ' ').toLowerCase()
}

export const chatSummary = (chat: CustomerConversation) =>
  `محادثة: ${chat.title}
المزود: ${chat.providerName}
الحالة: ${statusLabel(chat.status)}
عدد الرسائل: ${chat.messages.length}
آخر رسالة: ${chat.lastMessage?.text ?? '-'}
`

/** Who can be reached in a conversation, or why nobody can; `locked` stands in place of the composer. */
export function chatPolicy(chat: CustomerConversation, driverMode: boolean) {
  const names = chat.participants.map(one => one.name).filter(Boolean)
  const note = names.join(' • ') || chat.deliveryConfirmation?.statusLabel || chat.lockReason
  const policy = (tone: 'success' | 'warning' | 'info', title: string, locked = '') => ({ tone, title, note, locked })

  if (chat.canReply)
    return policy('success', driverMode ? 'المحادثة متاحة مع العميل والمتجر' : 'المحادثة متاحة مع المتجر والموصل')
  if (chat.chatMode === 'DISPUTE_READ_ONLY') {
    const locked = 'تم تحويل عدم الاستلام إلى مركز المساعدة. يمكنك مشاهدة المحادثة فقط.'
    return policy('warning', 'المحادثة للقراءة فقط — بلاغ عدم استلام قيد المتابعة', locked)
  }
  if (chat.chatMode === 'CLOSED_DELIVERY')
    return policy('info', 'تم تأكيد الاستلام وإغلاق المحادثة', 'تم تأكيد استلام الطلب وأُغلقت المحادثة نهائيًا.')
  if (!awaitsConfirmation(chat)) return policy('info', 'للقراءة فقط', chat.lockReason || 'للقراءة فقط')
  const locked = driverMode
    ? 'بعد تسجيل التسليم يمكنك مشاهدة المحادثة، لكن لا يمكنك إرسال رسائل جديدة.'
    : 'المحادثة للقراءة فقط حتى يتم تأكيد الاستلام.'
  return policy('info', 'الموصل سجّل التسليم — المحادثة للقراءة فقط', locked)
}
