import { type ReactNode, useEffect, useRef, useState } from 'react'
import { apiClient, randomKey } from '@/core/http/api-client'
import { ApiException } from '@/core/http/api-exception'
import { goBack } from '@/core/routes/go'
import { NothingFound, type SentPosts } from '@/core/saving/press'
import { isDropped, MovedOn } from '@/core/saving/until-answered'
import { writeMayHaveReachedServer } from '@/core/saving/write-or-confirm'
import { type ActionOptions, useAction } from '@/shell/saving/use-action'
import { cover, uncover } from '@/ui/dialogs/ask'
import { AppNotice } from '@/ui/feedback/app-notice'
import { showSnack } from '@/ui/feedback/snack'
import { type Fields, type FormDraft, same } from '@/ui/fields/use-fields'
import { WasItSavedSheet } from './unanswered-sheet'

interface SaveOptions<Values extends object, Result>
  extends Omit<ActionOptions<[Values], Result>, 'quiet' | 'isForm' | 'pressOf'> {
  /** What the fields' own checks cannot say, for the foot of the screen; `filled` tells whether those passed. */
  refusal?: (filled: boolean) => string | null | undefined | false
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
  { refusal, ...options }: SaveOptions<Values, Result> = {},
) {
  const { draft } = form
  const { lookIn } = options
  const ownTried = useRef(new Set<PropertyKey>())
  const { tried = ownTried.current } = form
  /** What was sent without a clear end. Only the same values, pressed again, go on with it. */
  const unclear = useRef(useState(() => draft?.sent?.())[0])
  /** The press that the form waits for; none once its person has left. */
  const awaited = useRef('')
  const latest = useRef(form)
  latest.current = form

  const action = useAction(
    async (values: Values, { id, onlyLooks }: PressOfForm) => {
      const isSameSession = apiClient.watchSession()
      const isAwaited = () => awaited.current === id && isSameSession()
      const added = Object.keys(form.changes).filter(name => !tried.has(name))
      for (const name of added) tried.add(name)
      const changes: Partial<Values> = {}
      for (const name of Object.keys(values) as (keyof Values)[]) if (tried.has(name)) changes[name] = values[name]
      try {
        const result = await send(values, changes)
        if (isAwaited()) {
          unclear.current = undefined
          tried.clear()
          latest.current.markSaved()
        } else if (isSameSession() && draft?.sent?.()?.id === id) {
          // What was typed since is another record.
          draft.keep?.({})
          draft.noteSent?.()
        }
        return result
      } catch (thrown) {
        // Reading that failed before the look, or a step after it, says nothing of the record itself.
        const isUnknown = onlyLooks && thrown instanceof ApiException && !isDropped(thrown)
        const error = isUnknown ? new NothingFound(false) : thrown
        if (isAwaited() && !failed(error)) for (const name of added) tried.delete(name)
        throw error
      }
    },
    {
      ...options,
      isForm: true,
      onLeave() {
        awaited.current = ''
        unclear.current = undefined
        ;(options.onLeave ?? (() => goBack('/splash')))()
      },
      pressOf(values, { id, onlyLooks }) {
        awaited.current = id
        const isSameSession = apiClient.watchSession()
        const goesOn = unclear.current?.posts
        if (unclear.current) apiClient.endPress(unclear.current.id)
        const onSent = (posts: SentPosts) => {
          const isAwaited = awaited.current === id
          if (!isSameSession() || !(isAwaited || draft?.sent?.()?.id === id)) return
          // Files get their identifiers while they are sent.
          const sent = { id, values: onlyLooks ? values : latest.current.values, posts }
          if (isAwaited) unclear.current = sent
          draft?.noteSent?.(sent)
        }
        // Before anything has left, too: whoever opens the form again ends this press.
        onSent(goesOn ?? {})
        return { name: id, goesOn, onlyLooks, onSent }
      },
    },
  )

  /** True when the server may have what was sent. */
  function failed(error: unknown) {
    if (error instanceof NothingFound && !error.isCertain) {
      askWhetherSaved()
      return true
    }
    const { posts = {} } = unclear.current ?? {}
    const hasMade = Object.values(posts).some(post => post.answer && !post.isGroundwork)
    // Somebody else went on, so this press has ended: the next one is new, and would else be told the same for ever.
    if (error instanceof MovedOn && !hasMade) {
      forget()
      return true
    }
    const wasSent = error instanceof MovedOn || (error instanceof ApiException && (error.followsLoss || hasMade))
    if (!writeMayHaveReachedServer(error) && !wasSent) {
      forget()
      return false
    }
    if (unclear.current) unclear.current = { ...unclear.current, values: latest.current.values }
    return true
  }
  function forget() {
    unclear.current = undefined
    draft?.noteSent?.()
  }
  /** What is typed since is another intent. */
  function forgetOther() {
    if (unclear.current && !action.busy && !same(form.values, unclear.current.values)) forget()
  }
  const press = (values: Values, onlyLooks = false) => action.run(values, { id: randomKey(), onlyLooks })

  const sheet = useRef({}).current
  function askWhetherSaved() {
    const answer = (go: () => void) => () => {
      uncover(sheet)
      go()
    }
    // They go on with what was sent, also where the form begins with something else by now.
    const keep = () => latest.current.restore?.((unclear.current?.values ?? {}) as Partial<Values>)
    cover(
      sheet,
      <WasItSavedSheet lookIn={lookIn} onKeep={answer(keep)} onDrop={answer(() => latest.current.reset())} />,
    )
  }

  // biome-ignore lint/correctness/useExhaustiveDependencies: looked for once, when the form opens
  useEffect(() => {
    const earlier = unclear.current
    if (earlier && Object.keys(earlier.posts).length) void press(earlier.values as Values, true)
    else if (earlier) {
      apiClient.endPress(earlier.id)
      forget()
    }
    return () => {
      awaited.current = ''
      uncover(sheet)
    }
  }, [])

  // A new form may begin with other values than the last time, while it still looks what became of that one.
  const opened = useRef(form.values).current
  // biome-ignore lint/correctness/useExhaustiveDependencies: only for what is typed
  useEffect(() => {
    if (form.values !== opened) forgetOther()
  }, [form.values])

  return {
    ...action,
    run: (values: Values) => press(values),
    form: form as Form & SavedForm<Values>,
    submit() {
      const filled = form.check()
      const reason = refusal?.(filled)
      if (reason) showSnack(reason, { tone: 'danger' })
      else if (filled) {
        forgetOther()
        void press(form.values)
      }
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
