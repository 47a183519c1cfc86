import { counted } from '@/core/format/counted'
import { formatMoney } from '@/core/format/number'
import { caseOrderStatusLabel, openRequestLabel } from '@/data/after-sales/case-labels'
import type { CustomerReturnOptionsModel, CustomerReturnRequestModel } from '@/data/after-sales/return-models'
import { AppLink } from '@/ui/buttons/app-link'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppTile } from '@/ui/cards/app-tile'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppHeroFigures } from '@/ui/commerce/app-hero-figures'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppFacts } from '@/ui/layout/app-facts'
import { isolate } from '@/ui/text/isolate'
import ReturnIcon from '~icons/material-symbols/assignment-return-outline-rounded'
import InfoIcon from '~icons/material-symbols/info-outline-rounded'
import UndoIcon from '~icons/material-symbols/undo-rounded'
import { caseRoutes } from '../case-routes'

type OptionsProps = { options: CustomerReturnOptionsModel }

export function HeaderCard({ options, selectedAmount }: OptionsProps & { selectedAmount: number }) {
  const subtitle = `نافذة الإرجاع ${counted(options.returnWindowDays, 'يوم', 'أيام')} • الحالة ${caseOrderStatusLabel(options.status)}`
  return (
    <AppCommerceHero icon={ReturnIcon} title={options.orderNumber} subtitle={subtitle}>
      <AppHeroFigures
        figures={[
          [formatMoney(options.totalAmount, options.currency), 'إجمالي الطلب'],
          [formatMoney(selectedAmount, options.currency), 'مبلغ محدد'],
        ]}
      />
    </AppCommerceHero>
  )
}

export function ActiveRequestCard({ request }: { request: CustomerReturnRequestModel }) {
  const number = (
    <AppLink href={caseRoutes.return(request.publicId)} className="link -my-2 inline-flex min-h-11 items-center">
      {isolate(request.publicId)}
    </AppLink>
  )
  return (
    <AppPanel title="طلب مرتجع مفتوح" subtitle="لا يمكن إنشاء طلب مرتجع جديد قبل إغلاق الطلب الحالي." tone="warning">
      <AppFacts
        blank="—"
        facts={[
          ['رقم الطلب', request.publicId && number],
          ['الحالة', request.adminDecision ? request.statusLabel : openRequestLabel(request.status)],
          ['السبب', request.reason],
          ['المبلغ', formatMoney(request.amount, request.currency)],
        ]}
      />
    </AppPanel>
  )
}

export const BlockedReturnCard = ({ options }: OptionsProps) => (
  <AppNotice tone="danger" icon={InfoIcon}>
    {options.blockedReason || `الإرجاع غير متاح في الحالة الحالية: ${caseOrderStatusLabel(options.status)}`}
  </AppNotice>
)

/** There is one kind of request, so there is nothing to choose. */
export const RequestTypeCard = () => (
  <AppPanel title="نوع الطلب">
    <AppTile icon={UndoIcon} title="إرجاع واسترداد" text="إرجاع القطعة واسترداد المبلغ بعد فحصها واعتماد الطلب" />
  </AppPanel>
)

const usualPolicy =
  'يجب إرجاع القطعة بنفس الحالة مع المرفقات والفاتورة. قد يرفض الطلب إذا ثبت سوء الاستخدام أو اختلاف القطعة.'

export const PolicyCard = ({ options }: OptionsProps) => (
  <AppPanel title="سياسة الإرجاع">
    <AppFacts
      dense
      facts={[
        ['مدة الإرجاع', `${counted(options.returnWindowDays, 'يوم', 'أيام')} من تاريخ اكتمال الطلب`],
        ['الفحص', 'يتم فحص القطعة قبل قبول القرار النهائي'],
        ['الاسترداد', 'يتم بعد قبول التاجر أو فريق برنتوفا'],
      ]}
    />
    <p className="mt-2 text-sm whitespace-pre-line text-muted">{isolate(options.policySummary || usualPolicy)}</p>
  </AppPanel>
)
