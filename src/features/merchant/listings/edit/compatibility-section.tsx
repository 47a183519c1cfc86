import { UserFacingError } from '@/core/http/api-exception'
import { type CompatibilityDraft, isSameCar, sameKey } from '@/data/merchant/listings/compatibility-draft'
import type { PageData } from '@/shell/page/use-page-data'
import { AppButton, AppIconButton } from '@/ui/buttons/app-button'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { AppNotice } from '@/ui/feedback/app-notice'
import { showSnack } from '@/ui/feedback/snack'
import { AppLoadingState } from '@/ui/feedback/states'
import { Joined } from '@/ui/text/joined'
import AddIcon from '~icons/material-symbols/add-rounded'
import DeleteIcon from '~icons/material-symbols/delete-outline-rounded'
import EditIcon from '~icons/material-symbols/edit-outline-rounded'
import { CarFields, carProblem, noCar } from '../form/car-fields'
import type { ListingForm } from '../form/listing-values'

/** The car in the open editor, and the one that it will replace: a colleague may move that in the list meanwhile. */
export type CarEditing = { car: CompatibilityDraft; from: CompatibilityDraft | null } | null

interface CompatibilitySectionProps {
  stored: PageData<CompatibilityDraft[]>
  /** The stored ones with the person's edits; none while they are not known. */
  cars: readonly CompatibilityDraft[] | undefined
  form: ListingForm
  editing: CarEditing
  setEditing: (editing: CarEditing) => void
}

const yearsOf = ({ yearFrom, yearTo }: CompatibilityDraft) =>
  [...new Set([yearFrom, yearTo])].filter(Boolean).join(' - ')

export function CompatibilitySection({ stored, cars, form, editing, setEditing }: CompatibilitySectionProps) {
  if (!stored.data && stored.error) {
    const fallback = 'تعذر تحميل توافق السيارات الحالي. يمكنك تعديل بقية بيانات المنتج وإعادة المحاولة هنا.'
    return (
      <AppNotice live tone="danger" actionLabel="إعادة تحميل التوافق" onAction={stored.reload} busy={stored.reloading}>
        <b className="block">لم يتم تحميل التوافق الحالي</b>
        {UserFacingError.message(stored.error, { fallback })}
      </AppNotice>
    )
  }
  if (!cars) return <AppLoadingState text="جاري تحميل التوافق الحالي..." />

  const edit = (from: CompatibilityDraft | null, to: CompatibilityDraft | null) =>
    form.set({ carEdits: [...form.values.carEdits, { from, to }] })

  const commit = ({ car, from }: NonNullable<CarEditing>) => {
    const isTwice = cars.some(one => !(from && isSameCar(one, from)) && sameKey(one, car))
    const problem = carProblem(car) ?? (isTwice && 'هذا التوافق مضاف بالفعل')
    if (problem) return showSnack(problem, { tone: 'danger' })
    edit(from, { ...car, engineCode: car.engineCode.trim() })
    setEditing(null)
  }

  const remove = (car: CompatibilityDraft) => {
    edit(car, null)
    if (editing?.from && isSameCar(editing.from, car)) setEditing(null)
  }

  return (
    <>
      {cars.length ? (
        <div>
          <h3 className="font-bold">التوافق الحالي ({cars.length})</h3>
          <ul className="divide-y divide-line">
            {cars.map((car, at) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: the server may hold the same car twice
              <li key={at} className="flex items-center py-1">
                <span className="min-w-0 flex-1">
                  <Joined parts={[car.makeName, car.modelName, yearsOf(car), car.engineCode]} />
                </span>
                <AppIconButton
                  small
                  icon={EditIcon}
                  label="تعديل التوافق"
                  onPress={() => setEditing({ car, from: car })}
                />
                <AppIconButton
                  small
                  icon={DeleteIcon}
                  label="حذف التوافق"
                  className="text-danger"
                  onPress={() => remove(car)}
                />
              </li>
            ))}
          </ul>
        </div>
      ) : (
        <p className="text-muted">لا يوجد توافق محدد لهذا المنتج. يمكنك إضافة السيارات المتوافقة الآن.</p>
      )}
      {form.changes.carEdits && (
        <div>
          <AppCardStatus tone="primary" label="تغييرات التوافق جاهزة للحفظ" />
        </div>
      )}
      {editing ? (
        <div className="grid gap-3 rounded-field border border-line p-3">
          <h3 className="font-bold">{editing.from ? 'تعديل التوافق المحدد' : 'إضافة توافق جديد'}</h3>
          <CarFields
            car={editing.car}
            onChange={car => setEditing({ ...editing, car })}
            labels={{ yearFrom: 'من سنة *', engineCode: 'كود المحرك (اختياري)' }}
          />
          <div className="flex flex-wrap gap-2">
            <AppButton
              tone="soft"
              label={editing.from ? 'تحديث هذا التوافق' : 'إضافة إلى القائمة'}
              onPress={() => commit(editing)}
            />
            <AppButton tone="ghost" label="إلغاء" onPress={() => setEditing(null)} />
          </div>
        </div>
      ) : (
        <AppButton
          outlined
          icon={AddIcon}
          label="إضافة توافق جديد"
          onPress={() => setEditing({ car: noCar, from: null })}
        />
      )}
      <p className="text-sm text-muted">
        يمكنك تعديل الشركة والموديل وسنوات التوافق وكود المحرك. لا يتم تغيير التوافق إلا بعد الضغط على «حفظ جميع
        التعديلات».
      </p>
    </>
  )
}
