import { expect, test } from 'vitest'
import { MerchantOrganizationModel } from '@/data/organizations/models/organization'
import { signedInAs } from '@/data/sandbox.fixture'
import { MerchantVerificationRepository } from './verification-repository'
import {
  currentStatus,
  friendlyError,
  readinessItems,
  showSubmitPanel,
  submitDisabledReason,
  takesMoreDocuments,
} from './verification-rules'

test('a store that was asked for papers adds one and waits again; a second request is refused in its own words', async () => {
  const repository = new MerchantVerificationRepository((await signedInAs('providerAskedForPapers')).api)
  const asked = await repository.getVerification()
  expect([currentStatus(asked).label, showSubmitPanel(asked), takesMoreDocuments(asked)]).toEqual([
    'يحتاج استكمال',
    false,
    true,
  ])
  const document = { documentType: 'STORE_FRONT', fileName: ' a.png ', fileUrl: '/a', notes: ' ' }
  await repository.addVerificationDocument({ requestId: asked.request?.id ?? '', ...document })
  const waiting = await repository.getVerification()
  expect(currentStatus(waiting).normalized).toBe('PENDING_REVIEW')
  expect(readinessItems(waiting).at(-1)?.done).toBe(true)
  const refusal = await repository.submitVerificationRequest({ notes: '' }).catch(error => friendlyError('', error))
  expect(refusal).toBe('يوجد طلب توثيق قيد المراجعة بالفعل')
})

test('details that cannot be read are not taken for a request without documents', async () => {
  const { api, control } = await signedInAs('providerUnderReview')
  await control({ fail: { path: '/verification-requests/*', status: 404 } })
  const bundle = await new MerchantVerificationRepository(api).getVerification()
  expect(bundle.hasDetails).toBe(false)
  expect(readinessItems(bundle).find(item => item.title === 'السجل التجاري')?.done).toBe(true)
})

test('the identity that cannot be attached yet does not block the first request', () => {
  const organization = MerchantOrganizationModel.fromMap({ name: 'النور', commercial_registration: '5' })
  expect(submitDisabledReason({ organization, summary: null, request: null, hasDetails: false })).toBe(
    'أكمل المتطلبات التالية قبل الإرسال: بيانات التواصل، الحساب البنكي، فرع نشط',
  )
})
