import { type ReactNode, useEffect, useRef, useState } from 'react'
import { personalDraft } from '@/data/auth/personal-draft'
import { sessionStore } from '@/data/auth/session-store'
import { SaveForm, useSave } from '@/shell/saving/use-save'
import { AppButton } from '@/ui/buttons/app-button'
import { cx } from '@/ui/cx'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import { interceptBack } from '@/ui/dialogs/ask'
import { confirm } from '@/ui/dialogs/confirm'
import { AppNotice } from '@/ui/feedback/app-notice'
import { showSnack } from '@/ui/feedback/snack'
import type { Fields } from '@/ui/fields/use-fields'
import { isolate } from '@/ui/text/isolate'
import ErrorIcon from '~icons/material-symbols/error-outline-rounded'

type Ending<Result> =
  | { answer: (accepted?: true) => void; onDone?: undefined }
  /** To answer with more than `true`: `onDone={branch => answer(branch.id)}`. */
  | { answer: () => void; onDone: (result: Result) => void }

interface FormDialogProps<Values extends object, Result> {
  title: string
  /** A sentence above the fields. */
  message?: ReactNode
  /** Above the buttons, in sight whichever field is changed: whom the change takes something from. */
  dependents?: ReactNode
  /** The record, where neither title nor message names it: typed text that is kept must not come back in another's dialog. */
  about?: string
  form: Fields<Values>
  /** The write; an edit sends only the `changes`. It runs when all checks pass, and an `Error` with an Arabic sentence that it throws is shown as it is. */
  send: (values: Values, changes: Partial<Values>) => Promise<Result>
  /** Of an edit that was accepted: what follows it and did not arrive. That stays typed. */
  rest?: (result: Result, changes: Partial<Values>) => Partial<Values> | undefined
  /** Said when the server has accepted. */
  done?: string | ((result: Result) => string)
  /** Stands before the reason of a failure ("تعذر حفظ الفرع: "), or words the whole sentence. */
  failed?: string | ((reason: string, error: unknown) => string)
  /** Where it can be looked up when its answer was lost: "قائمة الفروع". */
  lookIn?: string
  submitLabel?: string
  /** In place of `submitLabel` while it is being sent. */
  busyLabel?: string
  cancelLabel?: string
  danger?: boolean
  /** Sending waits, for an upload for one. */
  disabled?: boolean
  kind?: 'dialog' | 'sheet' | 'page'
  /** Two columns of fields where there is room; a field with the class "col-span-full" takes both. */
  wide?: boolean
  children: ReactNode
}

/**
 * A form that stays open until the server accepts it. A failure shows above its buttons, with all that was typed still
 * there, and a changed form asks before it is left.
 *
 *   function EditBranch({ branch, answer }: { branch: Branch } & Asked<true>) {
 *     const form = useFields({ name: branch.name }, { name: required() })
 *     return (
 *       <FormDialog title="تعديل الفرع" form={form} send={values => repository.save(branch.id, values)} done="تم الحفظ" answer={answer}>
 *         <AppTextField label="الاسم" {...form.field('name')} />
 *       </FormDialog>
 *     )
 *   }
 *   await ask(EditBranch, { branch })
 */
