import { type ReactNode, useState } from 'react'
import { counted } from '@/core/format/counted'
import { Pair } from '@/features/shared/listings/listing-fields'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppDropdown, type Choice } from '@/ui/fields/app-dropdown'
import { AppTextField } from '@/ui/fields/app-text-field'
import { AppSwitchRow } from '@/ui/fields/toggles'
import { AppExpander } from '@/ui/layout/app-expander'
import SaleIcon from '~icons/material-symbols/point-of-sale-rounded'
import { useListingBranch } from './branch-field'
import { type ListingForm, saleText } from './listing-values'

interface SalePanelProps {
  form: ListingForm
  branch: ReactNode
  onQuantity?: (typed: string) => void
  optionsSubtitle: string
  warranty: { label: string; choices: Choice<string>[] }
  /** More fields among the further options. */
  children?: ReactNode
  note?: string
}

export function SalePanel({ form, branch, onQuantity, optionsSubtitle, warranty, children, note }: SalePanelProps) {
  const [isOpen, setOpen] = useState(false)
  const quantity = form.field('quantity')
  const holdsError = Boolean(form.field('salePrice').error || form.field('minOrder').error)
  return (
    <AppPanel title="البيع والمخزون" icon={SaleIcon} stack>
      {branch}
      <Pair>
        <AppTextField label="السعر (ر.ي) *" keyboard="decimal" {...form.field('price')} />
        <AppTextField
          label="الكمية المتوفرة *"
          keyboard="number"
          {...quantity}
          onChange={onQuantity ?? quantity.onChange}
        />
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
            <AppDropdown
              {...warranty}
              heldLabel={counted(Number(form.values.warrantyDays), 'يوم', 'أيام')}
              {...form.choice('warrantyDays')}
            />
          </Pair>
          {children}
          <div>
            <AppSwitchRow label="يدعم الاستلام من الفرع" {...form.toggle('supportsPickup')} />
            <AppSwitchRow label="يدعم التوصيل" {...form.toggle('supportsDelivery')} />
          </div>
          {note && <p className="text-sm text-muted">{note}</p>}
        </div>
      </AppExpander>
      <HiddenTerms form={form} />
    </AppPanel>
  )
}

/** What the closed options mean for customers, with the way to change it. Below them, so that it moves none while they are changed. */
function HiddenTerms({ form }: { form: ListingForm }) {
  const { supportsPickup, supportsDelivery, branchId } = form.values
  const { branch } = useListingBranch(branchId)
  const sale = saleText(form.values)
  return (
    <>
      {sale && (
        <AppNotice tone="warning" actionLabel="إنهاء العرض" onAction={() => form.set({ salePrice: '' })}>
          {`يدفع العملاء سعر العرض: ${sale}.`}
        </AppNotice>
      )}
      {!supportsDelivery && (
        <AppNotice
          tone={supportsPickup ? 'info' : 'danger'}
          actionLabel="إضافة التوصيل"
          onAction={() => form.set({ supportsDelivery: true })}
        >
          {supportsPickup ? 'دون توصيل: يستلمه العميل من الفرع.' : 'دون توصيل ودون استلام، فلا يستطيع أحد طلبه.'}
        </AppNotice>
      )}
      {supportsDelivery && branch?.lacksDelivery && (
        <AppNotice tone={supportsPickup ? 'warning' : 'danger'}>
          هذا الفرع لا يدعم التوصيل، فلا يُعرض توصيل المنتج على العملاء حتى تفعّله في بيانات الفرع.
        </AppNotice>
      )}
    </>
  )
}
