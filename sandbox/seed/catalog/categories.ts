/*
 * Turns a nested table of part categories into the flat, two-level list that the rest of the
 * catalogue looks things up in. Each top category is added first and its children directly after
 * it, linked by parentId. Ids are given by position while the list grows, so the order of the
 * table decides them. The English names and slugs of the lower level are derived from the drawing
 * names.
 */
import { perWorld } from '../../server/world'

export interface Category {
  id: number
  /**
   * Null marks a category of the upper level; the tree goes no deeper than one level below that.
   */
  parentId: number | null
  nameAr: string
  nameEn: string
  slug: string
  /**
   * Children take the group of their parent. Several top categories can share one group, so it
   * does not identify a category.
   */
  group: string
  description: string
  /** The drawing that stands for it. */
  picture: string
}

// Group, name, name in English, drawing, description, and the categories below it with their drawings.
const tree: [string, string, string, string, string, Record<string, string>][] = [
  [
    'فرامل',
    'الفرامل',
    'Brakes',
    'brake-disc',
    'فحمات وهوبات وسوائل فرامل',
    { 'فحمات فرامل': 'brake-pads', 'هوبات فرامل': 'brake-disc', 'زيت فرامل': 'bottle' },
  ],
  [
    'محرك',
    'الفلاتر',
    'Filters',
    'oil-filter',
    'فلاتر زيت وهواء ومكيف ووقود',
    { 'فلتر زيت': 'oil-filter', 'فلتر هواء': 'air-filter', 'فلتر مكيف': 'cabin-filter', 'فلتر وقود': 'fuel-filter' },
  ],
  [
    'كهرباء',
    'البطاريات',
    'Batteries',
    'battery',
    'بطاريات جافة وكيابل اشتراك',
    { 'بطاريات سيارات': 'battery', 'كيابل اشتراك': 'jumper-cables' },
  ],
  [
    'إطارات',
    'الإطارات والجنوط',
    'Tires and wheels',
    'tyre',
    'إطارات صالون ودفع رباعي وجنوط',
    { إطارات: 'tyre', جنوط: 'wheel' },
  ],
  [
    'زيوت',
    'الزيوت والسوائل',
    'Oils and fluids',
    'oil-can',
    'زيوت محرك وقير وسوائل تبريد',
    { 'زيت محرك': 'oil-can', 'زيت قير': 'bottle', 'ماء رديتر': 'coolant' },
  ],
  [
    'كهرباء',
    'الإضاءة',
    'Lights',
    'headlight',
    'كشافات واصطبات ولمبات',
    { 'كشافات أمامية': 'headlight', 'اصطبات خلفية': 'tail-light', لمبات: 'bulb' },
  ],
  [
    'تعليق',
    'التعليق والتوجيه',
    'Suspension',
    'shock',
    'مساعدات ومقصات وأذرعة',
    { مساعدات: 'shock', مقصات: 'control-arm', أذرعة: 'tie-rod' },
  ],
  [
    'محرك',
    'قطع المحرك',
    'Engine parts',
    'spark-plugs',
    'بواجي وسيور وطرمبات وكراسي',
    { بواجي: 'spark-plugs', سيور: 'belt', 'طرمبات ماء': 'water-pump', 'كراسي مكينة': 'engine-mount' },
  ],
  [
    'محرك',
    'التبريد والتكييف',
    'Cooling',
    'radiator',
    'رديترات ومراوح وكمبروسرات',
    { رديترات: 'radiator', مراوح: 'fan', ثرموستات: 'thermostat', كمبروسرات: 'compressor' },
  ],
  ['هيكل', 'الهيكل', 'Body', 'bumper', 'صدامات ومرايا', { صدامات: 'bumper', 'مرايا جانبية': 'mirror' }],
  [
    'كهرباء',
    'الكهرباء والحساسات',
    'Electrical',
    'alternator',
    'دينمو وسلف وكويلات وحساسات',
    { دينمو: 'alternator', سلف: 'starter', كويلات: 'coil', حساسات: 'sensor' },
  ],
  [
    'إكسسوارات',
    'الإكسسوارات',
    'Accessories',
    'floor-mats',
    'دعاسات ومساحات وحوامل جوال',
    { دعاسات: 'floor-mats', مساحات: 'wipers', 'حوامل جوال': 'phone-holder' },
  ],
]

/**
 * Inserting a row or a child anywhere but at the end shifts every later id. Products find their
 * category by its Arabic name, so that name has to match the seeds exactly and be unique across
 * both levels.
 */
export const categories = perWorld(() => {
  const all: Category[] = []
  for (const [group, nameAr, nameEn, picture, description, children] of tree) {
    // The first category gets 1 and its three children 2 to 4, so the second category gets 5. The
    // id is kept here because the children need it after the list has grown.
    const id = all.length + 1
    // "Tires and wheels" becomes "tires-and-wheels".
    const slug = nameEn.toLowerCase().replaceAll(' ', '-')
    all.push({ id, parentId: null, nameAr, nameEn, slug, group, description, picture })
    // Object.entries keeps the order in which the names are written, which keeps the ids stable.
    for (const [childName, childPicture] of Object.entries(children)) {
      // The parent's slug in front keeps apart children that share a drawing: "bottle" gives both
      // "brakes-bottle" and "oils-and-fluids-bottle". Within one parent a drawing may therefore be
      // used only once.
      const childSlug = `${slug}-${childPicture}`
      all.push({
        id: all.length + 1,
        parentId: id,
        nameAr: childName,
        nameEn: childPicture.replaceAll('-', ' '),
        slug: childSlug,
        group,
        description: '',
        picture: childPicture,
      })
    }
  }
  return all
})
