import { type ReactNode, useEffect, useRef } from 'react'
import { apiClient } from '@/core/http/api-client'
import { goBack } from '@/core/routes/go'
import { writeMayHaveReachedServer } from '@/core/saving/write-or-confirm'
import { type ActionOptions, useAction } from '@/shell/saving/use-action'
import { cover, uncover } from '@/ui/dialogs/ask'
import { AppNotice } from '@/ui/feedback/app-notice'
import { showSnack } from '@/ui/feedback/snack'
import type { Fields, FormDraft } from '@/ui/fields/use-fields'
import { WasItSavedSheet } from './unanswered-sheet'

interface SaveOptions<Values extends object, Result> extends Omit<ActionOptions<[Values], Result>, 'quiet' | 'draft'> {
  /** What the fields' own checks cannot say, for the foot of the screen; `filled` tells whether those passed. */
  refusal?: (filled: boolean) => string | null | undefined | false
}

/** One of `useFields`, or a form with rules of its own that can say the same. */
export interface SavedForm<Values extends object>
  extends Pick<Fields<Values>, 'values' | 'changes' | 'check' | 'isRestored' | 'reset' | 'markSaved'> {
  draft?: Partial<FormDraft<Values>>
  tried?: Set<PropertyKey>
}

/**
 * The saving of a form. It sends when all checks pass, and the form is held until it is known what the server has; its
 * draft goes with success. A draft that was sent and never answered asks first when the form opens again. An edit sends
 * only the `changes`, and so leaves alone what others change in the same record.
 *
 *     const form = useFields({ name: '' }, { name: required() }, { draft: personalDraft('brintova.branch.new') })
 *     const save = useSave(form, values => repository.createBranch(values), { done: 'تم الحفظ', lookIn: 'قائمة الفروع' })
 *     …
 *     <SaveForm of={save}>fields</SaveForm>
 *     <AppButton label="حفظ" busy={save.busy} onPress={save.submit} />
 */
export function useSave<Values extends object, Result, Form extends object = SavedForm<Values>>(
  form: Form & SavedForm<Values>,
  send: (values: Values, changes: Partial<Values>) => Promise<Result>,
  { refusal, ...options }: SaveOptions<Values, Result> = {},
) {
  const { draft } = form
  const { lookIn } = options
  const ownTried = useRef(new Set<PropertyKey>())
  const { tried = ownTried.current } = form
  const action = useAction(
    async (values: Values) => {
      // All of them: what the form begins with may be different the next time.
      draft?.keep?.(values)
      for (const name of Object.keys(form.changes)) tried.add(name)
      const changes: Partial<Values> = {}
      for (const name of Object.keys(values) as (keyof Values)[]) if (tried.has(name)) changes[name] = values[name]
      const result = await send(values, changes).catch(error => {
        // What nobody touched must not come back with a draft as if it had been typed.
        if (!writeMayHaveReachedServer(error)) draft?.keep?.(form.changes)
        throw error
      })
      tried.clear()
      // Also when the person has left meanwhile: the draft of what is saved must not come back.
      form.markSaved()
      return result
    },
    { onLeave: () => goBack('/splash'), ...options, draft },
  )

  // The newest drawing's, since lists that sending needs may come after the question.
  const answers = {
    confirm: () => void action.run(form.values),
    drop() {
      if (draft?.name) apiClient.forgetDraft(draft.name)
      form.reset()
    },
  }
  const latest = useRef(answers)
  latest.current = answers
  // biome-ignore lint/correctness/useExhaustiveDependencies: asked once, when the form opens
  useEffect(() => {
    if (!draft?.wasSent?.()) return
    const sheet = {}
    const close = () => uncover(sheet)
    const answer = (name: keyof typeof answers) => () => {
      close()
      latest.current[name]()
    }
    cover(sheet, <WasItSavedSheet lookIn={lookIn} onConfirm={answer('confirm')} onDrop={answer('drop')} />)
    return close
  }, [])

  return {
    ...action,
    form: form as Form & SavedForm<Values>,
    submit() {
      const filled = form.check()
      const reason = refusal?.(filled)
      if (reason) showSnack(reason, { tone: 'danger' })
      else if (filled) void action.run(form.values)
    },
  }
}

interface SaveFormProps {
  of: { form: Pick<Fields<object>, 'isRestored' | 'reset'>; busy: boolean }
  children: ReactNode
}

/** The fields of a form that `useSave` saves: held while they are sent. What was restored says so and can be dropped. */
export function SaveForm({ of: { form, busy }, children }: SaveFormProps) {
  return (
    <>
      {form.isRestored && (
        <AppNotice className="col-span-full" actionLabel="تجاهلها" onAction={form.reset}>
          هذه كتابتك السابقة التي لم تُحفظ بعد.
        </AppNotice>
      )}
      <fieldset disabled={busy} className="contents">
        {children}
      </fieldset>
    </>
  )
}
