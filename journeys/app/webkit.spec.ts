import { spawn } from 'node:child_process'
import { code, expect, people, test } from '../market'

/** Every browser on an iPhone is WebKit. It is spoken to through its driver; `npm test` installs that and names it here. */
const driver = process.env.WEBKIT_DRIVER ?? ''

test.skip(!driver, 'Needs the driver of WebKit, named in WEBKIT_DRIVER')

test('in WebKit a person signs in, and out through the menu and its question', async ({ baseURL }) => {
  test.slow()
  let port = Number(new URL(baseURL ?? '').port) + 200 + test.info().parallelIndex
  const start = () => spawn('xvfb-run', ['-a', driver, `--port=${port}`], { detached: true })
  let running = start()
  let session = ''
  const call = async (path: string, body?: object) => {
    const method = body ? 'POST' : 'DELETE'
    const reply = await fetch(`http://127.0.0.1:${port}/session${session}${path}`, {
      method,
      body: JSON.stringify(body),
    })
    return (await reply.json()).value
  }
  const find = (xpath: string): Promise<object[]> => call('/elements', { using: 'xpath', value: xpath })
  /** Fails while the element is missing, covered or without a height. */
  const act = async (deed: string, xpath: string, body = {}) => {
    const [id] = Object.values((await find(xpath)).at(-1) ?? {})
    expect(await call(`/element/${id}/${deed}`, body)).toBeNull()
  }
  const type = (text: string, xpath: string) => expect(() => act('value', xpath, { text })).toPass({ timeout: 30_000 })
  const button = (name: string) => `//button[.='${name}' or @aria-label='${name}']`
  /** Presses until the next thing stands there, since a tap that follows another too closely counts as its second. */
  const press = (xpath: string, next: string) =>
    expect(async () => {
      if ((await find(next)).length) return
      await act('click', xpath)
      expect(await find(next)).not.toEqual([])
    }, `from ${xpath} to ${next}`).toPass({ timeout: 30_000 })
  const [phone, otp, question] = ['//input[@type="tel"]', '//input[@name="code"]', '//dialog[.//h2="تسجيل الخروج"]']
  try {
    await expect(async () => {
      // It ends at once where another program has the port.
      if (running.exitCode !== null) {
        port += 10
        running = start()
      }
      session = `/${(await call('', { capabilities: {} })).sessionId}`
    }).toPass()
    await call('/window/rect', { width: 460, height: 900 })
    await call('/url', { url: `${baseURL}/login` })
    await type(people.customer, phone)
    await press(button('تسجيل الدخول'), otp)
    await type(code, otp)
    await press(button('تأكيد'), button('فتح القائمة'))
    // The question that follows has a button of the same name.
    const signOut = `//dialog[@aria-label="القائمة"]${button('تسجيل الخروج')}`
    await press(button('فتح القائمة'), signOut)
    await press(signOut, question)
    await press(question + button('تسجيل الخروج'), phone)
  } finally {
    if (session) await call('')
    if (running.pid && running.exitCode === null) process.kill(-running.pid)
  }
})
