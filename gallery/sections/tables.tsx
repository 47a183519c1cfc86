import { useState } from 'react'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { showSnack } from '@/ui/feedback/snack'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppSearchField } from '@/ui/fields/app-search-field'
import { AppList } from '@/ui/lists/app-list'
import { AppTable } from '@/ui/lists/app-table'
import type { Columns } from '@/ui/lists/columns'
import { longText, Piece } from './frame'

const parts = Array.from({ length: 2000 }, (_, index) => ({
  id: index + 1,
  name: index === 2 ? longText : `فلتر زيت ${index + 1}`,
  code: `${90_915 + index}-YZZE1`,
  price: 4500 + index * 10,
  stock: (index * 7) % 40,
}))

const columns: Columns<(typeof parts)[number]> = [
  { title: 'المنتج', cell: part => part.name, note: part => `رقم القطعة ${part.code}` },
  { title: 'السعر', cell: part => `${part.price} YER`, sortBy: part => part.price },
  { title: 'المخزون', cell: part => part.stock, sortBy: part => part.stock },
  { title: 'آخر تحديث', cell: () => '2026/01/05 14:30' },
  {
    title: 'الحالة',
    cell: part => <AppCardStatus label={part.stock ? 'متوفر' : 'نافد'} tone={part.stock ? 'success' : 'error'} />,
    onCard: 'corner',
  },
]

export function Tables() {
  const [query, setQuery] = useState('')
  return (
    <>
      <Piece name="AppTable">
        <AppTable label="الأكثر مبيعًا" rows={parts.slice(0, 2)} keyOf={part => part.id} columns={columns} />
      </Piece>
      <Piece name="AppList, AppActions">
        <AppSearchField value={query} onChange={setQuery} />
        <AppList
          label="المنتجات"
          rows={parts.filter(part => part.name.includes(query.trim()))}
          keyOf={part => part.id}
          columns={columns}
          onOpen={part => showSnack(`فتح ${part.id}`)}
          actions={part => [
            { label: 'تعديل', onPress: () => showSnack(`تعديل ${part.id}`) },
            part.stock > 0 && { label: 'إيقاف', danger: true, onPress: () => showSnack(`إيقاف ${part.id}`) },
            { label: 'حذف', danger: true, onPress: () => showSnack(`حذف ${part.id}`) },
          ]}
          empty={<AppEmptyState title="لا توجد منتجات مطابقة" />}
        />
      </Piece>
    </>
  )
}
