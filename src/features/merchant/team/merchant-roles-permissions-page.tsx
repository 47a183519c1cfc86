import { roleTemplates } from '@/data/merchant/team/role-templates'
import { permissionOptionsQuery } from '@/data/merchant/team/team-queries'
import { StockFigures } from '@/features/shared/stock/stock-figures'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppCardStatusList } from '@/ui/cards/app-card-details'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppEmptyState } from '@/ui/feedback/states'
import RolesIcon from '~icons/material-symbols/admin-panel-settings-outline-rounded'
import SparkleIcon from '~icons/material-symbols/auto-awesome-outline-rounded'
import PolicyIcon from '~icons/material-symbols/policy-outline-rounded'

const policies = ['المالك: كل الصلاحيات', 'مدير فرع: حسب فروعه', 'موظف: صلاحيات محددة']

/** The server keeps no roles of a store's own. */
const savedRoleCount = 0

export function MerchantRolesPermissionsPage() {
  const offered = usePageData(permissionOptionsQuery())
  return (
    <DashboardShell
      sections
      title="الأدوار والصلاحيات"
      subtitle="سياسات وصول واضحة للمنتجات والفروع والمخزون والطلبات والتقارير"
      onRefresh={offered.reload}
    >
      <AppPanel title="سياسة الأدوار" icon={PolicyIcon} stack>
        <p className="text-sm text-muted">
          الدور يحدد مجموعة صلاحيات جاهزة، ثم يتم تقييد الموظف بفروع محددة من صفحة الموظفين. وما لا تسمح به صلاحيته لا
          يظهر له.
        </p>
        <AppCardStatusList items={policies.map(label => ({ label }))} />
      </AppPanel>
      <PageState of={offered} errorTitle="تعذر تحميل الأدوار">
        {options => (
          <>
            <StockFigures
              figures={[
                ['الأدوار', savedRoleCount],
                ['الصلاحيات', options.length],
                ['المجموعات', new Set(options.map(option => option.module)).size],
              ]}
            />
            <AppPanel title="قوالب أدوار مقترحة" subtitle="استخدمها كبداية ثم عدّل الصلاحيات حسب سياسة متجرك.">
              <ul className="mt-3 grid grid-cols-1 gap-4 md:grid-cols-2">
                {roleTemplates.map(({ code, name, description }) => (
                  <li key={code} className="space-y-1">
                    <AppCardStatusList items={[{ label: name, icon: SparkleIcon, tone: 'primary' }]} />
                    <p className="text-sm text-muted">{description}</p>
                  </li>
                ))}
              </ul>
            </AppPanel>
            <AppEmptyState
              icon={RolesIcon}
              title="لا توجد أدوار محفوظة"
              message="استخدم القالب الجاهز لإنشاء مدير فرع."
            />
          </>
        )}
      </PageState>
    </DashboardShell>
  )
}
