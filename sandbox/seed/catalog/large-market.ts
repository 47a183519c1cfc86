/*
 * Generates a large number of product seeds by arithmetic, with no randomness, so that every run
 * gives the same market. It walks through the usual parts for one car generation, then moves on to
 * the next generation, and derives number, price, sale, stock and branch from the running index.
 * The seeds have the same shape as the handwritten ones and are shelved by the same code in
 * products.ts.
 */
import type { World } from '../../server/world'
import type { ProductSeed } from './products'
import { vehicleCatalogue } from './vehicles'

// What is sold for nearly every car: category, title, brand, usual price.
const usual: [string, string, string, number][] = [
  ['فحمات فرامل', 'فحمات فرامل أمامية', 'كيودا', 14000],
  ['هوبات فرامل', 'هوبات فرامل أمامية', 'كيودا', 29000],
  ['فلتر زيت', 'فلتر زيت', 'هانسو', 2500],
  ['فلتر هواء', 'فلتر هواء', 'رينتك', 4800],
  ['فلتر مكيف', 'فلتر مكيف', 'هانسو', 3200],
  ['مساعدات', 'مساعد أمامي', 'كيودا', 33000],
  ['مقصات', 'مقص سفلي', 'هانسو', 22000],
  ['أذرعة', 'ذراع دركسون', 'رينتك', 7000],
  ['بواجي', 'طقم بواجي', 'كيودا', 12000],
  ['طرمبات ماء', 'طرمبة ماء', 'هانسو', 18500],
  ['كراسي مكينة', 'كرسي مكينة', 'أصلي وكالة', 21000],
  ['رديترات', 'رديتر ماء', 'كيودا', 47000],
  ['كشافات أمامية', 'كشاف أمامي', 'كيودا', 52000],
  ['اصطبات خلفية', 'اصطب خلفي', 'أصلي وكالة', 28000],
  ['مرايا جانبية', 'مراية جانبية', 'هانسو', 26000],
  ['دينمو', 'دينمو', 'أصلي وكالة', 49000],
  ['كويلات', 'كويل إشعال', 'كيودا', 13000],
]
/**
 * Branch 111 stands here twice and so gets a double share. Steps of 3 through ten places reach
 * each place once in ten listings.
 */
const branches = [111, 112, 113, 121, 122, 131, 132, 141, 142, 111]

/** 1,200 listings that nobody wrote by hand: every usual part for every generation of every car, until it is enough. */
export function inventStock(world: World): ProductSeed[] {
  const { models, variants } = vehicleCatalogue(world)
  const generations = variants.map(variant => {
    const model = models.find(one => one.id === variant.model_id)
    // This has to stay in the form that readFitment parses: name, space, two four-digit years. No
    // engine is named, so the part fits all engines of those years.
    return `${model?.name_ar} ${variant.year_from}-${variant.year_to}`
  })
  return Array.from({ length: 1200 }, (_, index) => {
    const [category, title, brand, price] = usual[index % usual.length] as (typeof usual)[number]
    // With 17 parts a round, 1,200 listings make 70 full rounds and a last one of 10 parts.
    const round = Math.floor(index / usual.length)
    const fits = generations[round % generations.length] as string
    // Adds 0 to 3,000 in steps of 250. Index 18 is the second part at 29,000 plus 9 steps, so
    // 31,250; as 18 divides by 6 it is also on sale, at 85 percent rounded to hundreds: 26,600.
    const asked = price + ((index * 7) % 13) * 250
    return {
      title: `${title} ${fits}`,
      category,
      brand,
      oem: `BR${100000 + index * 17}`,
      fits,
      text: `${title} مطابق للمقاس الأصلي.`,
      warranty: 90,
      offers: [
        {
          at: branches[(index * 3) % branches.length] as number,
          price: asked,
          sale: index % 6 ? undefined : Math.round((asked * 0.85) / 100) * 100,
          stock: (index * 11) % 40,
        },
      ],
    }
  })
}
