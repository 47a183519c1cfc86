import { useQuery } from '@tanstack/react-query'
import {
  type EstimateForm,
  type EstimateLineForm,
  estimateForm,
  newEstimateLine,
  percentDoubts,
  typedTotals,
} from '@/data/maintenance/orders/estimate-form'
import { repairMoney } from '@/data/maintenance/orders/maintenance-labels'
import { approvedEstimate, estimateInForce, toldEstimate } from '@/data/maintenance/orders/maintenance-order'
import { workshopMaintenanceOrderQuery } from '@/data/maintenance/orders/maintenance-queries'
import { maintenanceOrdersRepository } from '@/data/maintenance/orders/maintenance-repository'
import { EstimateAmounts } from '@/features/shared/maintenance/bill-cards'
import { FormDialog } from '@/shell/saving/form-dialog'
import { AppButton, AppIconButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppTextField } from '@/ui/fields/app-text-field'
import { number, optional, required } from '@/ui/fields/checks'
import type { Check } from '@/ui/fields/use-fields'
import AddIcon from '~icons/material-symbols/add-rounded'
import DeleteIcon from '~icons/material-symbols/delete-outline-rounded'
import { type StepProps, useStep } from './step'

const lineTypes = [
  { value: 'LABOR', label: 'أجور عمل' },
  { value: 'PART', label: 'قطعة غيار' },
]

const partSources = [
  { value: 'WORKSHOP_INVENTORY', label: 'مخزون الورشة' },
  { value: 'CUSTOMER_SUPPLIED', label: 'من العميل' },
  { value: 'EXTERNAL_PURCHASE', label: 'شراء خارجي' },
  { value: 'MERCHANT_ORDER', label: 'طلب تاجر' },
]

type LineField = Exclude<keyof EstimateLineForm, 'key'>

const laborChecks = { description: required(), quantity: number({ above: 0 }), unitPrice: number({ min: 0 }) }
const partChecks = {
  ...laborChecks,
  sourceReference: required(),
  warrantyDays: number({ min: 0, whole: true }),
  warrantyTerms: required(),
}

function errorIn(line: EstimateLineForm, name: LineField) {
  const checks: Partial<Record<LineField, Check>> = line.lineType === 'PART' ? partChecks : laborChecks
  return checks[name]?.(line[name], line) || undefined
}

const hasErrors = (line: EstimateLineForm) => (Object.keys(partChecks) as LineField[]).some(name => errorIn(line, name))

const inRials = 'مبلغ بالريال، لا نسبة'
const amount: Check = (text, all) => (/[%٪]/.test(text) ? inRials : optional(number({ min: 0 }))(text, all))

function discountCheck(text: string, all: EstimateForm) {
  const { laborTotal, partsTotal, discountAmount } = typedTotals(all)
  return amount(text, all) || (discountAmount > laborTotal + partsTotal && 'الخصم أكبر من مجموع البنود')
}

