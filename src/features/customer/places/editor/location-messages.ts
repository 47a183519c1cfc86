import type { JsonMap } from '@/core/read/read'
import type { PositionProblem } from '@/data/locations/device-position'
import { geocodedPlace } from '@/data/locations/reverse-geocoding'

export const positionProblems: Record<PositionProblem, string> = {
  off: 'فعّل خدمة الموقع من الجهاز ثم اضغط تحديد موقعي.',
  denied: 'لم يتم منح إذن الموقع. اسمح للتطبيق بالوصول للموقع.',
  deniedForever: 'إذن الموقع مرفوض نهائيًا. افتح إعدادات التطبيق وفعّل إذن الموقع.',
  slow: 'تعذر تحديد الموقع تلقائيًا. استخدم الخريطة وحدد الموقع يدويًا.',
}

export const movedTo = (address: string) => `تم تحويل الموقع تلقائيًا إلى: ${address}`

/** Why a point got no address text. A lookup that failed tells nothing at all. */
export function withoutAddress(told: JsonMap) {
  if (Object.keys(told).length === 0) {
    return 'تم حفظ الإحداثيات، لكن تعذر تحويلها تلقائيًا إلى مدينة/شارع من خدمة الموقع. اختر المدينة يدويًا أو جرّب من الجوال.'
  }
  return Object.values(geocodedPlace(told)).some(Boolean)
    ? 'تم تحديد الإحداثيات وربطها بعنوان التوصيل.'
    : 'تم حفظ الإحداثيات، لكن خدمة الموقع لم ترجع المدينة أو الشارع. اختر المحافظة/المدينة من القوائم أو جرّب على الجوال للحصول على دقة أعلى.'
}
