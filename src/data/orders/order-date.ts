import { toDate } from '@/core/read/read'
import { formatDate } from '@/core/time/time'

/** The server's times as people read them, in their own zone. A day without a time, and any other text, stays. */
export function friendlyDate(text: string, none = 'غير محدد') {
  const isTime = text.trim().length > 10
  return (isTime && formatDate(toDate(text), 'yyyy-MM-dd HH:mm').replace(/^-$/, '')) || text.trim() || none
}
