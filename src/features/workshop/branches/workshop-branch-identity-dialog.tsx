import { parseTypedNumber } from '@/core/format/number'
import { filled } from '@/core/http/body'
import { normalizeDigits } from '@/core/phone/yemen-phone'
import type { JsonMap } from '@/core/read/read'
import { writeOrConfirm } from '@/core/saving/write-or-confirm'
import { personalDraft } from '@/data/auth/personal-draft'
import { hasTaken, isUnchanged } from '@/data/edits'
import { organizationManagementRepository as repository } from '@/data/organizations/organizations-repository'
import { showEdit } from '@/data/query/show-edit'
import { workshopBranchesQuery } from '@/data/workshop/operations/operations-queries'
import { workshopOperationsRepository } from '@/data/workshop/operations/operations-repository'
import { plainPhone, typedNumber } from '@/data/workshop/operations/readers'
import { requireBranchId, WorkshopBranch } from '@/data/workshop/operations/workshop-branch'
import { BookingsAhead } from '@/features/shared/dependents/bookings-ahead'
import { noPlace, type Place } from '@/shell/places/place'
import { PlaceChooser } from '@/shell/places/place-chooser'
import { FormDialog } from '@/shell/saving/form-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppTextField } from '@/ui/fields/app-text-field'
import { allOf, minLength, number } from '@/ui/fields/checks'
import { AppSwitchRow } from '@/ui/fields/toggles'
import { useFields } from '@/ui/fields/use-fields'
import { emailAddress, keepsText, phoneLength, webLink } from '../contact-checks'

const incomplete = 'اسم الفرع والمدينة مطلوبان'

const switches = [
  ['isHeadOffice', 'الفرع الرئيسي'],
  ['supportsPickup', 'يدعم الاستلام'],
  ['supportsDelivery', 'يدعم التوصيل'],
  ['supportsInstallation', 'يدعم التركيب'],
  ['supportsMobileService', 'يدعم الخدمة المتنقلة'],
] as const

type Values = ReturnType<typeof valuesOf>

function valuesOf(branch?: WorkshopBranch) {
  const shown = branch ?? WorkshopBranch.fromMap({})
  const place: Place = { ...noPlace, cityId: shown.cityId || null, districtId: shown.districtId, areaId: shown.areaId }
  return {
    name: branch?.name ?? '',
    place,
    phone: shown.phone ?? '',
    email: shown.email ?? '',
    address: shown.addressLine,
    latitude: String(shown.latitude ?? ''),
    longitude: String(shown.longitude ?? ''),
    mapUrl: shown.mapUrl,
    isHeadOffice: shown.isHeadOffice,
    supportsPickup: shown.supportsPickup,
    supportsDelivery: shown.supportsDelivery,
    supportsInstallation: shown.supportsInstallation,
    supportsMobileService: shown.supportsMobileService,
  }
}

/** Of an edit, only its changes. */
function bodyOf({ name, place, phone, email, address, latitude, longitude, mapUrl, ...flags }: Partial<Values>) {
  return {
    branchName: name?.trim(),
    cityId: place?.cityId,
    districtId: place?.districtId,
    areaId: place?.areaId,
    phone: phone && normalizeDigits(phone),
    email: email?.trim(),
    addressLine1: address?.trim(),
    latitude: typedNumber(latitude),
    longitude: typedNumber(longitude),
    mapUrl: mapUrl?.trim(),
    ...flags,
  }
}

/** What the list shows of a form that was saved. */
const savedBranch = ({ place, address, latitude, longitude, ...values }: Values) => ({
  ...values,
  cityId: place.cityId,
  districtId: place.districtId,
  areaId: place.areaId,
  addressLine: address.trim(),
  latitude: parseTypedNumber(latitude),
  longitude: parseTypedNumber(longitude),
})

const coordinate = (limit: number, other: 'latitude' | 'longitude', message: string) => (text: string, all: Values) =>
  text.trim()
    ? number({ min: -limit, max: limit, message })(text, all)
    : all[other].trim() && 'أدخل خط العرض وخط الطول معًا أو اتركهما فارغين'

