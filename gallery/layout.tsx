import { useState } from 'react'
import { AppCard } from '@/ui/cards/app-card'
import { AppExpander } from '@/ui/layout/app-expander'
import { AppFacts } from '@/ui/layout/app-facts'
import { AppRefreshIndicator } from '@/ui/layout/app-refresh-indicator'
import { AppTable } from '@/ui/layout/app-table'
import { AppTabs } from '@/ui/layout/app-tabs'
import { SectionTitle } from '@/ui/layout/section-title'
import HelpIcon from '~icons/material-symbols/help-outline-rounded'
import InventoryIcon from '~icons/material-symbols/inventory-2-outline-rounded'
import { longText, nothing, Piece, States, wait } from './frame'

const columns = ['المنتج', 'المبيعات', 'الوحدات', 'الطلبات', 'المخزون', 'الحالة']
const rows = [
  ['فلتر زيت', '150000', '12', '10', '4', 'قارب على النفاد'],
  [longText, '90000', '3', '3', '0', 'نافد'],
  ['بواجي', '42000', '14', '6', '80', 'متوفر'],
]

export function Layout() {
  const [tab, setTab] = useState('stock')
  const [mode, setMode] = useState('PRODUCTS')
  const [sort, setSort] = useState({ column: 1, descending: true })
  const sorted = rows.toSorted((one, other) => (one[sort.column] ?? '').localeCompare(other[sort.column] ?? '', 'ar'))
  return (
    <AppRefreshIndicator onRefresh={() => wait(1500)}>
      <Piece name="SectionTitle">
        <SectionTitle title="عروض مخفضة" actionLabel="مشاهدة الكل" onAction={nothing} />
        <SectionTitle title="ملخص الطلب" subtitle="راجع الإجمالي ثم انتقل مباشرة لإتمام الطلب" icon={InventoryIcon} />
        <SectionTitle
          title={longText}
          subtitle={longText}
          icon={InventoryIcon}
          actionLabel="42 منتج"
          onAction={nothing}
        />
      </Piece>
      <Piece name="AppTabs">
        <AppTabs
          label="طريقة العرض"
          value={mode}
          onChange={setMode}
          tabs={[
            { value: 'PRODUCTS', label: 'إدارة المنتجات', icon: InventoryIcon },
            { value: 'ORDERS', label: 'طلبات المنتجات' },
          ]}
        />
        <AppTabs
          label="المخزون"
          value={tab}
          onChange={setTab}
          tabs={['stock', 'moves', 'count', 'branches', 'damage', 'reports'].map((value, index) => ({
            value,
            label: ['المخزون', 'الحركات', 'الجرد', 'الفروع', 'التالف', 'التقارير'][index] ?? '',
            count: index * 7,
          }))}
        />
      </Piece>
      <Piece name="AppExpander, AppFacts">
        <States>
          <AppExpander icon={HelpIcon} title="كيف أتأكد من توافق القطعة مع سيارتي؟">
            {longText}
          </AppExpander>
          <AppExpander icon={HelpIcon} title="كيف أتابع الطلب؟" subtitle="التوصيل والاستلام" open>
            {longText}
          </AppExpander>
          <AppCard padding="px-4 py-2">
            <AppFacts
              facts={[
                ['المجموع الجزئي', '24500 YER'],
                ['رقم الهيكل', <bdi key="vin">JTFSS22P400123456</bdi>],
                ['المتجر / الورشة', longText],
                ['عنوان IP', '-'],
              ]}
            />
          </AppCard>
        </States>
      </Piece>
      <Piece name="AppTable">
        <AppTable
          label="المنتجات"
          columns={columns}
          rows={sort.descending ? sorted.reverse() : sorted}
          sort={sort}
          onSort={setSort}
        />
      </Piece>
    </AppRefreshIndicator>
  )
}
