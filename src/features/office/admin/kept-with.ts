import type { FormDraft } from '@/ui/fields/use-fields'

/**
 * The draft of a new record, kept with the store or place that the form began with: nobody may have touched that field,
 * and the next time it begins with another.
 */
export const keptWith = <Values extends object>(
  owner: NoInfer<Partial<Values>>,
  draft: FormDraft<Values>,
): FormDraft<Values> => ({
  ...draft,
  keep: changes => draft.keep(Object.keys(changes).length ? { ...owner, ...changes } : changes),
})
