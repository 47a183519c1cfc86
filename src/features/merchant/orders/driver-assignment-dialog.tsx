import { useMemo, useState } from 'react'
import type { MerchantOrderModel } from '@/data/merchant/orders/merchant-order'
import { merchantOrderDetailQuery } from '@/data/merchant/orders/merchant-orders-queries'
import { unpaidWarning } from '@/data/merchant/orders/order-rules'
import { driversFor, type MerchantDeliveryDriver, matchesBranch } from '@/data/merchant/shipments/delivery-driver'
import { merchantDriversQuery } from '@/data/merchant/shipments/merchant-shipments-queries'
import { merchantShipmentsRepository } from '@/data/merchant/shipments/merchant-shipments-repository'
import { NothingFound } from '@/shell/lists/filter-bar'
import { useSearch } from '@/shell/lists/use-search'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { FormDialog } from '@/shell/saving/form-dialog'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { type Asked, ask } from '@/ui/dialogs/ask'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppSearchField } from '@/ui/fields/app-search-field'
import { AppRadioRows } from '@/ui/fields/toggles'
import { useFields } from '@/ui/fields/use-fields'
import { Joined } from '@/ui/text/joined'
import DriverIcon from '~icons/material-symbols/two-wheeler-rounded'
import { sendingButton, UnpaidNotice } from './unpaid'

/** Gives the name of the driver who has the order now; nothing when the person backed out. */
export const showMerchantDriverAssignmentDialog = (order: MerchantOrderModel) =>
  ask<{ order: MerchantOrderModel }, string>(DriverAssignmentDialog, { order })

const mostShown = 50

function DriverAssignmentDialog({ order, answer }: { order: MerchantOrderModel } & Asked<string>) {
  const drivers = usePageData(merchantDriversQuery())
  const offered = useMemo(() => driversFor(drivers.data ?? [], order), [drivers.data, order])
  const [search, setSearch] = useState('')
  const found = useSearch(offered, search, driver => [
    ...[driver.fullName, driver.phone, driver.branchName, driver.cityName, driver.governorateName],
    ...[driver.vehicleType, driver.vehiclePlate],
  ])
  const shown = found.slice(0, mostShown)
  const form = useFields({ driverId: '' })
  // Only one in sight: whoever searches on means another.
  const chosen = shown.find(driver => driver.id === form.values.driverId)
  // It may be paid while the dialog is open.
  const warning = unpaidWarning(usePageData(merchantOrderDetailQuery(order.id)).data ?? order)
  const branch = order.branchName?.trim() || 'فرع الطلب'
  const governorate = order.governorateName?.trim() || order.cityName?.trim() || 'محافظة الطلب'

  const choiceOf = (driver: MerchantDeliveryDriver) => ({
    value: driver.id,
    label: (
      <span className="flex flex-wrap items-center gap-1.5">
        <span className="me-auto font-bold">{driver.fullName}</span>
        {matchesBranch(driver, order.branchId, order.branchName) && <AppCardStatus label="نفس الفرع" tone="info" />}
        <AppCardStatus label="متاح الآن" tone="success" />
      </span>
    ),
    help: <Joined parts={[driver.phone, driver.branchName, driver.vehicleType, driver.vehiclePlate]} />,
  })

  return (
    <FormDialog
      title="إسناد الطلب إلى موصل"
      message={`الطلب ${order.orderNumber} • ${branch} • ${governorate}`}
      form={form}
      disabled={!chosen}
      send={async () =>
        chosen && (await merchantShipmentsRepository.assignMerchantOrderToDriver(order, chosen)).driverName
      }
      {...sendingButton(warning, 'تأكيد الإسناد')}
      done={name => `تم إسناد الطلب إلى ${name}`}
      lookIn="قائمة الشحنات"
      answer={() => answer()}
      onDone={answer}
    >
      <UnpaidNotice warning={warning} />
      <AppSearchField compact hint="ابحث باسم الموصل أو الهاتف أو المركبة" value={search} onChange={setSearch} />
      <PageState of={drivers}>
        {() =>
          found.length ? (
            <>
              <AppRadioRows label="الموصلون" choices={shown.map(choiceOf)} {...form.field('driverId')} />
              {found.length > mostShown && <p className="text-sm text-muted">ابحث للوصول إلى بقية الموصلين.</p>}
            </>
          ) : offered.length ? (
            <NothingFound />
          ) : (
            <AppEmptyState
              icon={DriverIcon}
              title="لا يوجد موصل متاح في هذا الفرع"
              message="أضف موصلًا لهذا الفرع من قسم الشحن والتوصيل ثم حاول مجددًا."
            />
          )
        }
      </PageState>
    </FormDialog>
  )
}
