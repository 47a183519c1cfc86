const firstNames = 'صالح فاطمة عبدالسلام ياسين خالد نبيل فارس عمار أروى هشام بلقيس رشاد جمال'.split(' ')
const families = 'القباطي الحاشدي العزي الأغبري باوزير الوصابي المطري الحميري السقاف الزبيدي العولقي'.split(' ')
const homes = ['صنعاء، السبعين', 'صنعاء، معين', 'عدن، المنصورة', 'صنعاء، الثورة', 'تعز، المظفر', 'إب، الظهار']

/** Customers who have no part of their own in the cast. They sign in as everybody does: +967775000000 and onwards. */
export const crowdSize = 30

/** Any number names one of the crowd. */
export const crowdId = (number: number) => `u-${101 + (number % crowdSize)}`

export const passerBy = (number: number) => ({
  phone: `+967775${String(number).padStart(6, '0')}`,
  name: `${firstNames[number % firstNames.length]} ${families[number % families.length]}`,
  home: homes[number % homes.length] as string,
})
