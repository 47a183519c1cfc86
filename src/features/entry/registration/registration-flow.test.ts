import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import '@/core/texts/account-texts'
import type { JsonMap } from '@/core/read/read'
import { LocalStorageService } from '@/core/storage/local-storage-service'
import { AuthState } from '@/data/auth/auth-state'
import { people } from '@/data/auth/people.fixture'
import { memoryKeyValueStore } from '@/platform/key-value-store'
import { RegistrationFlow } from './registration-flow'

const codeExpired = 'انتهت صلاحية الرمز. اطلب رمزًا جديدًا.'
/**
 * Both sides are needed for this document type; a test below takes BACK away and is refused.
 */
const documents = ['FRONT', 'BACK'].map(side => ({
  documentType: 'NATIONAL_ID',
  side,
  fileName: `${side}.jpg`,
  mimeType: 'image/jpeg',
  fileSizeBytes: 3,
  fileContentBase64: 'QUJD',
}))
/** As a merchant leaves it who closes the app at the documents. */
const draft = {
  version: 2,
  accountType: 'merchant',
  step: 2,
  fullName: 'صالح العنسي',
  phone: '770123456',
  email: 'saleh@example.com',
  address: 'شارع الزبيري، صنعاء',
  branchName: 'الفرع الرئيسي',
  businessName: 'قطع العنسي',
  description: 'قطع غيار تويوتا أصلية ومستعملة',
  latitude: '15.3694000',
  longitude: '44.1910000',
  mapUrl: 'https://maps.example/?q=15.3694000,44.1910000',
  stateId: 1,
  cityId: 2,
  districtId: 3,
  areaId: null,
  documentType: 'NATIONAL_ID',
  documents,
  updatedAt: '2024-03-05T10:00:00',
}

let storage: LocalStorageService
let flow: RegistrationFlow
let told: string[]
let accepted: unknown[]
/** What the server answers to the next calls: a result, or the sentence of a failure. */
let answers: { code: (string | null)[]; registration: (string | boolean)[] }
let registrations: JsonMap[]
/**
 * Who is signed in. While it is null, the auth state is an error that carries the latest failure.
 */
let person: AuthState | null

function newFlow() {
  let errorMessage = ''
  // A string is a failure: it is kept for `state.errorMessage` and null is returned, so the flow
  // has to fetch the reason from the state. Anything else is the result itself.
  const answer = <Result>(next: string | Result) => {
    if (typeof next !== 'string') return next
    errorMessage = next
    return null
  }
  const register = async (registration: object) => {
    registrations.push(registration as JsonMap)
    // An empty queue means success with a session. `??` lets a queued `false` through, which
    // stands for accepted but not signed in.
    return answer(answers.registration.shift() ?? true)
  }
  return new RegistrationFlow({
    auth: {
      // A getter, so that each reading sees the newest `person` and `errorMessage`.
      get state() {
        return person ?? new AuthState({ status: 'error', errorMessage })
      },
      requestOtp: async phone => {
        const failure = answers.code.shift()
        return failure ? answer<null>(failure) : { phone, ifDevModeOtp: '123456' }
      },
      // A customer's result is a plain yes or no, so a failure's null turns into false here. For a
      // business null has to stay apart from `signedIn: false`.
      registerCustomer: async registration => Boolean(await register(registration)),
      registerBusiness: async registration => {
        const signedIn = await register(registration)
        return signedIn === null ? null : { user: null, signedIn }
      },
    },
    storage,
    tell: text => told.push(text),
    wait: () => ({
      waitOut: async () => 'waited',
      leave() {},
      hasLeft: () => false,
      hasLeftSheet: () => false,
      end() {},
    }),
    showsDevelopmentCode: false,
    onAccepted: ({ accountType }, signedIn) => accepted.push([accountType, signedIn]),
  })
}

const stored = () => storage.getProviderRegistrationDraft()

// The order matters: `newFlow()` hands over the `storage` of that moment, so the storage has to be
// made first.
beforeEach(() => {
  vi.useFakeTimers()
  const secrets = { seal: async (text: string) => btoa(text), open: async (sealed: string) => atob(sealed) }
  storage = new LocalStorageService(memoryKeyValueStore(), secrets)
  told = []
  accepted = []
  registrations = []
  person = null
  answers = { code: [], registration: [] }
  flow = newFlow()
})
afterEach(() => vi.useRealTimers())

