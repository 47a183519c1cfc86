import { expect, test, vi } from 'vitest'
import { ApiClient } from '@/core/http/api-client'
import { TransportFailure, type TransportRequest } from '@/core/http/transport'
import { LocalStorageService } from '@/core/storage/local-storage-service'
import { tr } from '@/core/texts/texts'
import { memoryKeyValueStore } from '@/platform/key-value-store'
import { LocaleController } from './locale-controller'
import { TranslationRepository } from './translation-repository'

test("the server's wording replaces ours, and trouble with it changes nothing", async () => {
  const requests: TransportRequest[] = []
  let reply: unknown = { data: { translations: { 'common.save': 'احفظ', 'common.edit': null, 'common.close': 5 } } }
  const api = new ApiClient(async request => {
    requests.push(request)
    if (reply === null) throw new TransportFailure('connectionError', 'offline')
    return { status: 200, headers: new Headers(), data: reply }
  })
  const local = new LocalStorageService(memoryKeyValueStore())
  const controller = new LocaleController(local, new TranslationRepository(api), api)
  const watcher = vi.fn()
  controller.store.subscribe(watcher)
  const texts = () => ['common.save', 'common.edit', 'common.close'].map(key => tr(key))

  await Promise.all([controller.start(), controller.start()])
  expect(requests).toMatchObject([{ path: '/system/translations/catalog', query: { locale: 'ar', platform: 'WEB' } }])
  expect(texts()).toEqual(['احفظ', 'تعديل', '5'])
  expect(await local.getLocaleCode()).toBe('ar')

  reply = { data: { translations: ['common.save'] } }
  await controller.setLocale()
  expect(requests.at(-1)).toMatchObject({ method: 'PATCH', path: '/me/locale', data: { locale: 'ar' } })
  reply = null
  await controller.setLocale()
  await controller.refreshCatalog()
  expect(texts()).toEqual(['احفظ', 'تعديل', '5'])
  expect(watcher).toHaveBeenCalledTimes(4)
})
