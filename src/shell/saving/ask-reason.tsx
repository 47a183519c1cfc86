import type { ReactNode } from 'react'
import { type Asked, ask } from '@/ui/dialogs/ask'
import { AppTextField, type AppTextFieldProps } from '@/ui/fields/app-text-field'
import { useFields } from '@/ui/fields/use-fields'
import { FormDialog } from './form-dialog'

interface ReasonProps extends Pick<AppTextFieldProps, 'label' | 'hint' | 'help' | 'keyboard' | 'lines' | 'maxLength'> {
  title: string
  message?: ReactNode
  /** Below the message: whom it takes something from. */
  dependents?: ReactNode
  /** Stands in the field from the start. */
  text?: string
  /** The field may not stay empty; a text is what is said when it does. */
  required?: boolean | string
  /** What else is wrong with the trimmed text, or nothing: `minLength(8)`. */
  check?: (text: string, all: unknown) => string | null | undefined | false
  /** The write, with the trimmed text. */
  send: (text: string) => Promise<unknown>
  done?: string | ((result: unknown) => string)
  /** Stands before the reason of a failure, or words the whole sentence. */
  failed?: string | ((reason: string) => string)
  /** Where it can be looked up when its answer was lost, if that is not the page beneath: "المخزون". */
  lookIn?: string
  submitLabel?: string
  cancelLabel?: string
  danger?: boolean
}

function ReasonQuestion(props: ReasonProps & Asked<true>) {
  const {
    text = '',
    required,
    check,
    send,
    label = 'السبب',
    hint,
    help,
    keyboard,
    lines,
    maxLength,
    dependents,
    ...dialog
  } = props
  const missing = required === true ? 'هذا الحقل مطلوب' : required
  const form = useFields({ text }, { text: (typed, all) => (!typed.trim() && missing) || check?.(typed.trim(), all) })
  return (
    <FormDialog kind="dialog" submitLabel="تأكيد" {...dialog} form={form} send={values => send(values.text.trim())}>
      {dependents}
      <AppTextField
        {...{ label, hint, help, keyboard, maxLength }}
        {...form.field('text')}
        lines={lines ?? (keyboard ? 1 : 3)}
        autoFocus
      />
    </FormDialog>
  )
}

/**
 * A decision with a reason, a note or one number. It stays open until the server accepts; true when it did.
 *
 *   await askReason({ title: 'رفض الطلب', required: true, danger: true, send: note => repository.reject(id, note), done: 'تم الرفض' })
 */
export const askReason = async (question: ReasonProps) =>
  (await ask<ReasonProps, true>(ReasonQuestion, question)) === true