describe('the draft', () => {
  test('brings back everything, and hiding the app meanwhile does not empty it', async () => {
    await storage.setProviderRegistrationDraft(draft)
    // Deliberately not awaited: the save falls while the draft is still being read, when the flow
    // holds nothing yet. Writing then would wipe out the stored draft.
    const opening = flow.open('')
    await flow.save()
    await opening
    await flow.save()
    // Equal down to `updatedAt`, so the second save has not rewritten the unchanged draft either.
    expect(await stored()).toEqual(draft)
    expect(flow.state).toMatchObject({
      accountType: 'merchant',
      step: 'documents',
      texts: { businessName: 'قطع العنسي' },
      place: { stateId: 1, cityId: 2, districtId: 3, areaId: null },
      documents,
      code: '',
    })
  })

  // The stored step is held between 0 and 2: '7' becomes 2, the documents, and -1 becomes 0. 'x'
  // is no number and counts as 0.
  test.each([
    ['7', 'documents'],
    [1, 'code'],
    [-1, 'details'],
    ['x', 'details'],
  ])('of step %j opens at %s', async (step, expected) => {
    await storage.setProviderRegistrationDraft({ ...draft, step })
    await flow.open('MERCHANT')
    expect(flow.state.step).toBe(expected)
  })

  test('is written when the typing pauses, without the code', async () => {
    await flow.open('workshop')
    const write = vi.spyOn(storage, 'setProviderRegistrationDraft')
    // No time passes between the three, so each restarts the pause and one write is left. The
    // blank at the end of the last is kept, as the draft holds the text just as typed.
    for (const fullName of ['س', 'سع', 'سعيد ']) flow.write({ fullName })
    flow.typeCode('٤٥٦٧٨٩')
    // The pause is 700 ms: nothing may be written after 699, and the one more millisecond brings
    // the write.
    await vi.advanceTimersByTimeAsync(699)
    expect(write).not.toHaveBeenCalled()
    await vi.advanceTimersByTimeAsync(1)
    expect(write).toHaveBeenCalledOnce()
    expect(Object.keys((await stored()) ?? {}).sort()).toEqual(Object.keys(draft).sort())
    expect(await stored()).toMatchObject({ version: 2, accountType: 'workshop', step: 0, fullName: 'سعيد ' })
    // The code was typed in Arabic-Indic digits, so the search is for the same number in the
    // digits 0 to 9.
    expect(JSON.stringify(await stored())).not.toContain('456789')

    flow.write({ fullName: 'سعيد علي' })
    flow.close()
    // `close()` has already queued its write without waiting for the timer. Saves run one after
    // the other, so awaiting this one waits for that one too.
    await flow.save()
    expect(await stored()).toMatchObject({ fullName: 'سعيد علي' })
  })

  test('waits when the page is opened for another type, until that type is chosen', async () => {
    await storage.setProviderRegistrationDraft(draft)
    await flow.open('customer')
    flow.write({ phone: '733000999' })
    await vi.advanceTimersByTimeAsync(700)
    // A customer's registration is not stored, so even after the pause the merchant's draft is
    // untouched.
    expect(await stored()).toEqual(draft)
    flow.chooseType('merchant')
    // What was typed meanwhile wins over the draft, here the phone; the rest comes from storage.
    // The step stays at the details, not at the draft's documents.
    expect(flow.state).toMatchObject({
      step: 'details',
      documents,
      texts: { phone: '733000999', fullName: 'صالح العنسي' },
    })
  })

  test('of an application that was sent is neither opened nor replaced', async () => {
    // It is `stage` that marks an application as sent; the step in it still says 2.
    const sent = { ...draft, documents: undefined, version: 4, stage: 'approval_pending' }
    await storage.setProviderRegistrationDraft(sent)
    await flow.open('merchant')
    expect(flow.state).toMatchObject({ step: 'details', texts: { fullName: '' } })
    // No phone is typed, so it is not known to be another applicant's, and the sent application
    // has to stay.
    flow.write({ fullName: 'شخص آخر' })
    flow.close()
    await flow.save()
    expect(await stored()).toMatchObject({ stage: 'approval_pending', fullName: 'صالح العنسي' })

    await flow.open('', true)
    expect(flow.state.step).toBe('submitted')
  })

  test('of a new applicant is kept, although another application was sent from this phone', async () => {
    await storage.setProviderRegistrationDraft({ ...draft, stage: 'subscription' })
    await flow.open('merchant')
    // The number differs from the stored 770123456, which shows another applicant, so this draft
    // may replace the sent one.
    flow.write({ fullName: 'شخص آخر', phone: '733123456' })
    await flow.save()
    expect(await stored()).toMatchObject({ fullName: 'شخص آخر', version: 2 })
  })
})

