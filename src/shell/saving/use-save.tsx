import { type ReactNode, useEffect, useRef, useState } from 'react'
import { randomKey } from '@/core/http/api-client'
import { goBack } from '@/core/routes/go'
import { SaveNotFound } from '@/core/saving/press'
import { MovedOn } from '@/core/saving/until-answered'
import { fitting } from '@/core/storage/kept-shape'
import { type ActionOptions, useAction } from '@/shell/saving/use-action'
import { cover, uncover } from '@/ui/dialogs/ask'
import { AppNotice } from '@/ui/feedback/app-notice'
import { showSnack } from '@/ui/feedback/snack'
import { type Fields, type FormDraft, same } from '@/ui/fields/use-fields'
import { FormPress } from './form-press'
import { WasItSavedSheet } from './unanswered-sheet'

interface SaveOptions<Values extends object, Result>
  extends Omit<ActionOptions<[Values], Result>, 'isForm' | 'pressOf'> {
  /** What the fields' own checks cannot say, for the foot of the screen; `filled` tells whether those passed. */
  refusal?: (filled: boolean) => string | null | undefined | false
  /** Of an edit that was accepted: what follows it and did not arrive, such as a branch's hours. That stays typed. */
  rest?: (result: Result, changes: Partial<Values>) => Partial<Values> | undefined
}

/** One of `useFields`, or a form with rules of its own that can say the same. */
export interface SavedForm<Values extends object>
  extends Pick<Fields<Values>, 'values' | 'changes' | 'check' | 'isRestored' | 'reset' | 'markSaved'> {
  draft?: Partial<FormDraft<Values>>
  restore?: Fields<Values>['restore']
  tried?: Set<PropertyKey>
}

/**
 * The saving of a form. It sends when all checks pass, and the form is held until it is known what the server has; its
 * draft goes with success. An edit sends only the `changes`, and so leaves alone what others change in the same record.
 * A new record whose answer was lost is looked for when its form opens again, before anything is sent.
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
  { refusal, rest, ...options }: SaveOptions<Values, Result> = {},
) {
  const { lookIn } = options
  const ownTried = useRef(new Set<PropertyKey>())
  const { tried = ownTried.current } = form
  const latest = useRef(form)
  latest.current = form
  const [own] = useState(() => new FormPress(() => latest.current.draft))

  const action = useAction(
    async (values: Values, { id, onlyLooks }: PressOfForm) => {
      const added = Object.keys(form.changes).filter(name => !tried.has(name))
      for (const name of added) tried.add(name)
      const changes: Partial<Values> = {}
      for (const name of Object.keys(values) as (keyof Values)[]) if (tried.has(name)) changes[name] = values[name]
      try {
        const result = await send(values, changes)
        if (own.isAwaited(id) || own.isKept(id)) {
          own.forget()
          latest.current.markSaved(rest?.(result, changes))
        }
        return result
      } catch (thrown) {
        // Something else has failed, before the look or after it, unless the server has just refused what was on its way.
        const isKnown = thrown instanceof SaveNotFound || thrown instanceof MovedOn
        const error = onlyLooks && !isKnown ? new SaveNotFound(!own.mayStand) : thrown
        if (!own.isAwaited(id)) throw error
        if (error instanceof SaveNotFound && !error.isCertain) askWhetherSaved(error.stands)
        else if (!own.failed(error, latest.current.values)) for (const name of added) tried.delete(name)
        throw error
      }
    },
    {
      ...options,
      isForm: true,
      onLeave() {
        own.leaveSheet()
        ;(options.onLeave ?? (() => goBack('/splash')))()
      },
      pressOf: (values, { id, onlyLooks }) =>
        own.begin(id, () => (onlyLooks ? values : latest.current.values), onlyLooks),
    },
  )
  const press = (values: Values, onlyLooks = false) => action.run(values, { id: randomKey(), onlyLooks })

  const sheet = useRef({}).current
  function askWhetherSaved(stands?: string) {
    const answer = (go: () => void) => () => {
      uncover(sheet)
      go()
    }
    // What was sent, also where the form would begin with something else today.
    const keep = () => latest.current.restore?.((own.unclear?.values ?? {}) as Partial<Values>)
    cover(
      sheet,
      <WasItSavedSheet {...{ lookIn, stands }} onKeep={answer(keep)} onDrop={answer(() => latest.current.reset())} />,
    )
  }

  // biome-ignore lint/correctness/useExhaustiveDependencies: looked for once, when the form opens
  useEffect(() => {
    const { unclear } = own
    if (unclear && Object.keys(unclear.posts).length)
      void press({ ...form.values, ...fitting(form.values, unclear.values) }, true)
    // An edit can be pressed again. Until then it counts as not saved, so nobody says "done" meanwhile.
    else own.endLast()
    return () => {
      own.leave()
      uncover(sheet)
    }
  }, [])

  // A form for a new record may begin with other values than last time. That is not typing.
  const opened = useRef(form.values).current
  // What is typed since is another intent.
  // biome-ignore lint/correctness/useExhaustiveDependencies: only for what is typed
  useEffect(() => {
    const isOther = form.values !== opened && !same(form.values, own.unclear?.values)
    if (own.unclear && isOther && !action.busy) own.forget()
  }, [form.values])

  return {
    ...action,
    run: (values: Values) => press(values),
    form: form as Form & SavedForm<Values>,
    submit() {
      const filled = form.check()
      const reason = refusal?.(filled)
      if (reason) showSnack(reason, { tone: 'danger' })
      else if (filled) void press(form.values)
    },
  }
}

interface PressOfForm {
  id: string
  onlyLooks?: boolean
}

interface SaveFormProps {
  of: { form: Pick<Fields<object>, 'isRestored' | 'reset'>; busy: boolean }
  children: ReactNode
}

/** The fields of a form that `useSave` saves: held while they are sent. What was restored says so and can be dropped. */
export function SaveForm({ of: { form, busy }, children }: SaveFormProps) {
  return (
    <>
      {form.isRestored && !busy && (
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
