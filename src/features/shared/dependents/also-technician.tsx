import type { EmployeeModel } from '@/data/organizations/models/employee'
import { techniciansQuery } from '@/data/workshop/operations/operations-queries'
import { DependentsNotice } from '@/shell/page/dependents-notice'
import { usePageData } from '@/shell/page/use-page-data'

/** Customers go on booking technicians who have left the team. The list names no member, so they are known by name. */
export function AlsoTechnician({ employee }: { employee: EmployeeModel }) {
  const technicians = usePageData(techniciansQuery({ status: 'ACTIVE' }))
  return (
    <DependentsNotice of={technicians} what="قائمة الفنيين">
      {all =>
        all.some(one => one.acceptsBookings && one.name === employee.displayName) &&
        'يبقى في قائمة الفنيين ويستطيع العملاء الحجز عنده. أوقف استقباله للحجوزات من «الفنيون» أيضًا.'
      }
    </DependentsNotice>
  )
}
