import { tr } from '@/core/texts/texts'
import { adminSettingsQuery } from '@/data/admin/settings/admin-settings-queries'
import { adminSettingsRepository } from '@/data/admin/settings/admin-settings-repository'
import { readSetting, type Setting, type ValueKind, valueToSend } from '@/data/admin/settings/setting'
import { isUnchanged } from '@/data/edits'
import { queryClient } from '@/data/query/query-client'
import { FormDialog } from '@/shell/saving/form-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { showSnack } from '@/ui/feedback/snack'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppTextField } from '@/ui/fields/app-text-field'
import { required } from '@/ui/fields/checks'
import { AppSwitchRow } from '@/ui/fields/toggles'
import { useFields } from '@/ui/fields/use-fields'
import { AppFacts } from '@/ui/layout/app-facts'
import { Code } from '@/ui/text/code'

const wrongKind: Partial<Record<ValueKind, string>> = {
  number: 'قيمة هذا الإعداد رقم. أدخل رقماً.',
  object: 'قيمة هذا الإعداد كائن JSON. راجع الأقواس وعلامات التنصيص.',
  list: 'قيمة هذا الإعداد قائمة JSON. راجع الأقواس وعلامات التنصيص.',
}

const truthChoices = [
  { value: 'true', label: 'نعم' },
  { value: 'false', label: 'لا' },
]

interface SettingDialogProps extends Asked<Setting> {
  /** Without it, a new one is added; where its key is stored already, the dialog answers with that setting instead. */
  setting?: Setting
}

export function SettingDialog({ setting, answer }: SettingDialogProps) {
  const { key = '', valueText = '', description = '', isPublic = false, kind = 'text' } = setting ?? {}
  const form = useFields(
    { key, valueText, description, isPublic },
    {
      key: required(tr('validation.required')),
      valueText: typed => valueToSend(typed, setting) === null && wrongKind[kind],
    },
  )

  async function send(typed: typeof form.values, { key: _, ...changes }: Partial<typeof typed>) {
    if (!setting) {
      const key = typed.key.trim()
      const existing = await adminSettingsRepository.newestSetting(key)
      if (!existing) await adminSettingsRepository.editSetting(readSetting({ key }), changes)
      return existing
    }
    if (isUnchanged(changes)) return
    const saved = await adminSettingsRepository.editSetting(setting, changes)
    // At once: opened again from the old row, the form would not send a value that is changed back.
    queryClient.setQueryData(adminSettingsQuery().queryKey, all =>
      all?.map(one => (one.key === setting.key ? { ...one, ...saved } : one)),
    )
  }

  function finish(existing?: Setting) {
    if (existing) showSnack('هذا المفتاح موجود بالفعل، وهذه قيمته المحفوظة.')
    else showSnack(tr('common.success'), { tone: 'success' })
    answer(existing)
  }

  const valueLabel = tr('admin.settings.value')
  return (
    <FormDialog
      title={setting ? 'تعديل الإعداد' : tr('admin.settings.add')}
      form={form}
      send={send}
      submitLabel={tr('common.save')}
      lookIn="قائمة الإعدادات"
      onDone={finish}
      answer={answer}
    >
      {setting ? (
        <AppFacts facts={[['المفتاح', <Code key="key">{key}</Code>]]} />
      ) : (
        <AppTextField label="مفتاح الإعداد" hint="notifications.push.enabled" {...form.field('key')} />
      )}
      {kind === 'boolean' ? (
        <AppDropdown label={valueLabel} choices={truthChoices} {...form.choice('valueText')} />
      ) : (
        <AppTextField
          label={valueLabel}
          keyboard={kind === 'number' ? 'decimal' : 'text'}
          lines={kind === 'number' ? 1 : Math.min(10, valueText.split('\n').length + 1)}
          className={
            kind === 'object' || kind === 'list'
              ? '[&_textarea]:text-left [&_textarea]:font-mono [&_textarea]:[direction:ltr]'
              : undefined
          }
          {...form.field('valueText')}
        />
      )}
      <AppTextField label={tr('admin.settings.description')} lines={2} {...form.field('description')} />
      <AppSwitchRow
        label={tr('admin.settings.public')}
        help={setting ? 'يظهر هذا الإعداد للأجزاء العامة من التطبيق عند الحاجة.' : 'مناسب للإعدادات العامة فقط.'}
        {...form.toggle('isPublic')}
      />
    </FormDialog>
  )
}
