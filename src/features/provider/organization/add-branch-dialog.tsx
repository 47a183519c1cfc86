import { nothingLeft } from '@/core/http/body'
import { personalDraft } from '@/data/auth/personal-draft'
import { organizationManagementRepository } from '@/data/organizations/organizations-repository'
import { noPlace, PlaceChooser } from '@/shell/places/place-chooser'
import { FormDialog } from '@/shell/saving/form-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppTextField } from '@/ui/fields/app-text-field'
import { required } from '@/ui/fields/checks'
import { useFields } from '@/ui/fields/use-fields'

export function AddBranchDialog({ organizationId, answer }: { organizationId: string } & Asked<true>) {
  const form = useFields(
    { name: '', place: noPlace, address: '' },
    { name: required('أدخل اسم الفرع'), place: place => place.cityId === null && 'اختر المدينة' },
    { draft: personalDraft(`brintova.new-branch.${organizationId}`) },
  )
  const place = form.field('place')

  const send = ({ name, place, address, ...rest }: typeof form.values) =>
    organizationManagementRepository.createBranch(organizationId, {
      ...nothingLeft(rest),
      branchName: name.trim(),
      cityId: place.cityId,
      addressLine1: address.trim(),
      supportsPickup: true,
    })

  return (
    <FormDialog
      title="فرع جديد"
      form={form}
      send={send}
      submitLabel="إضافة فرع"
      done="تمت إضافة الفرع"
      lookIn="قائمة الفروع"
      answer={answer}
    >
      <AppTextField label="اسم الفرع الجديد" {...form.field('name')} />
      <PlaceChooser
        levels={['city']}
        required={['city']}
        value={place.value}
        onChange={place.onChange}
        errors={{ city: place.error }}
      />
      <AppTextField label="العنوان" {...form.field('address')} />
    </FormDialog>
  )
}
