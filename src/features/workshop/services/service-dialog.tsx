import { parseTypedNumber } from '@/core/format/number'
import { present } from '@/core/http/body'
import { recordChoices } from '@/core/texts/labels'
import { personalDraft } from '@/data/auth/personal-draft'
import type { Appointment } from '@/data/maintenance/appointments/appointment'
import { showEdit } from '@/data/query/show-edit'
import { workshopServicesQuery } from '@/data/workshop/operations/operations-queries'
import { workshopOperationsRepository } from '@/data/workshop/operations/operations-repository'
import type { Named } from '@/data/workshop/operations/readers'
import {
  type ServiceValues,
  serviceBody,
  serviceOf,
  serviceValues,
  type WorkshopService,
} from '@/data/workshop/operations/service'
import { BookingsAhead } from '@/features/shared/dependents/bookings-ahead'
import { FormDialog } from '@/shell/saving/form-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppTextField } from '@/ui/fields/app-text-field'
import { number, optional } from '@/ui/fields/checks'
import { AppSwitchRow } from '@/ui/fields/toggles'
import { useFields } from '@/ui/fields/use-fields'
import { SpecialtiesField } from './specialties-field'

const priceTypes = [
  { value: 'FIXED', label: 'سعر ثابت' },
  { value: 'STARTING_FROM', label: 'يبدأ من / نطاق سعر' },
  { value: 'QUOTE_REQUIRED', label: 'حسب المعاينة' },
]

/** Whether a booking is for this service. */
export const isFor =
  ({ id, internalId }: WorkshopService) =>
  ({ service }: Appointment) =>
    service.id !== '' && [id, internalId].includes(service.id)

const isRange = ({ priceType }: ServiceValues) => priceType !== 'FIXED' && priceType !== 'QUOTE_REQUIRED'

const isPriced = (changes: Partial<ServiceValues>) =>
  ['priceType', 'price', 'minPrice', 'maxPrice'].some(name => name in changes)

interface ServiceDialogProps extends Asked<true> {
  branches: Named[]
  catalog: Named[]
  specialties: Named[]
  service?: WorkshopService
}

export function ServiceDialog({ branches, catalog, specialties, service, answer }: ServiceDialogProps) {
  const form = useFields(
    serviceValues(service),
    {
      name: (name, all) => !all.catalogId && !name.trim() && 'اختر خدمة أو اكتب اسمًا',
      price: (price, all) => all.priceType === 'FIXED' && number({ min: 0, message: 'أدخل سعرًا صحيحًا' })(price, all),
      minPrice: (price, all) => isRange(all) && number({ min: 0, message: 'أدخل الحد الأدنى للسعر' })(price, all),
      maxPrice(price, all) {
        const min = parseTypedNumber(all.minPrice) ?? 0
        const message = 'الحد الأعلى يجب أن يساوي أو يزيد عن الحد الأدنى'
        return isRange(all) && optional(number({ min, message }))(price, all)
      },
      duration: number({ min: 5, whole: true, message: 'المدة لا تقل عن 5 دقائق' }),
    },
    service ? {} : { draft: personalDraft('brintova.new-service') },
  )

  async function send(values: ServiceValues, changes: Partial<ServiceValues>) {
    if (!service) return workshopOperationsRepository.createService(present(serviceBody(values)))
    const { priceType, price, minPrice, maxPrice } = values
    // A new way of pricing makes other prices count.
    const edit = serviceBody({ ...changes, ...(isPriced(changes) && { priceType, price, minPrice, maxPrice }) })
    await workshopOperationsRepository.updateService(service.id, edit, service)
    showEdit(workshopServicesQuery(), service.id, serviceOf(values))
  }

  return (
    <FormDialog
      wide
      title={service ? 'تعديل الخدمة' : 'إضافة خدمة'}
      form={form}
      send={send}
      done="تم حفظ الخدمة"
      lookIn="قائمة الخدمات"
      answer={answer}
    >
      <AppDropdown
        label="الفرع"
        choices={recordChoices(branches, 'كل الفروع')}
        heldLabel={service?.branchName}
        {...form.choice('branchId')}
      />
      {service && 'branchId' in form.changes && form.values.branchId && (
        <BookingsAhead
          where={one => isFor(service)(one) && one.branch.id !== form.values.branchId}
          title="حجوزات قادمة لها في فروع أخرى تبقى قائمة"
          advice="نفّذها هناك، أو ألغها من «الحجوزات» حتى لا يأتي أصحابها."
        />
      )}
      <AppDropdown
        label="الخدمة القياسية (اختياري)"
        choices={recordChoices(catalog, 'خدمة مخصصة')}
        heldLabel={service?.name}
        {...form.choice('catalogId')}
      />
      <AppTextField
        label="الاسم العربي المخصص"
        help={service && 'يتغير الاسم في الحجوزات السابقة والقادمة أيضًا. إن كانت خدمة أخرى فأضفها جديدة.'}
        className="col-span-full"
        {...form.field('name')}
      />
      <AppTextField
        label="وصف الخدمة"
        hint="ما الذي تتضمنه الخدمة وما الذي يحتاجه العميل قبل الموعد؟"
        lines={2}
        maxLength={1000}
        className="col-span-full"
        {...form.field('description')}
      />
      <AppDropdown label="طريقة التسعير" choices={priceTypes} {...form.choice('priceType')} />
      {form.values.priceType === 'FIXED' && (
        <AppTextField label="السعر بالريال" keyboard="decimal" {...form.field('price')} />
      )}
      {isRange(form.values) && (
        <div className="grid grid-cols-2 gap-3">
          <AppTextField label="الحد الأدنى" keyboard="decimal" {...form.field('minPrice')} />
          <AppTextField label="الحد الأعلى (اختياري)" keyboard="decimal" {...form.field('maxPrice')} />
        </div>
      )}
      {service && isPriced(form.changes) && (
        <BookingsAhead
          where={isFor(service)}
          title="حجوزات قادمة رأى أصحابها السعر السابق"
          advice="أبقِه لهم، أو أخبرهم بالجديد قبل مجيئهم."
        />
      )}
      <AppTextField label="مدة الخدمة بالدقائق" keyboard="number" {...form.field('duration')} />
      <div className="col-span-full">
        <AppSwitchRow label="متاحة كخدمة متنقلة" {...form.toggle('isMobileAvailable')} />
        <AppSwitchRow label="تتطلب معاينة / تشخيص قبل التنفيذ" {...form.toggle('requiresDiagnosis')} />
      </div>
      <SpecialtiesField offered={specialties} {...form.field('specialties')} />
    </FormDialog>
  )
}
