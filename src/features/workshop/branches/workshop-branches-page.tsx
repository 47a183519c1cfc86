import { counted } from '@/core/format/counted'
import { workshopBranchesQuery } from '@/data/workshop/operations/operations-queries'
import { workshopOperationsRepository } from '@/data/workshop/operations/operations-repository'
import { requireBranchId, type WorkshopBranch } from '@/data/workshop/operations/workshop-branch'
import { LeftInWorkshop } from '@/features/shared/dependents/left-in-workshop'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { useBranchScope } from '@/shell/rights/use-rights'
import { askReason } from '@/shell/saving/ask-reason'
import { useAction } from '@/shell/saving/use-action'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { ask } from '@/ui/dialogs/ask'
import { confirm } from '@/ui/dialogs/confirm'
import { showSnack } from '@/ui/feedback/snack'
import { AppEmptyState } from '@/ui/feedback/states'
import type { RowActions } from '@/ui/lists/app-actions'
import { AppList } from '@/ui/lists/app-list'
import type { Columns } from '@/ui/lists/columns'
import AddIcon from '~icons/material-symbols/add-rounded'
import { needsBranch, noWorkshopText, useOwnsWorkshop, useWorkshopId } from '../own-workshop'
import { WorkshopPermissionGate } from '../workshop-permission-gate'
import { BranchHoursDialog } from './branch-hours-dialog'
import { BranchSettingsDialog } from './branch-settings-dialog'
import { WorkshopBranchIdentityDialog } from './workshop-branch-identity-dialog'

const columns: Columns<WorkshopBranch> = [
  { title: 'الفرع', cell: branch => branch.name, note: branch => branch.addressLine || '—' },
  {
    title: 'التشغيل',
    cell: ({ techniciansCount, servicesCount, settings }) =>
      `${counted(techniciansCount, 'فني', 'فنيين')} • ${counted(servicesCount, 'خدمة', 'خدمات')} • طاقة ${settings.dailyCapacity} يوميًا`,
  },
  {
    title: 'الحالة',
    cell: branch => (
      <div className="flex flex-wrap gap-1">
        {!branch.isActive && <AppCardStatus label="مؤرشف" />}
        {branch.temporarilyClosed && <AppCardStatus label="مغلق مؤقتًا" tone="warning" title={branch.closedReason} />}
        {branch.isHeadOffice && <AppCardStatus label="رئيسي" tone="primary" />}
      </div>
    ),
    onCard: 'corner',
  },
]

const archiving = {
  title: 'أرشفة الفرع',
  message: 'لن يُحذف تاريخ الفرع. سيتم إخفاؤه من التشغيل والحجز بعد التأكد من عدم وجود حجوزات أو أوامر صيانة مفتوحة.',
  confirmLabel: 'أرشفة',
  danger: true,
}
const reactivating = {
  title: 'إعادة تفعيل الفرع',
  message: 'سيعود الفرع إلى قوائم التشغيل والحجز الخاصة بهذه الورشة.',
  confirmLabel: 'تفعيل',
}
const reopening = {
  title: 'إعادة فتح الفرع',
  message: 'سيصبح الفرع متاحًا للحجوزات والتشغيل مرة أخرى.',
  confirmLabel: 'إعادة الفتح',
}

export function WorkshopBranchesPage() {
  const workshopId = useWorkshopId()
  const isOwner = useOwnsWorkshop()
  const branches = usePageData(workshopBranchesQuery({ includeInactive: true }))
  const scope = useBranchScope(branches.data ?? [])

  const setClosure = (branch: WorkshopBranch, closed: boolean, reason?: string) =>
    workshopOperationsRepository.setBranchClosure(workshopId, branch, closed, reason)
  const reopen = useAction((_id: string, branch: WorkshopBranch) => setClosure(branch, false))
  const setActive = useAction((id: string, isActive: boolean) =>
    workshopOperationsRepository.updateBranchActiveStatus(requireBranchId(id), isActive),
  )

  const openIdentity = (branch?: WorkshopBranch) =>
    workshopId ? ask(WorkshopBranchIdentityDialog, { workshopId, branch }) : showSnack(noWorkshopText)

  function actionsOf(branch: WorkshopBranch): RowActions {
    const { isActive, temporarilyClosed } = branch
    const id = branch.publicId || branch.id
    const askToClose = () =>
      askReason({
        title: 'إغلاق الفرع مؤقتًا',
        message: branch.name,
        dependents: <LeftInWorkshop branchId={branch.id} />,
        label: 'سبب الإغلاق',
        text: branch.closedReason,
        submitLabel: 'إغلاق مؤقت',
        send: reason => setClosure(branch, true, reason),
      })
    const askToReopen = async () => (await confirm(reopening)) && reopen.run(id, branch)
    const toggleActive = async () =>
      (await confirm(isActive ? archiving : reactivating)) && setActive.run(id, !isActive)
    return [
      { label: 'بيانات الفرع', onPress: () => openIdentity(branch) },
      isActive && { label: 'إعدادات التشغيل', onPress: () => ask(BranchSettingsDialog, { branch }) },
      isActive && { label: 'ساعات العمل', onPress: () => ask(BranchHoursDialog, { branch }) },
      isActive &&
        workshopId !== '' &&
        (temporarilyClosed
          ? { label: 'إعادة الفتح', onPress: askToReopen, busy: reopen.busyWith(id) }
          : { label: 'إغلاق مؤقت', danger: true, onPress: askToClose }),
      {
        label: isActive ? 'أرشفة الفرع' : 'إعادة التفعيل',
        danger: isActive,
        onPress: toggleActive,
        busy: setActive.busyWith(id),
      },
    ]
  }

  return (
    <DashboardShell
      title="الفروع والتشغيل"
      subtitle="إدارة بيانات الفروع وساعات العمل والطاقة وسياسة الحجز داخل ورشتك فقط"
      onRefresh={branches.reload}
      toolbar={
        isOwner && (
          <WorkshopPermissionGate capability="branches">
            <AppButton small icon={AddIcon} label="إضافة فرع" onPress={() => openIdentity()} />
          </WorkshopPermissionGate>
        )
      }
    >
      <PageState
        of={branches}
        errorTitle="تعذر تحميل البيانات"
        empty={<AppEmptyState title={isOwner ? needsBranch : 'لا توجد فروع متاحة ضمن صلاحياتك.'} />}
      >
        {list => (
          <AppList
            label="الفروع"
            rows={list}
            keyOf={branch => branch.id}
            columns={columns}
            actions={branch => (scope.manages(branch.id) ? actionsOf(branch) : [])}
          />
        )}
      </PageState>
    </DashboardShell>
  )
}
