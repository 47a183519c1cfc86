import { expect, test } from 'vitest'
import { blankCoupon, couponChecks, couponOf } from './coupon-form'

test.each([
  ['1,000', 1000],
  ['١٠٠٠', 1000],
  ['', undefined],
])('the limit "%s" is read', (usageLimit, read) => {
  expect(couponChecks.usageLimit(usageLimit, blankCoupon)).toBeFalsy()
  expect(couponOf({ ...blankCoupon, usageLimit }).usageLimit).toBe(read)
})

test.each(['1O0', '1.5', '12,5', '0', '-3'])('the limit "%s" stops the save', typed => {
  expect(couponChecks.usageLimit(typed, blankCoupon)).toBeTruthy()
  expect(couponChecks.perUserLimit(typed, blankCoupon)).toBeTruthy()
})

test('a greatest discount of 0 stops the save', () => {
  expect(couponChecks.maxDiscountAmount('0', blankCoupon)).toBeTruthy()
})

test('nobody takes off more than all', () => {
  expect(couponChecks.discountValue('3000', blankCoupon)).toBeTruthy()
  expect(couponChecks.discountValue('3000', { ...blankCoupon, discountType: 'FIXED_AMOUNT' })).toBeFalsy()
})

test('free delivery pays no heed to the hidden value', () => {
  const form = { ...blankCoupon, discountType: 'FREE_DELIVERY', discountValue: '12,5' }
  expect(couponChecks.discountValue('12,5', blankCoupon)).toBeTruthy()
  expect(couponChecks.discountValue('12,5', form)).toBeFalsy()
  expect(couponOf({ ...form, discountValue: '10' }).discountValue).toBe(0)
})
