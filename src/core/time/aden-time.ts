import { serverNow } from '@/core/time/server-now'

// Workshops live by Aden time, three hours ahead of UTC all year, wherever the device believes itself to be.
const onAdenClock = (moment: Date) => new Date(moment.getTime() + 3 * 3_600_000).toISOString()

/** "2026-05-05" */
export const adenDay = (moment = serverNow()) => onAdenClock(moment).slice(0, 10)

/** "09:30" */
export const adenTime = (moment: Date) => onAdenClock(moment).slice(11, 16)

export const adenMoment = (day: string, time: string) => new Date(`${day}T${time}:00+03:00`)

export const addDays = (day: string, count: number) =>
  new Date(Date.parse(day) + count * 86_400_000).toISOString().slice(0, 10)
