import { type ReactNode, useState } from 'react'
import { counted } from '@/core/format/counted'
import { Pair } from '@/features/shared/listings/listing-fields'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppDropdown, type Choice } from '@/ui/fields/app-dropdown'
import { AppTextField } from '@/ui/fields/app-text-field'
import { AppSwitchRow } from '@/ui/fields/toggles'
import { AppExpander } from '@/ui/layout/app-expander'
import SaleIcon from '~icons/material-symbols/point-of-sale-rounded'
import type { ListingForm } from './listing-values'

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
        <AppTextField
          label="السعر (ر.ي) *"
          keyboard="decimal"
          help={form.values.salePrice && `يدفع العميل الآن سعر العرض ${form.values.salePrice}`}
          {...form.field('price')}
        />
        <AppTextField
          label="الكمية المتوفرة *"
          keyboard="number"
          {...quantity}
          onChange={onQuantity ?? quantity.onChange}
        />
      </Pair>
      <AppExpander
        title="خيارات البيع الإضافية"
        subtitle={form.values.supportsDelivery ? optionsSubtitle : `${optionsSubtitle}. الآن دون توصيل`}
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
    </AppPanel>
  )
}
