/** Which share of many phones asked within the same second, at worst. */
export const busiestSecond = (times: readonly number[]) =>
  Math.max(...times.map(from => times.filter(time => time >= from && time < from + 1000).length)) / times.length
