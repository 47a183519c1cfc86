import { useState } from 'react'

type Check<Values> = (value: string, all: Values) => string | null | undefined | false

/**
 * The typed texts of a form and what is wrong with them. Errors show from the first attempt to send on, follow the
 * typing from then, and the first wrong field gets the focus.
 *
 *   const form = useFields({ phone: '' }, { phone: validatePhone })
 *   <AppTextField label="رقم الجوال" {...form.field('phone')} />
 *   if (form.check()) send(form.values)
 */
export function useFields<Values extends Record<string, string>>(
  initial: Values,
  checks: { [Name in keyof Values]?: Check<Values> } = {},
) {
  const [values, setValues] = useState(initial)
  const [checked, setChecked] = useState(false)
  const errorOf = (name: keyof Values) => checks[name]?.(values[name] ?? '', values) || undefined

  return {
    values,
    set: (changes: Partial<Values>) => setValues(now => ({ ...now, ...changes })),
    field: (name: keyof Values & string) => ({
      name,
      value: values[name] ?? '',
      onChange: (value: string) => setValues(now => ({ ...now, [name]: value })),
      error: checked ? errorOf(name) : undefined,
    }),
    check() {
      setChecked(true)
      const valid = !Object.keys(values).some(errorOf)
      if (!valid) focusFirstError()
      return valid
    },
  }
}

export function focusFirstError() {
  requestAnimationFrame(() => {
    const form = Array.from(document.querySelectorAll('dialog[open]')).at(-1) ?? document
    form.querySelector<HTMLElement>('[aria-invalid="true"]')?.focus()
  })
}
