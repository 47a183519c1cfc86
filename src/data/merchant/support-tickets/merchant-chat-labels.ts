import { lookUp } from '@/core/texts/labels'
import type { MerchantChatTicket } from './merchant-chat-models'

export const ticketStatusLabels: Record<string, string> = {
  OPEN: 'مفتوحة',
  WAITING_MERCHANT: 'بانتظار رد التاجر',
  WAITING_CUSTOMER: 'بانتظار رد العميل',
  PENDING: 'بانتظار الرد',
  IN_PROGRESS: 'قيد المتابعة',
  RESOLVED: 'تم الحل',
  CLOSED: 'مغلقة',
}
export const ticketStatusLabel = (status: string) => lookUp(ticketStatusLabels, status) ?? status

export const ticketSummary = ({ subject, customerName, lastMessage }: MerchantChatTicket) =>
  `محادثة: ${subject}\nالعميل: ${customerName}\nآخر رسالة: ${lastMessage}`

function policyNote({ deliveryConfirmation: { status }, canSend }: MerchantChatTicket) {
  if (status === 'PENDING_CUSTOMER') return 'لا يمكن إرسال رسائل جديدة حتى يختار العميل: استلمت أو لم أستلم.'
  if (status === 'DISPUTED') return 'تتم متابعة الحالة من مركز المساعدة، وتبقى المحادثة الأصلية محفوظة.'
  return canSend
    ? 'تظل الرسائل متاحة حتى تسجيل الموصل لتسليم الطلب.'
    : 'يمكنك مشاهدة السجل السابق دون إضافة رسائل جديدة.'
}

/** Who can be reached in a conversation, or why nobody can; `locked` stands in place of the composer. */
export function merchantChatPolicy(ticket: MerchantChatTicket) {
  const { canSend, chatMode, driverName, deliveryConfirmation } = ticket
  const note = policyNote(ticket)
  const policy = (tone: 'success' | 'warning' | 'info', title: string, locked = '') => ({ tone, title, note, locked })

  if (canSend)
    return policy(
      'success',
      driverName ? `المحادثة مشتركة مع العميل والموصل ${driverName}` : 'المحادثة متاحة مع العميل',
    )
  if (chatMode === 'DISPUTE_READ_ONLY') {
    const locked = 'أُحيل بلاغ عدم الاستلام إلى مركز المساعدة. المحادثة الأصلية للقراءة فقط.'
    return policy('warning', 'بلاغ عدم استلام قيد المتابعة — المحادثة للقراءة فقط', locked)
  }
  if (chatMode === 'CLOSED_DELIVERY')
    return policy('info', 'أكد العميل الاستلام وأُغلقت المحادثة', 'تم تأكيد الاستلام وإغلاق محادثة الطلب.')
  if (!chatMode.includes('CONFIRMATION') && deliveryConfirmation.status !== 'PENDING_CUSTOMER')
    return policy('info', 'للقراءة فقط', 'للقراءة فقط')
  const locked = 'الموصل سجّل التسليم. لا يمكن إرسال رسائل جديدة حتى ينهي العميل التأكيد.'
  return policy('info', 'سجّل الموصل التسليم — بانتظار تأكيد العميل', locked)
}
