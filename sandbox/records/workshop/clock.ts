/*
 * Converts between UTC moments and the days and times on a workshop's wall. Shifted moments are
 * only read as text: 22:30Z on 5 May gives day "2026-05-06" and time "01:30".
 */
import { days, minutes, type World } from '../../server/world'

// Workshops live by Aden time: three hours ahead of UTC all year.
const shifted = (moment: Date | string) => new Date(new Date(moment).getTime() + minutes(180)).toISOString()

/** "2026-05-05" */
export const dayOf = (moment: Date | string) => shifted(moment).slice(0, 10)
/** "09:30" */
export const timeOf = (moment: Date | string) => shifted(moment).slice(11, 16)
export const dayFromToday = (world: World, count = 0) => dayOf(new Date(world.now().getTime() + days(count)))
export const momentOf = (day: string, time: string) => new Date(`${day}T${time}:00+03:00`).toISOString()
/** Sunday is 0. */
export const weekDayOf = (day: string) => new Date(day).getUTCDay()

/**
 * The fixed width lets callers order times by comparing strings.
 */
export const isTime = (text: string) => /^([01]\d|2[0-3]):[0-5]\d$/.test(text)
export const isDay = (text: string) => /^\d{4}-\d\d-\d\d$/.test(text) && !Number.isNaN(Date.parse(text))