interface WorkshopBranchIdentityDialogProps extends Asked<true> {
  workshopId: string
  branch?: WorkshopBranch
}

export function WorkshopBranchIdentityDialog({ workshopId, branch, answer }: WorkshopBranchIdentityDialogProps) {
  const form = useFields(
    valuesOf(branch),
    {
      name: minLength(2, incomplete),
      place: ({ cityId }) => !cityId && incomplete,
      latitude: coordinate(90, 'longitude', 'خط العرض يجب أن يكون بين -90 و90'),
      longitude: coordinate(180, 'latitude', 'خط الطول يجب أن يكون بين -180 و180'),
      phone: allOf(keepsText(branch?.phone, 'أدخل هاتف الفرع'), phoneLength('رقم الهاتف يجب أن يكون بين 9 و20 خانة')),
      address: keepsText(branch?.addressLine, 'أدخل عنوان الفرع'),
      email: emailAddress,
      mapUrl: webLink('رابط الخريطة يجب أن يبدأ بـ http أو https'),
    },
    branch ? {} : { draft: personalDraft('brintova.new-workshop-branch') },
  )
  const place = form.field('place')

  async function send(values: Values, changes: Partial<Values>) {
    if (!branch) return repository.createBranch(workshopId, filled(bodyOf(values)))
    const { latitude, longitude } = values
    const hasPoint = latitude.trim() !== ''
    const isMoved = 'latitude' in changes || 'longitude' in changes || ('place' in changes && hasPoint)
    const edit = bodyOf({ ...changes, ...(isMoved && { latitude, longitude }) })
    if (isUnchanged(edit)) return
    const told = (body: JsonMap) => ({ ...body, phone: plainPhone(body.phone) })
    const heldBy = (one: WorkshopBranch) => told(bodyOf(valuesOf(one)))
    await writeOrConfirm(
      () => repository.updateBranch(workshopId, requireBranchId(branch.publicId), edit),
      async () => hasTaken(heldBy(await workshopOperationsRepository.branch(branch.id)), told(edit), heldBy(branch)),
    )
    showEdit(workshopBranchesQuery({ includeInactive: true }), branch.id, savedBranch(values))
  }

  return (
    <FormDialog
      wide
      title={branch ? 'تعديل بيانات الفرع' : 'إضافة فرع للورشة'}
      form={form}
      send={send}
      done="تم حفظ الفرع"
      lookIn="قائمة الفروع"
      answer={answer}
    >
      <AppTextField label="اسم الفرع *" className="col-span-full" {...form.field('name')} />
      <PlaceChooser
        value={place.value}
        onChange={place.onChange}
        levels={['city', 'district', 'area']}
        required={['city']}
        labels={{ city: 'المدينة *', district: 'المديرية / الحي', area: 'المنطقة' }}
        failed={{ district: 'تعذر تحميل المديريات: ', area: 'تعذر تحميل المناطق: ' }}
        noneLabel="بدون تحديد"
        errors={{ city: place.error }}
        className="col-span-full"
      />
      <AppTextField label="الهاتف" keyboard="phone" {...form.field('phone')} />
      <AppTextField label="البريد الإلكتروني" keyboard="email" {...form.field('email')} />
      <AppTextField label="العنوان" lines={2} className="col-span-full" {...form.field('address')} />
      {branch && ('place' in form.changes || 'address' in form.changes) && (
        <BookingsAhead
          branchId={branch.id}
          where={one => !one.isAtCustomer}
          title="حجوزات قادمة في هذا الفرع"
          advice="إن انتقل الفرع فأخبر أصحابها بالعنوان الجديد."
        />
      )}
      <div className="grid grid-cols-2 gap-3">
        <AppTextField label="خط العرض" keyboard="decimal" {...form.field('latitude')} />
        <AppTextField label="خط الطول" keyboard="decimal" {...form.field('longitude')} />
      </div>
      <AppTextField label="رابط الموقع على الخريطة" {...form.field('mapUrl')} />
      <div className="col-span-full grid gap-x-6 sm:grid-cols-2">
        {switches.map(([name, label]) => (
          <AppSwitchRow key={name} label={label} {...form.toggle(name)} />
        ))}
      </div>
    </FormDialog>
  )
}
