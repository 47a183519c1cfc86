import { expect, test } from 'vitest'
import { bestPlaceMatch, uniqueNames } from './place-names'

const named = (names: string) => names.split('، ').map((name, id) => ({ id, name }))
const cities = named('إب، أبين، لحج، صنعاء، أمانة العاصمة، الحديدة، زبيد، البيضاء، عدن، تعز')

test.each([
  // Two letters stand inside many names, and mean only themselves.
  [['محافظة أبين'], 'أبين'],
  [['Abyan Governorate'], 'أبين'],
  [['محافظة إب'], 'إب'],
  [['IBB'], 'إب'],
  [['الحجيلة، باجل، الحديدة'], 'الحديدة'],
  [['شارع عدنان'], undefined],
  // Spellings
  [["SANA'A"], 'صنعاء'],
  [['صَنعا'], 'صنعاء'],
  [["Sana'a", 'Amanat Al Asimah'], 'أمانة العاصمة'],
  [['محافظة صنعاء'], 'صنعاء'],
  [['حديده'], 'الحديدة'],
  [['Al Hudaydah'], 'الحديدة'],
  [['Taizz'], 'تعز'],
  // The earlier name decides among equals, and a place named in full beats a street that is called after one.
  [['زبيد', 'الحديدة'], 'زبيد'],
  [['شارع تعز، الشيخ عثمان، عدن'], 'عدن'],
  [[null, '', 'المدينة'], undefined],
])('%j is the city %s', (names, city) => expect(bestPlaceMatch(cities, names)?.name).toBe(city))

test('a list with only one of the capital’s names is found by the other', () => {
  expect(bestPlaceMatch(named('عدن، أمانة العاصمة'), ['صنعاء'])?.id).toBe(1)
  expect(bestPlaceMatch(named('عدن، صنعاء'), ['أمانه العاصمه'])?.id).toBe(1)
})

const districts = named('حي الوحدة، صيرة، بني الحارث، خور مكسر، مدينة الشعب، النطاق العام')
test.each([
  ['حي الزهور', undefined],
  ['بني حشيش', undefined],
  ['مديرية خور مكسر', 'خور مكسر'],
  ['مكسر القديمة', 'خور مكسر'],
  ['شارع الوحدة', 'حي الوحدة'],
  ['عام', 'النطاق العام'],
])('%s is the district %s', (name, district) => expect(bestPlaceMatch(districts, [name])?.name).toBe(district))

test('a name is said once, in its first spelling', () => {
  expect(uniqueNames([' شارع حدة ', undefined, 'صنعاء', "Sana'a", '، ', 'محافظة صنعاء'])).toEqual(['شارع حدة', 'صنعاء'])
})
