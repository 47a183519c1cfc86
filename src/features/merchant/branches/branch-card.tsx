import type { Address } from '@/core/routes/address'
import { type BranchRow, isDisabled } from '@/data/merchant/branches/branch-rules'
import { isOpenNow } from '@/data/organizations/models/branch'
import { organizationManagementRepository as repository } from '@/data/organizations/organizations-repository'
import { LeftInStore } from '@/features/shared/dependents/left-in-store'
import { useAction } from '@/shell/saving/use-action'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardMeta, AppCardStatus } from '@/ui/cards/app-card-details'
import { confirm } from '@/ui/dialogs/confirm'
import { AppActions } from '@/ui/lists/app-actions'
import { isolate } from '@/ui/text/isolate'
import BlockIcon from '~icons/material-symbols/block'
import PhoneIcon from '~icons/material-symbols/call-outline-rounded'
import EditIcon from '~icons/material-symbols/edit-outline-rounded'
import HeadOfficeIcon from '~icons/material-symbols/home-work-outline-rounded'
import PlaceIcon from '~icons/material-symbols/location-on-outline-rounded'
import PersonIcon from '~icons/material-symbols/person-outline-rounded'
import RestoreIcon from '~icons/material-symbols/settings-backup-restore-rounded'
import { useBranchLinks } from './use-branches'

interface BranchCardProps {
  branch: BranchRow
  organizationId: string
  now: Date
}

export function BranchCard({ branch, organizationId, now }: BranchCardProps) {
  const { id, branchName, metrics, managerName } = branch
  const links = useBranchLinks(branch)
  const disabled = isDisabled(branch)
  const status = disabled
    ? ({ label: 'معطل', tone: 'neutral' } as const)
    : isOpenNow(branch, now)
      ? ({ label: 'مفتوح الآن', tone: 'success' } as const)
      : ({ label: 'مغلق الآن', tone: 'warning' } as const)

  const setActive = useAction((active: boolean) => repository.setBranchActive(active, id, organizationId), {
    done: (_result, active) => (active ? 'تمت استعادة الفرع' : 'تم تعطيل الفرع'),
    fallback: 'تعذر تحديث حالة الفرع. حاول مرة أخرى.',
  })
  const setMain = useAction(() => repository.markBranchAsHeadOffice(id, organizationId), {
    done: 'تم تعيين الفرع الرئيسي',
    fallback: 'تعذر تعيين الفرع الرئيسي.',
  })

  const toggleLabel = disabled ? 'استعادة الفرع' : 'تعطيل الفرع'
  async function toggleBranchActive() {
    const message = disabled
      ? 'سيعود الفرع للعمل واستقبال الطلبات الجديدة.'
      : 'سيتوقف الفرع عن الظهور للعملاء واستقبال الطلبات الجديدة، مع بقاء بياناته محفوظة.'
    const dependents = !disabled && <LeftInStore branch={branch} />
    if (await confirm({ title: toggleLabel, confirmLabel: toggleLabel, message, dependents, danger: !disabled }))
      await setActive.run(disabled)
  }

  async function setMainBranch() {
    const message = `سيصبح "${branchName}" الفرع الرئيسي للمتجر، وسيُلغى التعيين عن الفرع الرئيسي الحالي.`
    if (await confirm({ title: 'تعيين الفرع الرئيسي', confirmLabel: 'تعيين كفرع رئيسي', message })) await setMain.run()
  }

  return (
    <AppCard
      label={`فرع ${branchName} - ${status.label}`}
      href={links.details}
      tone={disabled ? 'warning' : 'standard'}
      busy={setActive.busy || setMain.busy}
      className="flex h-full flex-col gap-2"
    >
      <div className="flex items-center justify-between gap-2">
        <h2 className="truncate font-bold">{isolate(branchName)}</h2>
        <AppCardStatus {...status} />
      </div>
      <div className="flex flex-wrap gap-1.5 empty:hidden">
        {branch.isHeadOffice && <AppCardStatus label="الفرع الرئيسي" tone="info" />}
        {branch.supportsPickup && <AppCardStatus label="استلام" tone="success" />}
        {branch.supportsDelivery && <AppCardStatus label="توصيل" tone="success" />}
      </div>
      <div className="flex flex-wrap gap-x-4 gap-y-1">
        <AppCardMeta icon={PlaceIcon} text={branch.locationLabel || 'العنوان غير محدد'} />
        <AppCardMeta icon={PhoneIcon} text={branch.phone?.trim() || 'لا يوجد رقم هاتف'} />
        {managerName?.trim() && <AppCardMeta icon={PersonIcon} text={`المدير: ${managerName}`} />}
      </div>
      <div className="mt-auto grid grid-cols-3 gap-2">
        <MetricBox label="إجمالي المنتجات" value={metrics.productsCount} />
        <MetricBox
          label="إجمالي الطلبات"
          value={metrics.ordersCount}
          alert={metrics.openOrdersCount ? `${metrics.openOrdersCount} جديد` : ''}
          href={links.orders}
        />
        <MetricBox
          label="كمية المخزون"
          value={metrics.inventoryQuantity}
          alert={metrics.lowStockCount ? `${metrics.lowStockCount} منخفض` : ''}
        />
      </div>
      <AppActions
        actions={[
          { label: 'التفاصيل', href: links.details },
          links.edit && { label: 'تعديل', icon: EditIcon, href: links.edit },
          links.edit && {
            label: 'تعيين كفرع رئيسي',
            icon: HeadOfficeIcon,
            onPress: branch.isHeadOffice ? undefined : setMainBranch,
          },
          links.edit && {
            label: toggleLabel,
            icon: disabled ? RestoreIcon : BlockIcon,
            danger: !disabled,
            onPress: toggleBranchActive,
          },
        ]}
      />
    </AppCard>
  )
}

function MetricBox({ label, value, alert, href }: { label: string; value: number; alert?: string; href?: Address }) {
  return (
    <AppCard label={label} href={href} tone={alert ? 'warning' : 'standard'} padding="p-2" className="text-center">
      <div className="text-lg leading-snug font-bold">{value}</div>
      <div className="text-xs text-muted">{label}</div>
      {/* It comes later than the card. */}
      <div className="min-h-4 text-xs font-bold text-warning">{alert}</div>
    </AppCard>
  )
}
