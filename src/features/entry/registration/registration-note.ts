import { tr } from '@/core/texts/texts'
import type { SentRegistration } from './registration-draft'

const labels = { customer: 'role.customer', merchant: 'role.merchant_owner', workshop: 'role.workshop_owner' }
const corrections = {
  customer: 'يمكنك تعديل بياناتك من «الملف الشخصي».',
  merchant: 'يمكنك إرسال الوثائق من «مستندات التوثيق» الآن، وتعديل البيانات من «ملف المتجر» بعد الاعتماد.',
  workshop: 'يمكنك إرسال الوثائق من «مستندات التوثيق» الآن، وتعديل البيانات من «ملف الورشة» بعد الاعتماد.',
}

/**
 * What a person has to know beside the success when answers were lost: `held` is what the server may have under this
 * number, and `others` what was sent with another.
 */
export function noteOn(
  wanted: SentRegistration,
  held: readonly SentRegistration[],
  others: readonly SentRegistration[],
) {
  const [first = wanted] = held
  const sentences: string[] = []
  if (held.some(one => one.content !== wanted.content)) {
    const which = `سُجل ما أرسلته أولًا باسم «${first.name}» (${tr(labels[first.accountType])})، دون ما غيّرته بعده.`
    sentences.push(held.length > 1 ? 'قد لا يشمل ما سُجل آخر تغييراتك.' : which, corrections[first.accountType])
  }
  const numbers = [...new Set(others.map(one => `\u2066${one.phone}\u2069`))].join(' و')
  if (numbers) sentences.push(`ربما سُجل أيضًا ما أرسلته بالرقم ${numbers}. إن لم تعد تريده فأخبر الدعم.`)
  return sentences.join(' ')
}
