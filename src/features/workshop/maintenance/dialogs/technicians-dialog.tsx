import { maintenanceOrdersRepository } from '@/data/maintenance/orders/maintenance-repository'
import { techniciansQuery } from '@/data/workshop/operations/operations-queries'
import type { Technician } from '@/data/workshop/operations/technician'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { FormDialog } from '@/shell/saving/form-dialog'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCheckRow } from '@/ui/fields/toggles'
import { useFields } from '@/ui/fields/use-fields'
import { Joined } from '@/ui/text/joined'
import type { StepProps } from './step'

export function TechniciansDialog({ order, write, answer }: StepProps) {
  const technicians = usePageData(techniciansQuery({ branchId: order.branch.id }))
  const form = useFields({ selected: order.technicianIds })
  const { selected } = form.values
  const tick = (id: string, on: boolean) =>
    form.set({ selected: on ? [...selected, id] : selected.filter(one => one !== id) })
  // One who has left stays in the list while assigned, so that they can be unticked.
  const isOffered = (one: Technician) => one.isActive || order.technicianIds.includes(one.id)
  return (
    <FormDialog
      title="إسناد الفنيين"
      submitLabel={`حفظ (${selected.length})`}
      cancelLabel="تراجع"
      form={form}
      disabled={!selected.length}
      send={({ selected }) => write(at => maintenanceOrdersRepository.assignTechnicians(at, selected))}
      done="تم إسناد الفنيين"
      lookIn="أمر الصيانة"
      answer={answer}
    >
      <PageState of={technicians}>
        {rows => (
          <div>
            {!rows.some(isOffered) && <p className="text-muted">لا يوجد فنيون نشطون في هذا الفرع.</p>}
            {rows.filter(isOffered).map(({ id, name, specialtyName }) => (
              <AppCheckRow
                key={id}
                label={name}
                help={<Joined parts={[specialtyName, selected[0] === id && 'الفني الأساسي']} />}
                checked={selected.includes(id)}
                onChange={on => tick(id, on)}
              />
            ))}
          </div>
        )}
      </PageState>
      <AppButton
        small
        tone="ghost"
        label="إلغاء الاختيارات"
        disabled={!selected.length}
        onPress={() => form.set({ selected: [] })}
      />
    </FormDialog>
  )
}
