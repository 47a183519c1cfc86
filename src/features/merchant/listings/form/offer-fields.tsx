import { type ReactNode, useState } from 'react'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppDropdown, type Choice } from '@/ui/fields/app-dropdown'
import { AppTextField } from '@/ui/fields/app-text-field'
import { AppSwitchRow } from '@/ui/fields/toggles'
import { AppExpander } from '@/ui/layout/app-expander'
import SaleIcon from '~icons/material-symbols/point-of-sale-rounded'
import type { ListingForm } from './listing-values'

/** Fields side by side where there is room. */
export function Pair({ children }: { children: ReactNode }) {
  return <div className="grid grid-cols-[repeat(auto-fit,minmax(min(100%,9rem),1fr))] gap-3">{children}</div>
}

/** The sections of a form, in two columns on a wide screen. */
export function FormColumns({ first, second }: { first: ReactNode; second: ReactNode }) {
  return (
    <div className="@container">
      <div className="grid grid-cols-1 items-start gap-4 *:grid *:grid-cols-1 *:gap-4 @3xl:grid-cols-2">
        <div>{first}</div>
        <div>{second}</div>
      </div>
    </div>
  )
}

/** A notice that the form opened with changes from an earlier visit, which might else be taken for what is stored. */
export function useDraftNotice(form: ListingForm) {
  const [isRestored, setRestored] = useState(form.changed)
  if (!isRestored) return null
  const discard = () => {
    form.reset()
    setRestored(false)
  }
  return (
    <AppNotice actionLabel="تجاهلها" onAction={discard}>
      استعدنا بيانات كتبتها ولم تُحفظ بعد.
    </AppNotice>
  )
}

const conditionChoices = [
  { value: 'NEW', label: 'جديد' },
  { value: 'USED', label: 'مستخدم' },
  { value: 'REFURBISHED', label: 'مجدد' },
]

export function ConditionField({ form, label }: { form: ListingForm; label: string }) {
  const held = conditionChoices.find(({ value }) => value === form.values.condition.toUpperCase())
  return (
    <AppDropdown
      label={label}
      choices={conditionChoices}
      heldLabel={held?.label ?? 'الحالة المحفوظة'}
      {...form.choice('condition')}
    />
  )
}

interface SalePanelProps {
  form: ListingForm
  branch: ReactNode
  optionsSubtitle: string
  warranty: { label: string; choices: Choice<string>[] }
  /** More fields among the further options. */
  children?: ReactNode
  note?: string
}

export function SalePanel({ form, branch, optionsSubtitle, warranty, children, note }: SalePanelProps) {
  const [isOpen, setOpen] = useState(false)
  const holdsError = Boolean(form.field('salePrice').error || form.field('minOrder').error)
  return (
    <AppPanel title="البيع والمخزون" icon={SaleIcon} stack>
      {branch}
      <Pair>
        <AppTextField label="السعر (ر.ي) *" keyboard="decimal" {...form.field('price')} />
        <AppTextField label="الكمية المتوفرة *" keyboard="number" {...form.field('quantity')} />
      </Pair>
      <AppExpander
        title="خيارات البيع الإضافية"
        subtitle={optionsSubtitle}
        open={isOpen || holdsError}
        onToggle={setOpen}
      >
        <div className="grid gap-3">
          <Pair>
            <AppTextField label="سعر العرض (اختياري)" keyboard="decimal" {...form.field('salePrice')} />
            <AppDropdown {...warranty} heldLabel={`${form.values.warrantyDays} يوم`} {...form.choice('warrantyDays')} />
          </Pair>
          {children}
          <div>
            <AppSwitchRow label="يدعم الاستلام من الفرع" {...form.toggle('supportsPickup')} />
            <AppSwitchRow label="يدعم التوصيل" {...form.toggle('supportsDelivery')} />
          </div>
          {note && <p className="text-sm text-muted">{note}</p>}
        </div>
      </AppExpander>
    </AppPanel>
  )
}
