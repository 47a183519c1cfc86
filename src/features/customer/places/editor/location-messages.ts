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
    return 'حُدد مكانك على الخريطة، وتعذرت معرفة المدينة والشارع. اخترهما بنفسك.'
  }
  return Object.values(geocodedPlace(told)).some(Boolean)
    ? 'حُدد مكانك على الخريطة.'
    : 'حُدد مكانك على الخريطة، ولم نجد اسم مدينته أو شارعه. اختر المحافظة والمدينة من القوائم.'
}
