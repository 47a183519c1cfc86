/** Over a list of which only the first are shown: "أداء الفروع: أعلى 8 من 60". */
export const cutTitle = (title: string, first: 'أعلى' | 'أحدث' | 'أول', most: number, rows: readonly unknown[]) =>
  rows.length > most ? `${title}: ${first} ${most} من ${rows.length}` : title
