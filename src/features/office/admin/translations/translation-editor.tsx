import { TranslationCatalog } from '@/core/texts/texts'
import { translationCatalogQuery } from '@/data/admin/translations/admin-translations-queries'
import { adminTranslationsRepository } from '@/data/admin/translations/admin-translations-repository'
import type { TranslationEntry } from '@/data/admin/translations/translation-entries'
import { queryClient } from '@/data/query/query-client'
import { localeController } from '@/data/translations/locale-controller'
import { FormDialog } from '@/shell/saving/form-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppTextField } from '@/ui/fields/app-text-field'
import { allOf, required } from '@/ui/fields/checks'
import { useFields } from '@/ui/fields/use-fields'

export const statusChoices = [
  { value: 'PUBLISHED', label: 'منشور' },
  { value: 'DRAFT', label: 'مسودة' },
]

const newEntry: TranslationEntry = { key: '', namespace: 'app', arabic: '', english: '', status: 'PUBLISHED' }

async function save(edited: TranslationEntry, changes: Partial<TranslationEntry>) {
  const entry = await adminTranslationsRepository.editEntry(edited, changes)
  // A draft is missing from the server's catalogue, and a refresh keeps the texts that it is not told about.
  if (entry.status === 'DRAFT') TranslationCatalog.merge('ar', { [entry.key.trim()]: '' })
  // The list too: opened again from an old row, the form would not send a text that is changed back.
  const list = queryClient.refetchQueries({ queryKey: translationCatalogQuery().queryKey })
  await Promise.all([localeController.refreshCatalog(), list])
}

const withKey = (key: string) => ({ ...newEntry, key: key.trim() })

interface TranslationEditorProps extends Asked<true> {
  /** Without it, a new one is added. */
  entry?: TranslationEntry
  /** A new key never replaces the texts of one of these. */
  stored?: readonly TranslationEntry[]
}

export function TranslationEditor({ entry, stored = [], answer }: TranslationEditorProps) {
  const isNew = (key: string) =>
    stored.some(one => one.key === key.trim()) && 'هذا المفتاح موجود بالفعل. عدّله من القائمة.'
  const form = useFields(entry ?? newEntry, {
    key: allOf<string, TranslationEntry>(required('اكتب مفتاح الترجمة أولاً'), isNew),
  })
  return (
    <FormDialog
      wide
      title={entry ? 'تعديل مفتاح الترجمة' : 'إضافة مفتاح ترجمة'}
      message="أضف النص العربي والإنجليزي ليظهر في النظام مباشرة."
      form={form}
      send={({ key }, changes) => save(entry ?? withKey(key), changes)}
      lookIn="مفاتيح الترجمة"
      submitLabel="حفظ الترجمة"
      answer={answer}
    >
      <AppTextField
        label="مفتاح الترجمة"
        hint="مثال: admin.orders.title"
        readOnly={Boolean(entry)}
        className="col-span-full"
        {...form.field('key')}
      />
      <AppTextField label="المساحة / Namespace" {...form.field('namespace')} />
      <AppDropdown label="الحالة" choices={statusChoices} heldLabel={entry?.status} {...form.choice('status')} />
      <AppTextField label="النص العربي" lines={3} {...form.field('arabic')} />
      <AppTextField label="النص الإنجليزي" lines={3} {...form.field('english')} />
    </FormDialog>
  )
}
