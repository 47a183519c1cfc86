/*
 * Tests what becomes of a registration when the server's answer is lost. The flow runs against a
 * sandbox market, where a call can be made to fail before or after it is carried out. The tests
 * then repeat, correct, reload or change the number, and compare what the applicant learns with
 * what the office holds. The variables below are shared by the helpers and set anew before each
 * test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import '@/core/texts/account-texts'
import { apiClient } from '@/core/http/api-client'
import { toMaps } from '@/core/read/read'
import { AuthController } from '@/data/auth/auth-controller'
import { authErrorMessage, isAccountTypeConflict } from '@/data/auth/auth-errors'
import { type TestClient, type TestMarket, testMarket } from '@/data/sandbox.fixture'
import { cast, oneTimeCode } from '../../../../sandbox/seed/people'
import { RegistrationFlow } from './registration-flow'

let market: TestMarket
let phone: TestClient
let auth: AuthController
let flow: RegistrationFlow
let told: string[]
/** Of each registration that ended well: its type, and whether it signed its owner in. */
let accepted: [string, boolean][]
/** Whoever waits at the sheet presses "confirm" so often, and then leaves it. */
let confirmations: number

const owner = {
  fullName: 'صالح العنسي',
  phone: '770123456',
  email: 'saleh@example.com',
  address: 'شارع الزبيري، صنعاء',
  businessName: 'قطع العنسي',
  description: 'قطع غيار أصلية ومستعملة',
  latitude: '15.3694',
  longitude: '44.191',
  mapUrl: 'https://maps.example/?q=15.3694,44.191',
}
const passport = { name: 'passport.jpg', type: 'image/jpeg', bytes: new Uint8Array([1, 2, 3]) }

/**
 * Makes a new flow on the same storage and auth controller. After `flow.close()` this acts as a
 * reload: what was in memory is gone, and what was stored remains.
 */
async function openPage() {
  flow = new RegistrationFlow({
    auth,
    storage: phone.local,
    tell: text => told.push(text),
    wait: () => {
      let hasLeft = false
      return {
        async waitOut({ failure }) {
          // With 0 confirmations the first failure is thrown on at once and the sheet counts as
          // left. With 1, the first call finds 1 > 0 and confirms, and a second would find 0 and
          // leave.
          if (confirmations-- > 0) return 'confirmed'
          hasLeft = true
          throw failure
        },
        leave() {},
        hasLeft: () => hasLeft,
        hasLeftSheet: () => hasLeft,
        end() {},
      }
    },
    showsDevelopmentCode: true,
    onAccepted: ({ accountType }, signedIn) => accepted.push([accountType, signedIn]),
  })
  await flow.open('')
}

beforeEach(async () => {
  market = testMarket()
  phone = market.guest()
  // `apiClient` is shared by the whole program, so its `once` is led to this test's phone;
  // `restoreAllMocks` undoes that afterwards.
  vi.spyOn(apiClient, 'once').mockImplementation((work, options) => phone.api.once(work, options))
  auth = new AuthController(phone.session, async () => ({
    authRepository: phone.auth,
    authErrorMessage,
    isAccountTypeConflict,
  }))
  told = []
  accepted = []
  confirmations = 0
  await openPage()
})
afterEach(() => vi.restoreAllMocks())

/**
 * Stops just short of `register()`, so that a test can arrange the loss first. A customer needs no
 * place and no document.
 */
async function fillIn(type: 'customer' | 'merchant') {
  flow.chooseType(type)
  flow.write(owner)
  if (type === 'merchant') {
    flow.choosePlace({ stateId: 1, cityId: 1, districtId: 1, areaId: null })
    flow.chooseDocumentType('PASSPORT')
    await flow.holdDocument('MAIN', passport)
  }
  await flow.sendCode()
}
/** The server does it, or does not, and nobody hears of it. */
const lose = (type: string, isCarriedOut = true) =>
  phone.control({ [isCarriedOut ? 'failAfterWrite' : 'fail']: { path: `/auth/register/${type}`, status: 504 } })

/**
 * Asks as the admin, since the office's list shows what was really stored. The filter leaves out
 * requests that do not bear this owner's names.
 */
async function applications() {
  const office = await market.signIn('admin')
  const requests = toMaps((await office.call('GET', '/admin/verifications')).data)
  return requests.map(one => one.organization_name).filter(name => /العنسي|صالح/.test(String(name)))
}

/**
 * Leaves the flow in doubt: no message, no success, and one entry in `sent`. Pass false for a
 * request that the server never carried out.
 */
async function loseApplication(isCarriedOut = true) {
  await fillIn('merchant')
  await lose('business', isCarriedOut)
  await flow.register()
  expect([told, accepted, flow.state.sent.length]).toEqual([[], [], 1])
}

