import { useAuth } from '@/data/auth/auth-controller'
import type { MerchantBranchModel } from '@/data/organizations/models/branch'
import { organizationManagementRepository } from '@/data/organizations/organizations-repository'
import { LeftInStore } from '@/features/shared/dependents/left-in-store'
import { LeftInWorkshop } from '@/features/shared/dependents/left-in-workshop'
import { useBranchScope, useMay } from '@/shell/rights/use-rights'
import { useAction } from '@/shell/saving/use-action'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { ask } from '@/ui/dialogs/ask'
import { confirm } from '@/ui/dialogs/confirm'
import { AppEmptyState } from '@/ui/feedback/states'
import { SectionTitle } from '@/ui/layout/section-title'
import { AppList } from '@/ui/lists/app-list'
import type { Columns } from '@/ui/lists/columns'
import AddIcon from '~icons/material-symbols/add-rounded'
import { AddBranchDialog } from './add-branch-dialog'

const columns: Columns<MerchantBranchModel> = [
  {
    title: 'الفرع',
    cell: branch => branch.branchName,
    note: branch => [branch.cityName, branch.addressLabel].filter(Boolean).join(' - '),
    sortBy: branch => branch.branchName,
  },
  {
    title: 'الحالة',
    cell: branch =>
      branch.temporarilyClosed ? (
        <AppCardStatus label="مغلق مؤقتًا" tone="warning" />
      ) : (
        <AppCardStatus label="نشط" tone="success" />
      ),
    onCard: 'corner',
  },
]

interface BranchesSectionProps {
  organizationId: string
  branches: MerchantBranchModel[]
}

export function BranchesSection({ organizationId, branches }: BranchesSectionProps) {
  // A warehouse has no right of its own for branches: whoever manages its people manages those too.
  const mayManage = useMay('merchant.branches.manage', 'workshop.branches.manage', 'warehouse.employees.manage')
  const scope = useBranchScope(branches)

  const setClosed = useAction(
    (branchId: string, closed: boolean) =>
      organizationManagementRepository.setBranchClosure(organizationId, branchId, closed, 'تحديث من لوحة الإدارة'),
    { done: (_result, _branchId, closed) => (closed ? 'تم إغلاق الفرع مؤقتًا' : 'تمت إعادة فتح الفرع') },
  )

  const isStore = useAuth(state => state.hasMerchantOrganization)
  const isWorkshop = useAuth(state => state.hasWorkshopOrganization)

  async function changeClosure(branch: MerchantBranchModel) {
    const { id, branchName, temporarilyClosed } = branch
    const question = {
      title: `إغلاق ${branchName}`,
      message: 'لن يستقبل الفرع طلبات حتى تعيد فتحه.',
      dependents: (
        <>
          {isStore && <LeftInStore branch={branch} />}
          {isWorkshop && <LeftInWorkshop branchId={branch.id} />}
        </>
      ),
      confirmLabel: 'إغلاق الفرع',
      danger: true,
    }
    if (temporarilyClosed || (await confirm(question))) await setClosed.run(id, !temporarilyClosed)
  }

  return (
    <div className="grid grid-cols-1 gap-2">
      <SectionTitle
        title="الفروع"
        trailing={
          mayManage && (
            <AppButton
              small
              outlined
              icon={AddIcon}
              label="إضافة فرع"
              onPress={() => ask(AddBranchDialog, { organizationId })}
            />
          )
        }
      />
      <AppList
        label="الفروع"
        rows={branches}
        keyOf={branch => branch.id}
        columns={columns}
        actions={branch => [
          mayManage &&
            scope.manages(branch.id) && {
              label: branch.temporarilyClosed ? 'إعادة فتح' : 'إغلاق',
              danger: !branch.temporarilyClosed,
              onPress: () => changeClosure(branch),
              busy: setClosed.busyWith(branch.id),
            },
        ]}
        empty={<AppEmptyState title="لا توجد فروع بعد" />}
      />
    </div>
  )
}
