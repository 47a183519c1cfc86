import { useState } from 'react'
import { AppLink } from '@/ui/buttons/app-link'
import { AppCard } from '@/ui/cards/app-card'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppAmountRow } from '@/ui/commerce/app-amount-row'
import { AppExpander } from '@/ui/layout/app-expander'
import { AppFacts } from '@/ui/layout/app-facts'
import { AppRefreshIndicator } from '@/ui/layout/app-refresh-indicator'
import { AppSteps } from '@/ui/layout/app-steps'
import { AppTabs } from '@/ui/layout/app-tabs'
import { AppTimeline } from '@/ui/layout/app-timeline'
import { SectionTitle } from '@/ui/layout/section-title'
import { isolate } from '@/ui/text/isolate'
import { Joined } from '@/ui/text/joined'
import HelpIcon from '~icons/material-symbols/help-outline-rounded'
import InventoryIcon from '~icons/material-symbols/inventory-2-outline-rounded'
import { longText, Piece, States, wait } from './frame'

export function Layout() {
  const [tab, setTab] = useState('stock')
  const [mode, setMode] = useState('PRODUCTS')
  return (
    <AppRefreshIndicator onRefresh={() => wait(1500)}>
      <Piece name="SectionTitle">
        <SectionTitle title="عروض مخفضة" actionLabel="مشاهدة الكل" actionHref="/marketplace" />
        <SectionTitle title="ملخص الطلب" subtitle="راجع الإجمالي ثم انتقل مباشرة لإتمام الطلب" icon={InventoryIcon} />
        <SectionTitle
          title={longText}
          subtitle={longText}
          icon={InventoryIcon}
          actionLabel="42 منتج"
          actionHref="/marketplace"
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
                ['رقم الهيكل', 'JTFSS22P400123456'],
                ['المتجر / الورشة', longText],
                ['عنوان IP', ''],
              ]}
            />
          </AppCard>
        </States>
      </Piece>
      <Piece name="AppTimeline, AppSteps, AppAmountRow">
        <States>
          <AppPanel title="سجل الطلب" subtitle="الطلب ORD-2026-0412" icon={InventoryIcon}>
            <AppTimeline
              steps={[
                { title: 'تم إنشاء الطلب', time: '2026/01/05 14:30', note: 'القطعة 90915-YZZE1 بسعر 4500 YER' },
                { title: 'تعذر التسليم', time: '2026/01/06 09:10', note: longText, failed: true },
                { title: 'في الطريق', done: false },
                { title: 'تم التسليم', done: false },
              ]}
            />
          </AppPanel>
          <AppPanel stack title="الفاتورة">
            <AppSteps label="خطوات الطلب" steps={['السلة', 'عنوان الشحن', 'الدفع']} current={2} />
            <div>
              <AppAmountRow label="المجموع الفرعي" amount="25000 YER" />
              <AppAmountRow saved label="الخصم" amount="-500 YER" />
              <AppAmountRow total label="الإجمالي" amount="24500 YER" />
            </div>
          </AppPanel>
        </States>
      </Piece>
      <Piece name="isolate, Joined, AppLink">
        <p>{isolate('اطلب القطعة 90915-YZZE1 قبل 2026-12-31 من الرقم +967 777 123 456.')}</p>
        <p>
          <Joined parts={['هايلوكس', '2014-2019', '', '4500 YER']} />
        </p>
        <AppLink href="/help-center" className="link">
          مركز المساعدة
        </AppLink>
      </Piece>
    </AppRefreshIndicator>
  )
}
