import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { useOpens } from '@/shell/rights/use-rights'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import GroupIcon from '~icons/material-symbols/group-outline-rounded'
import UploadIcon from '~icons/material-symbols/upload-file-outline-rounded'
import WarehouseIcon from '~icons/material-symbols/warehouse-outline-rounded'

export function WarehouseHubPage() {
  const opens = useOpens()
  return (
    <DashboardShell sections title="بوابة المستودع">
      <AppCommerceHero
        icon={WarehouseIcon}
        subtitle="تم اعتماد حساب المستودع. يمكنك الآن استيراد منتجات الجملة والمخزون من ملف Excel ضمن الصلاحيات المسموحة."
      />
      <div className="grid gap-3 sm:flex">
        <AppButton icon={UploadIcon} label="استيراد المنتجات من Excel" href="/product-imports" />
        {opens('/organization/branches-employees') && (
          <AppButton outlined icon={GroupIcon} label="الفروع والموظفون" href="/organization/branches-employees" />
        )}
      </div>
      <AppPanel title="لوحة المستودع" trailing={<AppCardStatus label="الحالة: معتمد" tone="success" />}>
        <p className="text-muted">من هنا تستورد المنتجات والمخزون.</p>
      </AppPanel>
    </DashboardShell>
  )
}
