import { bestPlaceMatch } from './place-names'

const table: [name: string, latitude: number, longitude: number][] = [
  ['صنعاء', 15.3694, 44.191],
  ['عدن', 12.7794, 45.0367],
  ['تعز', 13.5795, 44.0209],
  ['إب', 13.9667, 44.1833],
  ['الحديدة', 14.7978, 42.9545],
  ['المكلا', 14.5425, 49.1242],
  ['ذمار', 14.5427, 44.4051],
  ['عمران', 15.6594, 43.9439],
  ['صعدة', 16.9402, 43.7639],
  ['حجة', 15.6942, 43.6058],
  ['المحويت', 15.4701, 43.5448],
  ['البيضاء', 13.9852, 45.5727],
  ['مأرب', 15.4625, 45.3258],
  ['شبوة', 14.5513, 46.8319],
  ['أبين', 13.6343, 46.0563],
  ['لحج', 13.0567, 44.8819],
  ['الضالع', 13.6957, 44.7314],
  ['المهرة', 16.2079, 52.176],
  ['الجوف', 16.1589, 44.7769],
  ['ريمة', 14.6278, 43.7148],
  ['سقطرى', 12.4634, 53.8237],
]

/** Where the well-known places lie: what the app can find on a map without asking anybody. */
export const placeCentres = table.map(([name, latitude, longitude]) => ({ name, latitude, longitude }))

export const centreNamed = (text: string) => bestPlaceMatch(placeCentres, [text])
