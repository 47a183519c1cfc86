import { useState } from 'react'
import type { Fields } from '@/ui/fields/use-fields'

/**
 * For an edit: sends what the person changed. A field that an earlier try has sent goes again when it was put back since,
 * as nobody knows what the server made of that try.
 *
 *     const sendChanges = useSendChanges(form)
 *     const save = useSave(form, () => sendChanges(changes => repository.updateStore(id, changes)))
 */
export function useSendChanges<Values extends object>({ values, changes }: Pick<Fields<Values>, 'values' | 'changes'>) {
  const [tried] = useState(() => new Set<keyof Values>())
  return async <Result>(send: (changes: Partial<Values>) => Promise<Result>) => {
    for (const name of Object.keys(changes) as (keyof Values)[]) tried.add(name)
    const sent: Partial<Values> = {}
    for (const name of tried) sent[name] = values[name]
    const result = await send(sent)
    tried.clear()
    return result
  }
}
