import { recordChoices } from '@/core/texts/labels'
import { personalDraft } from '@/data/auth/personal-draft'
import { showEdit } from '@/data/query/show-edit'
import { techniciansQuery } from '@/data/workshop/operations/operations-queries'
import { workshopOperationsRepository } from '@/data/workshop/operations/operations-repository'
import { type Named, onlyOne, specialtiesOf } from '@/data/workshop/operations/readers'
import {
  type EligibleMember,
  membersFor,
  type Technician,
  type TechnicianValues,
  technicianBody,
  technicianValues,
} from '@/data/workshop/operations/technician'
import { BookingsAhead } from '@/features/shared/dependents/bookings-ahead'
import { FormDialog } from '@/shell/saving/form-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppTextField } from '@/ui/fields/app-text-field'
import { number, optional, required } from '@/ui/fields/checks'
import { AppSwitchRow } from '@/ui/fields/toggles'
import { useFields } from '@/ui/fields/use-fields'
import { needsBranch } from '../own-workshop'
import { SpecialtiesField } from '../services/specialties-field'

const incomplete = 'اختر العضو والفرع وتخصصًا واحدًا على الأقل'

interface TechnicianDialogProps extends Asked<true> {
  branches: Named[]
  members: EligibleMember[]
  specialties: Named[]
  technician?: Technician
}

export function TechnicianDialog({ branches, members, specialties, technician, answer }: TechnicianDialogProps) {
  const firstBranch = technician?.branchId ?? onlyOne(branches)
  const first: TechnicianValues = technician
    ? technicianValues(technician)
    : {
        ...technicianValues(),
        memberId: onlyOne(membersFor(members, firstBranch)),
        name: '',
        branchId: firstBranch,
        specialties: specialtiesOf([onlyOne(specialties)].filter(Boolean)),
      }
  const form = useFields(
    first,
    {
      memberId: id => !technician && !id && incomplete,
      branchId: required(incomplete),
      name: name => technician && !name.trim() && 'اكتب اسم الفني',
      experience: optional(number({ min: 0, whole: true })),
      maxJobs: optional(number({ min: 0, whole: true })),
      specialties: ({ ids }) => !ids.length && incomplete,
    },
    technician ? {} : { draft: personalDraft('brintova.new-technician') },
  )

  function changeBranch(branchId: string | null) {
    if (technician) return form.set({ branchId: branchId ?? '' })
    const allowed = membersFor(members, branchId ?? '')
    const kept = allowed.find(member => member.id === form.values.memberId)
    form.set({ branchId: branchId ?? '', memberId: kept?.id ?? onlyOne(allowed) })
  }

  async function send(values: TechnicianValues, changes: Partial<TechnicianValues>) {
    if (!technician) {
      const name = members.find(one => one.id === values.memberId)?.name
      return workshopOperationsRepository.createTechnician(technicianBody(values), name)
    }
    await workshopOperationsRepository.updateTechnician(technician.id, technicianBody(changes), technician)
    showEdit(techniciansQuery(), technician.id, { ...technicianBody(values), specialties: values.specialties })
  }

  const offered = membersFor(members, form.values.branchId)
  return (
    <FormDialog
      wide
      title={technician ? 'تعديل الفني' : 'إضافة فني'}
      form={form}
      send={send}
      done="تم حفظ بيانات الفني"
      lookIn="قائمة الفنيين"
      answer={answer}
    >
      {technician ? (
        <AppTextField label="اسم الفني" {...form.field('name')} />
      ) : (
        <AppDropdown
          label="عضو الفريق"
          choices={recordChoices(offered)}
          help={offered.length ? undefined : 'أضف الموظف أولًا من صفحة الفريق والصلاحيات.'}
          {...form.choice('memberId')}
        />
      )}
      <AppDropdown
        label="الفرع"
        choices={recordChoices(branches)}
        help={branches.length ? undefined : needsBranch}
        heldLabel={technician?.branchName}
        {...form.field('branchId')}
        onChange={changeBranch}
      />
      {technician && 'branchId' in form.changes && (
        <BookingsAhead
          where={one => one.technician.id === technician.id && one.branch.id !== form.values.branchId}
          title="حجوزات قادمة باسمه تبقى في فرعه السابق"
          advice="جهّز لها فنيًا آخر هناك، أو انقلها من «الحجوزات»."
        />
      )}
      <AppTextField label="المسمى الوظيفي" {...form.field('title')} />
      <div className="grid grid-cols-2 gap-3">
        <AppTextField label="سنوات الخبرة" keyboard="number" {...form.field('experience')} />
        <AppTextField label="أقصى أعمال يوميًا" keyboard="number" {...form.field('maxJobs')} />
      </div>
      <AppSwitchRow label="يستقبل الحجوزات" {...form.toggle('acceptsBookings')} />
      <SpecialtiesField offered={specialties} {...form.field('specialties')} />
    </FormDialog>
  )
}