export function EstimateEditorDialog(props: StepProps) {
  const { order: opened } = props
  const { data: order = opened } = useQuery({ ...workshopMaintenanceOrderQuery(opened.id), enabled: false })
  const form = useStep(
    props,
    // Lines that were typed over one estimate would drop what a later one holds.
    `estimate.${toldEstimate(opened)?.id ?? ''}`,
    estimateForm(estimateInForce(opened)),
    { lines: lines => lines.some(hasErrors) && 'تحقق من البنود', discount: discountCheck, tax: amount },
  )
  const totals = typedTotals(form.values)
  const { value: lines, onChange: setLines, error } = form.field('lines')
  const approved = approvedEstimate(order)
  const draft = order.estimates.find(one => one.status === 'DRAFT')

  function send(estimate: typeof form.values) {
    const told = toldEstimate(order)
    if (told && !opened.estimates.some(one => one.id === told.id)) {
      const total = repairMoney(told.grandTotal, told.currency)
      throw new Error(
        `أُرسل للعميل بعد فتح هذه النافذة تقدير آخر: ${total}، وبنوده ليست هنا. أغلقها وافتحها من جديد لتضيف إليه.`,
      )
    }
    return props.write(at => maintenanceOrdersRepository.createEstimate(at, estimate))
  }

  return (
    <FormDialog
      wide
      title="إنشاء نسخة تقدير جديدة"
      message={[
        'كل بند قطعة يجب أن يتضمن المصدر والمرجع والضمان. بعد الإرسال تصبح النسخة غير قابلة للتعديل.',
        approved &&
          `إذا اعتمدها العميل فهي تحل محل التقدير المعتمد كله: ${repairMoney(approved.grandTotal, approved.currency)}. أبقِ بنوده وأضف إليها الجديد.`,
        draft && `تحل هذه النسخة محل المسودة الحالية: ${repairMoney(draft.grandTotal, draft.currency)}`,
      ]
        .filter(Boolean)
        .join('\n')}
      submitLabel="حفظ المسودة"
      cancelLabel="تراجع"
      form={form}
      send={send}
      done="تم إنشاء نسخة تقدير جديدة"
      lookIn="أمر الصيانة"
      answer={props.answer}
    >
      {lines.map((line, position) => (
        <EstimateLineEditor
          key={line.key}
          line={line}
          position={position}
          showErrors={!!error}
          onChange={changed => setLines(lines.map(one => (one === line ? changed : one)))}
          onRemove={lines.length > 1 ? () => setLines(lines.filter(one => one !== line)) : undefined}
        />
      ))}
      <AppButton
        outlined
        icon={AddIcon}
        label="إضافة بند"
        onPress={() => setLines([...lines, newEstimateLine((lines.at(-1)?.key ?? 0) + 1)])}
        className="col-span-full sm:justify-self-start"
      />
      <div className="col-span-full grid grid-cols-2 items-start gap-3">
        <AppTextField label="الخصم" help={inRials} keyboard="decimal" {...form.field('discount')} />
        <AppTextField label="الضريبة" help={inRials} keyboard="decimal" {...form.field('tax')} />
      </div>
      {percentDoubts(totals).map(doubt => (
        <AppNotice key={doubt} live tone="warning" className="col-span-full">
          {doubt}
        </AppNotice>
      ))}
      <AppCard label="الحساب كما كتبته" padding="p-3" className="col-span-full">
        <h3 className="font-bold">الحساب كما كتبته</h3>
        <EstimateAmounts of={totals} />
      </AppCard>
      <AppTextField label="ملاحظات التقدير" lines={3} className="col-span-full" {...form.field('notes')} />
    </FormDialog>
  )
}

interface LineEditorProps {
  line: EstimateLineForm
  position: number
  showErrors: boolean
  onChange: (line: EstimateLineForm) => void
  onRemove?: () => void
}

function EstimateLineEditor({ line, position, showErrors, onChange, onRemove }: LineEditorProps) {
  const field = (name: LineField) => ({
    value: line[name],
    onChange: (value: string | null) => onChange({ ...line, [name]: value ?? line[name] }),
    error: showErrors ? errorIn(line, name) : undefined,
  })
  const wholeRow = 'max-sm:col-span-full'
  return (
    <AppCard label={`البند ${position + 1}`} padding="p-3" className="col-span-full grid grid-cols-2 items-start gap-3">
      <div className={`flex items-end gap-1 ${wholeRow}`}>
        <AppDropdown
          label={`نوع البند ${position + 1}`}
          choices={lineTypes}
          className="min-w-0 flex-1"
          {...field('lineType')}
        />
        {onRemove && <AppIconButton icon={DeleteIcon} label={`حذف البند ${position + 1}`} onPress={onRemove} />}
      </div>
      <AppTextField label="الوصف" className={wholeRow} {...field('description')} />
      <AppTextField label="الكمية" keyboard="decimal" {...field('quantity')} />
      <AppTextField label="سعر الوحدة" keyboard="decimal" {...field('unitPrice')} />
      {line.lineType === 'PART' && (
        <>
          <AppDropdown label="مصدر القطعة" choices={partSources} className={wholeRow} {...field('partSource')} />
          <AppTextField
            label="مرجع المصدر / رقم الشراء / المخزون"
            keyboard="reference"
            className={wholeRow}
            {...field('sourceReference')}
          />
          <AppTextField label="OEM اختياري" keyboard="reference" {...field('oemNumber')} />
          <AppTextField label="أيام الضمان" keyboard="number" {...field('warrantyDays')} />
          <AppTextField label="شروط ضمان القطعة" className="col-span-full" {...field('warrantyTerms')} />
        </>
      )}
    </AppCard>
  )
}
