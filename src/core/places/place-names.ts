import { SmartSearch } from '@/core/search/smart-search'

// The server's lists have one Arabic name for each place. People, profiles and maps write them in many ways.

const latinSpellings: Record<string, string> = {
  صنعاء: 'sanaa sana',
  أمانة: 'amanat amanah',
  العاصمة: 'asimah asima',
  عدن: 'aden',
  تعز: 'taiz taizz',
  إب: 'ibb',
  الحديدة: 'hodeidah hudaydah',
  حضرموت: 'hadramaut hadramout hadhramaut',
  المكلا: 'mukalla',
  ذمار: 'dhamar',
  عمران: 'amran',
  صعدة: 'saada sadah',
  حجة: 'hajjah',
  المحويت: 'mahwit mahweet',
  البيضاء: 'bayda',
  مأرب: 'marib',
  شبوة: 'shabwah shabwa',
  أبين: 'abyan',
  لحج: 'lahij lahj',
  الضالع: 'dhale dali',
  المهرة: 'mahrah mahra',
  الجوف: 'jawf',
  ريمة: 'raymah raimah',
  سقطرى: 'socotra suqutra',
  أزال: 'azal',
  السبعين: 'sabaeen',
  معين: 'maeen',
  الوحدة: 'wahdah',
  عام: 'general',
}

const wordsOfText = (text: string) => new Set(text.split(' '))
const latinArticles = wordsOfText('al ad an ar as ash at az el')
/** They say what kind of place it is, not which. */
const titles = wordsOfText('محافظه مديريه مدينه منطقه حي governorate province district city')
/** So many places share these that they make no two of them alike. */
const common = wordsOfText('شارع street road بني بيت بير جبل وادي سوق باب قريه')

const plainWord = (word: string) => word.replace(/^ال(?=..)/, '')
const plain = (text: string) =>
  SmartSearch.normalize(text.replace(/['’‘`ʼʿʾء]/g, '').replace(/[،؛؟]/g, ' '))
    .replaceAll('ة', 'ه')
    .split(' ')
    .map(plainWord)

const arabicOf = new Map(
  Object.entries(latinSpellings).flatMap(([name, spellings]) =>
    spellings.split(' ').map(spelling => [spelling, plain(name).join(' ')] as const),
  ),
)

/** One form for all spellings of a name, without article and title: "Sana'a Governorate" and "محافظة صنعاء" are equal. */
export const normalizePlaceName = (name: string) =>
  plain(name)
    .filter(word => !latinArticles.has(word) && !titles.has(word))
    .map(word => arabicOf.get(word) ?? word)
    .join(' ')

const capital = normalizePlaceName('صنعاء')
const capitalGovernorate = normalizePlaceName('أمانة العاصمة')

/** The texts that say something, each once, however often it is repeated in other spellings. */
export function uniqueNames(names: readonly (string | null | undefined)[]) {
  const known = new Map<string, string>()
  for (const name of names) {
    const key = normalizePlaceName(name ?? '')
    if (name && key && !known.has(key)) known.set(key, name.trim())
  }
  return [...known.values()]
}

/**
 * The entry that the names mean, or nothing. The same name beats one that holds it as a whole word, and that beats one
 * with a word in common; among equals the earlier name decides. An address text may stand among the names.
 */
export function bestPlaceMatch<Item extends { name: string }>(
  items: readonly Item[],
  names: readonly (string | null | undefined)[],
): Item | undefined {
  const entries = items.map(item => ({ item, name: normalizePlaceName(item.name) }))
  const wanted = names.flatMap(name => (name ?? '').split(/[،,;\n]| [-–] /).map(normalizePlaceName))
  // The capital is a governorate of its own, beside the one that bears its name; lists have either, or both.
  if (wanted.includes(capitalGovernorate)) wanted.unshift(capitalGovernorate, capital)
  else if (wanted.includes(capital)) wanted.push(capitalGovernorate)
  let best: Item | undefined
  let bestLikeness = 0
  for (const name of wanted) {
    for (const entry of entries) {
      const likeness = likenessOf(entry.name, name)
      if (likeness <= bestLikeness) continue
      best = entry.item
      bestLikeness = likeness
    }
  }
  return best
}

function likenessOf(one: string, other: string) {
  const words = tellingWords(one)
  const otherWords = tellingWords(other)
  if (!words.length || !otherWords.length) return 0
  if (one === other) return 3
  if (` ${one} `.includes(` ${other} `) || ` ${other} `.includes(` ${one} `)) return 2
  return words.some(word => otherWords.includes(word)) ? 1 : 0
}

const tellingWords = (name: string) => name.split(' ').filter(word => word.length > 1 && !common.has(word))
