import { useState } from 'react'
import {
  availablePermissionsQuery,
  branchesQuery,
  employeesQuery,
  myOrganizationsQuery,
} from '@/data/organizations/organizations-queries'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { PageState } from '@/shell/page/page-state'
import { SourcesNotice } from '@/shell/page/sources-notice'
import { usePageData } from '@/shell/page/use-page-data'
import { useSources } from '@/shell/page/use-sources'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { BranchesSection } from './branches-section'
import { EmployeesSection } from './employees-section'

export function BranchEmployeeManagementPage() {
  const organizations = usePageData({
    ...myOrganizationsQuery(),
    select: all => all.filter(one => one.status === 'APPROVED'),
  })
  const [chosenId, setChosenId] = useState<string | null>(null)
  const approved = organizations.data ?? []
  const organization = approved.find(one => one.id === chosenId) ?? approved.at(0)

  const id = organization?.id ?? ''
  const enabled = organization !== undefined
  const team = useSources(
    {
      branches: { ...branchesQuery(id), enabled },
      employees: { ...employeesQuery(id), enabled },
      permissions: { ...availablePermissionsQuery(id), enabled },
    },
    { needs: ['branches', 'employees'] },
  )

  return (
    <DashboardShell
      sections
      title="الفروع والموظفون"
      onRefresh={() => Promise.all([organizations.reload(), team.reload()])}
    >
      <AppCommerceHero
        title="إدارة الفروع والموظفين"
        subtitle="إضافة الفروع، الإغلاق المؤقت، إضافة الموظفين وربطهم بالصلاحيات ضمن المؤسسة المعتمدة فقط."
      />
      {organization && (
        <AppDropdown
          label="المؤسسة"
          value={id}
          choices={approved.map(one => ({ value: one.id, label: one.displayName || one.id }))}
          onChange={setChosenId}
          className="max-w-md"
        />
      )}
      <SourcesNotice of={team} names={{ branches: 'الفروع', employees: 'الموظفون', permissions: 'الصلاحيات' }} />
      <PageState of={organizations} empty={<AppEmptyState title="لا توجد مؤسسة معتمدة" />}>
        {() => (
          <PageState of={team}>
            {({ branches, employees, permissions }) => (
              <>
                <BranchesSection organizationId={id} branches={branches} />
                <EmployeesSection
                  organizationId={id}
                  employees={employees}
                  branches={branches}
                  permissions={permissions}
                />
              </>
            )}
          </PageState>
        )}
      </PageState>
    </DashboardShell>
  )
}
