import { useId } from 'react'
import { type Named, type Specialties, specialtiesOf } from '@/data/workshop/operations/readers'
import { AppCheckRow } from '@/ui/fields/toggles'

interface SpecialtiesFieldProps {
  offered: Named[]
  value: Specialties
  onChange: (specialties: Specialties) => void
  error?: string
}

/** Several specialties, one of them the primary one. */
export function SpecialtiesField({ offered, value: { ids, primary }, onChange, error }: SpecialtiesFieldProps) {
  const group = useId()
  const tick = (id: string, on: boolean) =>
    onChange(specialtiesOf(on ? [...ids, id] : ids.filter(one => one !== id), primary))
  return (
    <fieldset className="col-span-full grid min-w-0 gap-x-6 sm:grid-cols-2">
      <legend className="w-full border-b border-line pb-2">
        <span className="block font-bold">التخصصات ({ids.length})</span>
        <span className="text-sm text-muted">
          {primary ? 'حدد التخصص الرئيسي بعلامة الاختيار الدائرية' : 'اختيار تخصص واحد أو أكثر'}
        </span>
      </legend>
      {offered.map(({ id, name }) => (
        <div key={id} className="grid grid-cols-[1fr_auto] items-center">
          <AppCheckRow
            label={name}
            help={id === primary && 'التخصص الرئيسي'}
            checked={ids.includes(id)}
            onChange={on => tick(id, on)}
          />
          {ids.includes(id) && (
            <label className="grid size-12 place-items-center">
              <input
                type="radio"
                name={group}
                aria-label={`التخصص الرئيسي: ${name}`}
                checked={id === primary}
                onChange={() => onChange({ ids, primary: id })}
                className="size-5 accent-primary"
              />
            </label>
          )}
        </div>
      ))}
      {error && (
        <p aria-invalid tabIndex={-1} className="col-span-full text-sm font-medium text-danger outline-none">
          {error}
        </p>
      )}
    </fieldset>
  )
}
