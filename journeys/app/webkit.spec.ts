import { spawn } from 'node:child_process'
import { code, expect, people, test } from '../market'

/** Every browser on an iPhone is WebKit. It is spoken to through its driver; `npm test` installs that and names it here. */
const driver = process.env.WEBKIT_DRIVER ?? ''

test.skip(!driver, 'Needs the driver of WebKit, named in WEBKIT_DRIVER')

test('in WebKit a person signs in, and out through the menu and its question', async ({ baseURL }) => {
  test.slow()
  const port = Number(new URL(baseURL ?? '').port) + 200 + test.info().parallelIndex
  const running = spawn('xvfb-run', ['-a', driver, `--port=${port}`], { detached: true })
  let session = ''
  const call = async (path: string, body?: object) => {
    const method = body ? 'POST' : 'DELETE'
    const reply = await fetch(`http://127.0.0.1:${port}/session${session}${path}`, {
      method,
      body: JSON.stringify(body),
    })
    return (await reply.json()).value
  }
  /** Fails while the element is missing, covered or without a height. */
  const act = (deed: string, xpath: string, body = {}) =>
    expect(async () => {
      const found = await call('/element', { using: 'xpath', value: `(${xpath})[last()]` })
      expect(await call(`/element/${Object.values(found)[0]}/${deed}`, body)).toBeNull()
    }, `${deed} ${xpath}`).toPass({ timeout: 30_000 })
  const press = (name: string, within = '') => act('click', `${within}//button[.='${name}' or @aria-label='${name}']`)
  try {
    await expect(async () => {
      session = `/${(await call('', { capabilities: {} })).sessionId}`
    }).toPass()
    await call('/window/rect', { width: 460, height: 900 })
    await call('/url', { url: `${baseURL}/login` })
    await act('value', '//input[@type="tel"]', { text: people.customer })
    await press('تسجيل الدخول')
    await act('value', '//input[@name="code"]', { text: code })
    await press('تأكيد')
    await press('فتح القائمة')
    await press('تسجيل الخروج', '//dialog')
    await press('تسجيل الخروج', '//dialog[.//h2="تسجيل الخروج"]')
    await act('click', '//input[@type="tel"]')
  } finally {
    if (session) await call('')
    if (running.pid) process.kill(-running.pid)
  }
})
