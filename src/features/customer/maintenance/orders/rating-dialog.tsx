import { nothingLeft } from '@/core/http/body'
import { maintenanceOrdersRepository } from '@/data/maintenance/orders/maintenance-repository'
import { FormDialog } from '@/shell/saving/form-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppStarsField } from '@/ui/fields/app-stars'
import { AppTextField } from '@/ui/fields/app-text-field'
import { useFields } from '@/ui/fields/use-fields'

export function RatingDialog({ orderId, answer }: { orderId: string } & Asked<true>) {
  const form = useFields({ workshop: 5, technician: 5, service: 5, comment: '' })
  return (
    <FormDialog
      title="تقييم الصيانة"
      submitLabel="إرسال التقييم"
      cancelLabel="تراجع"
      form={form}
      send={({ workshop, technician, service, comment, ...rest }) =>
        maintenanceOrdersRepository.rate(orderId, { ...nothingLeft(rest), workshop, technician, service, comment })
      }
      answer={answer}
    >
      <AppStarsField label="الورشة" {...form.field('workshop')} />
      <AppStarsField label="الفني" {...form.field('technician')} />
      <AppStarsField label="الخدمة" {...form.field('service')} />
      <AppTextField label="تعليق اختياري" lines={3} {...form.field('comment')} />
    </FormDialog>
  )
}
