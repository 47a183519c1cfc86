import { AppButton, AppIconButton } from '@/ui/buttons/app-button'
import { AppCard, type AppCardTone } from '@/ui/cards/app-card'
import {
  AppCardMetaList,
  AppCardStatus,
  AppCardStatusList,
  type AppCardStatusTone,
  AppIconContainer,
} from '@/ui/cards/app-card-details'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppTile } from '@/ui/cards/app-tile'
import { DashboardMetricCard, EnterpriseResponsiveGrid } from '@/ui/dashboard/metrics'
import { showSnack } from '@/ui/feedback/snack'
import CheckIcon from '~icons/material-symbols/check-circle-outline-rounded'
import InventoryIcon from '~icons/material-symbols/inventory-2-outline-rounded'
import TruckIcon from '~icons/material-symbols/local-shipping-outline-rounded'
import PlaceIcon from '~icons/material-symbols/location-on-outline-rounded'
import LogoutIcon from '~icons/material-symbols/logout-rounded'
import MoreIcon from '~icons/material-symbols/more-vert'
import { longText, nothing, Piece, Row, States } from './frame'

const tones: AppCardTone[] = ['standard', 'elevated', 'accent', 'success', 'warning', 'danger', 'dark']
const statusTones: AppCardStatusTone[] = ['primary', 'success', 'warning', 'error', 'info', 'neutral']

function Content() {
  return (
    <div className="space-y-2">
      <div className="flex items-start justify-between gap-2">
        <h3 className="font-bold">طلب رقم 10452</h3>
        <AppCardStatus tone="success" icon={CheckIcon} label="تم التسليم" />
      </div>
      <p className="text-muted">فلتر زيت وبواجي لسيارة هايلوكس 2018</p>
      <AppCardMetaList
        lines={[
          { icon: PlaceIcon, text: 'صنعاء - حدة' },
          { icon: TruckIcon, text: 'توصيل' },
        ]}
      />
    </div>
  )
}

export function Cards() {
  return (
    <>
      <Piece name="AppCard">
        <States>
          {tones.map(tone => (
            <AppCard key={tone} tone={tone}>
              <Content />
            </AppCard>
          ))}
          <AppCard label="طلب رقم 10452" onPress={() => showSnack('فُتح الطلب')}>
            <Content />
            <Row>
              <AppButton small outlined label="إلغاء الطلب" onPress={() => showSnack('أُلغي')} />
            </Row>
          </AppCard>
          <AppCard selected onPress={nothing}>
            <Content />
          </AppCard>
          <AppCard busy onPress={nothing}>
            <Content />
          </AppCard>
          <AppCard edge="error">
            <Content />
          </AppCard>
        </States>
      </Piece>
      <Piece name="AppPanel">
        <AppPanel title="تفاصيل الطلب" trailing={<AppButton small tone="soft" label="نسخ" onPress={nothing} />}>
          <Content />
        </AppPanel>
      </Piece>
      <Piece name="AppTile">
        <AppCard padding="px-4" className="max-w-md divide-y divide-line">
          <AppTile icon={InventoryIcon} title="طلباتي" text="3 طلبات قيد التجهيز" onPress={nothing} />
          <AppTile
            icon={TruckIcon}
            title={longText}
            text="مع قائمة"
            trailing={<AppIconButton icon={MoreIcon} label="المزيد" onPress={nothing} />}
          />
          <AppTile icon={LogoutIcon} title="تسجيل الخروج" danger onPress={nothing} />
        </AppCard>
      </Piece>
      <Piece name="AppCardStatus, AppIconContainer">
        <AppCardStatusList items={statusTones.map(tone => ({ tone, icon: CheckIcon, label: 'متوفر الآن' }))} />
        <AppCardStatusList items={[{ label: longText }, { label: '3', tone: 'primary' }]} />
        <Row>
          {statusTones.map(tone => (
            <AppIconContainer key={tone} tone={tone} icon={InventoryIcon} />
          ))}
          <AppIconContainer icon={InventoryIcon} size="size-16" />
        </Row>
      </Piece>
      <Piece name="DashboardMetricCard, EnterpriseResponsiveGrid">
        <EnterpriseResponsiveGrid tile={150}>
          <DashboardMetricCard label="طلبات اليوم" value="38" icon={InventoryIcon} href="/merchant/orders" />
          <DashboardMetricCard label="المبيعات" value="1,250,000 YER" icon={CheckIcon} tone="success" />
          <DashboardMetricCard label="قاربت على الانتهاء" value="12" icon={TruckIcon} tone="warning" />
          <DashboardMetricCard
            label="نافدة من المخزون"
            value="4"
            icon={TruckIcon}
            tone="error"
            note="أعد طلبها اليوم"
          />
        </EnterpriseResponsiveGrid>
      </Piece>
    </>
  )
}
