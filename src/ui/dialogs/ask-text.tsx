import { AppButton } from '@/ui/buttons/app-button'
import { AppTextField, type AppTextFieldProps } from '@/ui/fields/app-text-field'
import { useFields } from '@/ui/fields/use-fields'
import { AppDialog } from './app-dialog'
import { type Asked, ask } from './ask'

interface AskTextProps extends Pick<AppTextFieldProps, 'label' | 'hint' | 'help' | 'keyboard' | 'lines' | 'maxLength'> {
  title: string
  /** Stands in the field from the start: what was typed before a step that failed. */
  text?: string
  /** What is wrong with the trimmed text, or nothing. */
  check?: (text: string) => string | undefined | false
  confirmLabel?: string
}

function TextQuestion(props: AskTextProps & Asked<string>) {
  const { title, text = '', check, confirmLabel = 'تأكيد', answer, ...field } = props
  const form = useFields({ text }, { text: typed => check?.(typed.trim()) })
  return (
    <AppDialog
      title={title}
      onDismiss={() => answer()}
      onSubmit={() => form.check() && answer(form.values.text.trim())}
      actions={
        <>
          <AppButton type="submit" label={confirmLabel} />
          <AppButton label="إلغاء" outlined onPress={() => answer()} />
        </>
      }
    >
      <AppTextField {...field} {...form.field('text')} autoFocus />
    </AppDialog>
  )
}

/** A reason, a note, a number: the trimmed text (it may be empty), or nothing when the person backs out. */
export const askText = (question: AskTextProps) => ask<AskTextProps, string>(TextQuestion, question)
