import { expect, test } from 'vitest'
import { activeNotificationCount, isSwitchedOn, systemFlags } from './flag-catalogue'
import { readFeatureFlag, readSetting, valueToSend } from './setting'

test.each([
  [{ value: 7 }, '١٬٢٠٠', '1200'],
  [{ value: 7, valueText: '7' }, 'سبعة', null],
  [{ value: 7 }, '', null],
  [{ value: { a: 1 } }, '{"a": 2', null],
  [{ value: { a: 1 } }, '[2]', null],
  [{ value: [1] }, ' [2] ', '[2]'],
  [{ value: '007' }, ' 008 ', '008'],
  [{ valueText: ' a\nb ' }, ' a\nb ', ' a\nb '],
  [{ value: { enabled: true }, valueText: 'on' }, 'off', 'off'],
])('%j typed as %j is sent as %j', (row, typed, sent) => expect(valueToSend(typed, readSetting(row))).toBe(sent))

test.each([
  [{ value: { enabled: false }, enabled: true }, 'yes', false],
  [{ valueText: 'ON' }, 'no', true],
  [{ valueText: 'yes' }, 'no', false],
  [{}, 'yes', true],
  [{}, 'perhaps', false],
])('maintenance with the flag %j and the setting "%s"', (flag, value, on) => {
  const flags = [readFeatureFlag({ key: 'app.maintenance_mode.enabled', ...flag })]
  const settings = [readSetting({ key: 'app.maintenance_mode', value })]
  expect(systemFlags.map(spec => isSwitchedOn(spec, { flags, settings }))).toEqual([on, true, true, true])
})

test('the counter agrees with the switches', () => expect(activeNotificationCount({ flags: [], settings: [] })).toBe(7))