describe('a merchant', () => {
  // Runs after the outer `beforeEach`, so the draft goes into the new storage and the flow opens
  // at the documents with a code typed.
  beforeEach(async () => {
    await storage.setProviderRegistrationDraft(draft)
    await flow.open('merchant')
    flow.typeCode('123456')
  })

  test('sends the application once, and the draft says what comes next, even when the page is left', async () => {
    const first = flow.register()
    // While the first request is under way, a second press must send nothing, and stepping back or
    // leaving must not stop it.
    flow.register()
    flow.backTo('code')
    flow.close()
    await first
    await flow.save()
    expect(registrations).toHaveLength(1)
    expect(registrations[0]).toMatchObject({
      accountType: 'MERCHANT',
      phone: '+967770123456',
      otpCode: '123456',
      businessDescription: draft.description,
      latitude: 15.3694,
      documents,
    })
    // The page was left before the answer, so nobody is sent on to another address; the accepted
    // application is stored all the same.
    expect(accepted).toEqual([])
    expect(await stored()).toMatchObject({ version: 3, step: 3, stage: 'subscription', phone: '770123456' })
    expect(await stored()).not.toHaveProperty('documents')
  })

  // Each case spoils one thing in a complete draft. The description has 4 letters once its blanks
  // are trimmed, below the 10 required. The last column is the step that the flow turns to, where
  // the fault can be mended.
  test.each<[string, () => void, string, string]>([
    ['a missing side', () => flow.holdDocument('BACK', null), 'يرجى رفع جميع الملفات المطلوبة', 'documents'],
    ['a missing place', () => flow.choosePlace({ ...flow.state.place, cityId: null }), 'اختر المحافظة', 'details'],
    ['a missing position', () => flow.write({ mapUrl: ' ' }), 'يرجى تحديد موقع المنشأة', 'details'],
    [
      'a short description',
      () => flow.write({ description: ' قصير ' }),
      'وصف النشاط يجب ألا يقل عن 10 أحرف',
      'details',
    ],
  ])('is told of %s before anything is sent', async (_, spoil, reason, step) => {
    // Awaited because holding a document is asynchronous; the other cases return at once.
    await spoil()
    await flow.register()
    expect(told).toEqual([expect.stringContaining(reason)])
    expect(registrations).toEqual([])
    expect(flow.state.step).toBe(step)
  })

  test('whose app was closed at the server’s yes still finds it there, and only then', async () => {
    await flow.open('', true)
    // The address alone proves nothing: with nobody signed in, the draft opens where it was left.
    // With the new provider signed in, the same address leads to the last step.
    expect(flow.state.step).toBe('documents')
    person = people.newProvider
    await flow.open('', true)
    await flow.save()
    expect(flow.state.step).toBe('submitted')
    expect(await stored()).toMatchObject({ version: 3, stage: 'subscription' })
  })

  test('asks for a new code when the old one has expired, and keeps the documents', async () => {
    answers.registration = [codeExpired]
    await flow.register()
    expect(told).toEqual(['انتهت صلاحية الرمز. اطلب رمزًا جديدًا ثم حاول مرة أخرى.'])
    // The used code is emptied and `busy` is released, so a new one can be asked for without
    // uploading the documents again.
    expect(flow.state).toMatchObject({ step: 'code', code: '', documents, busy: null })
  })
})

test('a customer is checked, registered and stored nowhere', async () => {
  await flow.open('customer')
  // The name has 2 letters where 3 are needed, and the email has no domain.
  flow.write({ fullName: 'نا', phone: '721234567', email: 'nada@' })
  expect(flow.check()).toBe(false)
  // Blanks around the texts and Arabic-Indic digits with a space and a hyphen are all accepted;
  // the request below carries them trimmed and as +967770123457.
  flow.write({ fullName: ' ندى علي ', phone: '٧٧٠ ١٢٣-٤٥٧', email: 'nada@example.com ' })
  expect(flow.check()).toBe(true)
  await flow.sendCode()
  flow.typeCode('12 34')
  expect(flow.check()).toBe(false)
  flow.typeCode('123456')
  await flow.register()
  expect(registrations).toEqual([
    { phone: '+967770123457', otpCode: '123456', fullName: 'ندى علي', email: 'nada@example.com' },
  ])
  expect(accepted).toEqual([['customer', true]])
  // Asks for a save outright, so the empty storage shows that a customer is left out on purpose
  // and not merely waiting for the timer.
  await flow.save()
  expect(await stored()).toBeNull()
})
