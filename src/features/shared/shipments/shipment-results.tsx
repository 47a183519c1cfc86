import type { ReactNode } from 'react'
import type { ShipmentModel } from '@/data/logistics/shipment'
import { deliveryStatusLabel } from '@/data/logistics/shipment-rules'
import { PageState } from '@/shell/page/page-state'
import type { PageData } from '@/shell/page/use-page-data'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppList } from '@/ui/lists/app-list'
import type { Columns } from '@/ui/lists/columns'
import TruckIcon from '~icons/material-symbols/local-shipping-outline-rounded'
import type { ShipmentFilters } from './shipment-filters'

interface ShipmentResultsProps {
  of: PageData<ShipmentModel[]>
  found: readonly ShipmentModel[]
  filters: ShipmentFilters
  card: (shipment: ShipmentModel) => ReactNode
  columns?: Columns<ShipmentModel>
}

export function ShipmentResults({ of, found, filters, card, columns }: ShipmentResultsProps) {
  const { status } = filters.values
  return (
    <PageState
      of={of}
      errorTitle="تعذر تحميل الشحنات"
      empty={
        <AppEmptyState
          icon={TruckIcon}
          title="لا توجد شحنات حتى الآن"
          message="عند إنشاء طلبات وشحنات جديدة ستظهر هنا مع بيانات الفرع والمتجر والسائق."
        />
      }
    >
      {all => (
        <>
          <div className="mb-1.5 flex items-center justify-between gap-3">
            <h2 className="font-bold">{status === 'ALL' ? 'كل الشحنات' : deliveryStatusLabel(status)}</h2>
            <AppCardStatus label={`${found.length} من ${all.length}`} />
          </div>
          <AppList
            label="الشحنات"
            steady
            all={all}
            rows={found}
            keyOf={one => one.id || one.shipmentNumber}
            columns={columns}
            card={card}
            cardHeight={360}
            empty={
              <AppEmptyState
                title="لا توجد نتائج مطابقة"
                message="جرّب تغيير حالة الشحنة أو مسح الفلاتر."
                actionLabel="مسح الفلاتر"
                onAction={filters.clear}
              />
            }
          />
        </>
      )}
    </PageState>
  )
}
