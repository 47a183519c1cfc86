import { useState } from 'react'
import { normalizeDigits } from '@/core/phone/yemen-phone'
import { go } from '@/core/routes/go'
import type { DayHours } from '@/core/time/week-hours'
import { personalDraft } from '@/data/auth/personal-draft'
import { duplicateBranchMessage } from '@/data/merchant/branches/branch-rules'
import { toFetchIn } from '@/data/merchant/orders/open-orders'
import type { MerchantBranchModel } from '@/data/organizations/models/branch'
import type { MerchantOrganizationModel } from '@/data/organizations/models/organization'
import { organizationManagementRepository as repository } from '@/data/organizations/organizations-repository'
import { OpenOrders } from '@/features/shared/dependents/open-orders'
import { PositionField } from '@/shell/map/position-field'
import { SaveForm, useSave } from '@/shell/saving/use-save'
import { AppButton } from '@/ui/buttons/app-button'
import { AppPanel } from '@/ui/cards/app-panel'
import { showSnack } from '@/ui/feedback/snack'
import { WeekHoursField, weekHours } from '@/ui/field-groups/week-hours-field'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppTextField } from '@/ui/fields/app-text-field'
import { minLength, optional, required } from '@/ui/fields/checks'
import { AppSwitchRow } from '@/ui/fields/toggles'
import { useFields } from '@/ui/fields/use-fields'
import CheckIcon from '~icons/material-symbols/check-rounded'
import { BranchFrame, type BranchFrameProps } from './branch-frame'
import { branchIn, branchValues, dayNames, daysOf, pickedValues, weekIn } from './branch-values'
import { saveBranchEdit } from './save-branch-edit'

const soundWeek = weekHours({ overnight: true })
const hasHours = (day: DayHours) => soundWeek([day], null)

/** Whoever comes to fetch an order counts on these. */
const visited = ['addressLine1', 'latitude', 'longitude', ...dayNames] as const

interface BranchFormProps {
  frame: BranchFrameProps
  store: MerchantOrganizationModel
  cities: readonly { id: number; name: string }[]
  /** None for a new one. */
  branch?: MerchantBranchModel
}

export function BranchForm({ frame, store, cities, branch }: BranchFormProps) {
  const form = useFields(
    branchValues(branch),
    {
      branchName: minLength(2, 'اسم الفرع مطلوب'),
      cityId: required('اختر المدينة'),
      phone: optional(phone => !/^\+?[0-9]{7,15}$/.test(phone) && 'رقم الهاتف غير صحيح'),
      email: optional(email => !email.includes('@') && 'بريد غير صحيح'),
      addressLine1: required('العنوان التفصيلي مطلوب'),
      ...Object.fromEntries(dayNames.map(name => [name, hasHours])),
    },
    { draft: personalDraft(`brintova.branch.${branch?.id ?? 'new'}`) },
  )
  const { values } = form
  // As they were when the form opened, or the branch just saved would be a duplicate of itself.
  const [others] = useState(() => store.branches.filter(one => one.id !== branch?.id))

  const save = useSave(
    form,
    async (values, changes) => {
      if (!branch) {
        await repository.createMerchantBranch({ ...branchIn(values), organizationId: store.id })
        return null
      }
      const left = await saveBranchEdit(store.id, branch.id, changes)
      // Said here, so that it also reaches somebody who has left meanwhile.
      if (left) showSnack(left.message, { tone: 'danger' })
      return left
    },
    {
      refusal: filled => (filled ? whatIsMissing() : 'أكمل الحقول المطلوبة.'),
      done: left => (left ? '' : branch ? 'تم تحديث الفرع بنجاح.' : 'تم إنشاء الفرع بنجاح.'),
      failed: 'تعذر حفظ الفرع: ',
      lookIn: 'قائمة الفروع',
      rest: left => left?.typed,
      onDone(left) {
        if (!left) return go('/merchant/branches', { replace: true })
        form.refill(left.held)
      },
    },
  )

  function whatIsMissing() {
    if (!store.id) return 'تعذر تحديد مؤسسة التاجر.'
    if (values.latitude === null || values.longitude === null) return 'حدد موقع الفرع من الخريطة.'
    return duplicateBranchMessage(values, others)
  }

  function cancel() {
    form.reset()
    go('/merchant/branches', { replace: true })
  }

  const buttons = (
    <div className="grid grid-cols-1 gap-2">
      {branch && visited.some(name => name in form.changes) && (
        <OpenOrders
          among={toFetchIn(branch)}
          title="سيأتي عملاء إلى هذا الفرع لاستلام طلباتهم"
          advice="أبلغهم بالعنوان أو الوقت الجديد."
        />
      )}
      <div className="flex flex-wrap gap-2 max-sm:*:grow">
        <AppButton
          icon={CheckIcon}
          label={branch ? 'تحديث الفرع' : 'حفظ الفرع'}
          busy={save.busy}
          onPress={save.submit}
        />
        <AppButton outlined label="إلغاء" onPress={save.busy ? undefined : cancel} />
      </div>
    </div>
  )

  return (
    <BranchFrame {...frame} footer={buttons}>
      <SaveForm of={save}>
        <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-2">
          <div className="grid grid-cols-1 gap-4">
            <AppPanel title="البيانات الأساسية" stack>
              <AppTextField label="اسم الفرع *" {...form.field('branchName')} />
              <div className="grid grid-cols-1 gap-3 sm:grid-cols-2">
                <AppDropdown<number>
                  label="المدينة *"
                  choices={cities.map(city => ({ value: city.id, label: city.name }))}
                  heldLabel={branch?.cityName ?? undefined}
                  {...form.field('cityId')}
                />
                <AppTextField
                  label="رقم الهاتف"
                  keyboard="phone"
                  allow={/[0-9٠-٩۰-۹+]/}
                  {...form.field('phone')}
                  onChange={phone => form.set({ phone: normalizeDigits(phone) })}
                />
              </div>
              <AppTextField label="البريد الإلكتروني" keyboard="email" {...form.field('email')} />
              <AppTextField label="العنوان التفصيلي *" lines={2} {...form.field('addressLine1')} />
            </AppPanel>
            <AppPanel title="الخدمات وحالة الفرع">
              <AppSwitchRow
                label="فرع رئيسي"
                help="عند التفعيل يصبح هذا الفرع هو الفرع الرئيسي للمتجر"
                {...form.toggle('isHeadOffice')}
              />
              <AppSwitchRow label="يدعم الاستلام من الفرع" {...form.toggle('supportsPickup')} />
              <AppSwitchRow label="يدعم التوصيل" {...form.toggle('supportsDelivery')} />
              <AppSwitchRow label="يدعم التركيب" {...form.toggle('supportsInstallation')} />
              <AppSwitchRow label="يدعم الخدمة المتنقلة" {...form.toggle('supportsMobileService')} />
            </AppPanel>
          </div>
          <div className="grid grid-cols-1 gap-4">
            <AppPanel title="موقع الفرع">
              <PositionField
                area="merchant"
                value={{ ...values, address: values.addressLine1 }}
                onChange={picked => form.set(pickedValues(picked, cities))}
              />
            </AppPanel>
            <AppPanel title="أوقات العمل">
              <WeekHoursField
                overnight
                value={weekIn(values)}
                onChange={week => form.set(daysOf(week))}
                error={dayNames.map(name => form.field(name).error).find(Boolean)}
              />
            </AppPanel>
          </div>
        </div>
      </SaveForm>
    </BranchFrame>
  )
}