export function FormDialog<Values extends object, Result>(props: FormDialogProps<Values, Result> & Ending<Result>) {
  const { form, done, failed, submitLabel = 'حفظ', cancelLabel = 'إلغاء', kind = 'sheet', disabled, wide } = props
  const [failure, setFailure] = useState('')
  const isOpen = useRef(true)
  const asking = useRef(false)

  const save = useSave(form, props.send, {
    done,
    rest: props.rest,
    lookIn: props.lookIn,
    onDone: result => (props.onDone ? props.onDone(result) : props.answer(true)),
    onLeave: () => props.answer(),
    onFail(reason, error) {
      // Once it is closed, the reason may stand beside another press.
      const prefix = failed ?? (isOpen.current ? '' : `«${props.title}»: `)
      const text = typeof prefix === 'function' ? prefix(reason, error) : prefix + reason
      if (isOpen.current) setFailure(text)
      else showSnack(text, { tone: 'danger' })
    },
  })

  useText(props, save.busy)

  function submit() {
    if (disabled) return
    setFailure('')
    save.submit()
  }

  const hasWork = form.changed || save.busy
  async function leave() {
    if (asking.current) return
    asking.current = true
    const sure = !hasWork || (await confirm(save.busy ? leaveWhileSending : dropChanges))
    asking.current = false
    if (!sure) return
    if (!save.busy) form.reset()
    props.answer()
  }

  const onBack = useRef<(() => void) | null>(null)
  onBack.current = hasWork ? leave : null
  useEffect(() => {
    interceptBack(onBack)
    return () => {
      isOpen.current = false
    }
  }, [])

  return (
    <AppDialog
      kind={kind}
      wide={wide}
      title={props.title}
      text={props.message && <div className="mb-4 whitespace-pre-line text-muted">{isolate(props.message)}</div>}
      onDismiss={leave}
      onSubmit={submit}
      actions={
        <>
          {failure && (
            <div role="alert" className="basis-full!">
              <AppNotice tone="danger" icon={ErrorIcon} className="whitespace-pre-line">
                {failure}
              </AppNotice>
            </div>
          )}
          {/* While a keyboard is open its first line must do, and leaves room for the field. */}
          <div className="grid max-h-40 basis-full! gap-2 overflow-y-auto empty:hidden [@media(max-height:30rem)]:max-h-11">
            {props.dependents}
          </div>
          <AppButton
            type="submit"
            label={(save.busy && props.busyLabel) || submitLabel}
            tone={props.danger ? 'danger' : 'primary'}
            busy={save.busy}
            disabled={disabled}
          />
          <AppButton label={cancelLabel} outlined onPress={leave} />
        </>
      }
    >
      <div className={cx('grid min-w-0 grid-cols-1 gap-4', wide && 'sm:grid-cols-2')}>
        <SaveForm of={save}>{props.children}</SaveForm>
      </div>
    </AppDialog>
  )
}

interface Typed {
  text: object
  /** The session in which it was on its way. */
  sentIn?: string
}

/** Files cannot. */
const canBeKept = (value: unknown): boolean =>
  !(value instanceof Object) ||
  ((Array.isArray(value) || value.constructor === Object) && Object.values(value).every(canBeKept))

/** Passwords and one-time codes, as the browser knows them too. */
const secretFields = () => {
  const fields = 'dialog :is([autocomplete$=password], [autocomplete=one-time-code])'
  return Array.from(document.querySelectorAll<HTMLInputElement>(fields), ({ name }) => name)
}

/** By the dialogs' names. */
const kept = personalDraft<Record<string, Typed>>('brintova.dialogs')
function keep(name: string, typed?: Typed) {
  const { [name]: _, ...others } = kept.read()
  kept.keep(typed ? { ...others, [name]: typed } : others)
}

/**
 * Where the form keeps no draft of its own, its text outlives a session that the server ends, an app that the phone ends,
 * and a tapped notification that leads to another page, but not the dialog. That is known again by its page, its words and
 * what the record held.
 */
function useText<Values extends object>(
  { title, message, about, form }: Pick<FormDialogProps<Values, unknown>, 'title' | 'message' | 'about' | 'form'>,
  isSending: boolean,
) {
  const { draft, changes, values, restore } = form
  const [name] = useState(() =>
    JSON.stringify([location.pathname, title, typeof message === 'string' && message, about, values]),
  )
  // biome-ignore lint/correctness/useExhaustiveDependencies: once, when the dialog opens
  useEffect(() => {
    if (draft) return
    const page = location.pathname
    const typed = kept.read()[name]
    // It may have arrived, and must not come back as unsent. A session that the server has ended since took nothing.
    if (typed && typed.sentIn !== sessionStore.mark.name) restore(typed.text)
    return () => {
      if (location.pathname === page || kept.read()[name]?.sentIn) keep(name)
    }
  }, [])
  // biome-ignore lint/correctness/useExhaustiveDependencies: the changes follow from the values
  useEffect(() => {
    if (draft) return
    const secrets = secretFields()
    const texts = Object.entries(changes).filter(([field, one]) => canBeKept(one) && !secrets.includes(field))
    const sentIn = isSending ? sessionStore.mark.name : undefined
    keep(name, texts.length ? { text: Object.fromEntries(texts), sentIn } : undefined)
  }, [values, isSending])
}

const dropChanges = {
  title: 'تجاهل التغييرات؟',
  message: 'لم يُحفظ ما أدخلته بعد.',
  confirmLabel: 'تجاهل',
  cancelLabel: 'متابعة التعديل',
  danger: true,
}

const leaveWhileSending = {
  title: 'الإرسال لم ينتهِ بعد',
  message: 'الإغلاق لا يوقف الإرسال، وإن لم ينجح فستحتاج إلى إدخال البيانات من جديد.',
  confirmLabel: 'إغلاق',
  cancelLabel: 'انتظار',
  danger: true,
}