test('the same again brings the answer and the session, from the sheet as from the form', async () => {
  await loseApplication()
  // The repeated request loses its answer too. The one confirmation at the sheet sends it again,
  // and still the office holds a single application.
  await lose('business')
  confirmations = 1
  await flow.register()
  expect([accepted, flow.state.note, await applications()]).toEqual([[['merchant', true]], '', ['قطع العنسي']])
})

test('a correction of an application that had arrived is not told as accepted', async () => {
  await loseApplication()
  flow.write({ businessName: 'العنسي لقطع الغيار' })
  await flow.register()
  // False means accepted without a session: the first application stands under its old name, and
  // the correction did not reach it.
  expect([accepted, await applications()]).toEqual([[['merchant', false]], ['قطع العنسي']])
  expect(flow.state.note).toContain('سُجل ما أرسلته أولًا باسم «قطع العنسي» (تاجر)، دون ما غيّرته بعده.')
  await flow.close()
  await openPage()
  // The note has to survive the reload, so it is looked for after opening the submitted page from
  // storage.
  await flow.open('', true)
  expect(flow.state.note).toContain('قطع العنسي')
})

// Here the server has written nothing, so the corrected application is the first to arrive and
// signs its owner in as usual.
test('a correction of one that had not arrived stands', async () => {
  await loseApplication(false)
  flow.write({ businessName: 'العنسي لقطع الغيار' })
  await flow.register()
  expect([accepted, flow.state.note]).toEqual([[['merchant', true]], ''])
  expect(await applications()).toEqual(['العنسي لقطع الغيار'])
})

test.each([
  ['unchanged', {}, ''],
  ['corrected', { description: 'قطع غيار لكل السيارات' }, 'دون ما غيّرته بعده'],
])('after a reload a new code tells that it had arrived: %s', async (_case, correction, note) => {
  await loseApplication()
  await flow.close()
  await openPage()
  flow.write(correction)
  await flow.resendCode()
  expect([told, accepted]).toEqual([[], [['merchant', false]]])
  // Every text contains the empty string, so this line proves nothing for the unchanged case; the
  // next one checks that its note is really empty.
  expect(flow.state.note).toContain(note)
  expect(Boolean(flow.state.note)).toBe(Boolean(note))
})

test('with another number both may stand, and a number that is somebody else’s is still refused', async () => {
  await loseApplication()
  flow.write({ phone: cast.customer[0] })
  await flow.resendCode()
  // `splice(0)` hands over the messages and empties the list, so the refusal is not counted again
  // later.
  expect([told.splice(0), accepted]).toEqual([[expect.stringContaining('مستخدم بالفعل')], []])
  flow.write({ phone: '733123456' })
  await flow.resendCode()
  told = []
  await flow.register()
  // The same business name stands twice because the two applications came from different numbers.
  expect([accepted, await applications()]).toEqual([[['merchant', true]], ['قطع العنسي', 'قطع العنسي']])
  expect(flow.state.note).toContain('+967770123456')
})

test('a customer who corrects the name, or wants a store instead, learns which account stands', async () => {
  await fillIn('customer')
  await lose('customer')
  await flow.register()
  flow.write({ fullName: 'صالح علي' })
  await flow.sendCode()
  expect([told, accepted, flow.state.accountType]).toEqual([[], [['customer', false]], 'customer'])
  expect(flow.state.note).toContain('«صالح العنسي» (عميل)')
})

test.each(['before', 'after'])(
  'whoever signs in when its owner has left is neither told nor replaced: an answer %s the code',
  async moment => {
    await fillIn('merchant')
    let release = () => {}
    // Holds the request back until `release()` is called. The promise runs its function at once,
    // so `release` is the real one before anything is sent.
    phone.line.opens = new Promise(done => {
      release = () => done(undefined)
    })
    const sending = flow.register()
    await vi.waitFor(() => expect(phone.sent.at(-1)?.path).toBe('/auth/register/business'))
    // The registration is already waiting on the old promise; taking it away here lets the login
    // calls below go through.
    phone.line.opens = undefined
    await flow.close()
    const [number, name] = cast.customer
    const answer = () => {
      release()
      return sending
    }
    await auth.startPhoneLogin(number)
    if (moment === 'before') await answer()
    // Even when the late answer has come in by now, it must neither disturb the login under way
    // nor leave a token behind.
    expect([auth.state.status, await phone.secure.getAccessToken()]).toEqual(['otpSent', null])
    await auth.verifyTrustedDeviceOtp({ phone: number, otpCode: oneTimeCode })
    // In the "before" case this is the second call. Resolving a promise again does nothing, and
    // the same `sending` is awaited.
    await answer()
    expect([told, accepted, auth.state.status, auth.state.user?.displayName]).toEqual([[], [], 'authenticated', name])
    expect((await phone.auth.getCurrentUser()).displayName).toBe(name)
  },
)
