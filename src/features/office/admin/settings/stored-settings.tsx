import { tr } from '@/core/texts/texts'
import type { Setting } from '@/data/admin/settings/setting'
import { FilterBar, FilterChips } from '@/shell/lists/filter-bar'
import { useFilters } from '@/shell/lists/use-filters'
import { useSearch } from '@/shell/lists/use-search'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { ask } from '@/ui/dialogs/ask'
import { AppEmptyState } from '@/ui/feedback/states'
import { SectionTitle } from '@/ui/layout/section-title'
import { AppList } from '@/ui/lists/app-list'
import type { Columns } from '@/ui/lists/columns'
import { Code } from '@/ui/text/code'
import { isolate } from '@/ui/text/isolate'
import AddIcon from '~icons/material-symbols/add-rounded'
import { SettingDialog } from './setting-dialog'

const visibilities = [
  { value: 'ALL', label: 'الكل' },
  { value: 'PUBLIC', label: 'عام' },
  { value: 'PRIVATE', label: 'خاص' },
]

const columns: Columns<Setting> = [
  {
    title: 'المفتاح',
    cell: setting => <Code>{setting.key}</Code>,
    note: setting => setting.description,
    sortBy: setting => setting.key,
  },
  {
    title: 'القيمة',
    cell: ({ kind, valueText }) => (
      <span className="line-clamp-2">
        {kind === 'text' ? isolate(valueText) : <Code>{valueText.replace(/\s+/g, ' ')}</Code>}
      </span>
    ),
  },
  {
    title: 'نوع الإعداد',
    cell: setting => (setting.isPublic ? <AppCardStatus label="عام" tone="info" /> : <AppCardStatus label="خاص" />),
    onCard: 'corner',
  },
]

const editSetting = (setting: Setting) => ask(SettingDialog, { setting })

export function StoredSettings({ settings }: { settings: readonly Setting[] }) {
  const filters = useFilters('admin-settings', { q: '', visibility: 'ALL' })
  const { q, visibility } = filters.values
  const found = useSearch(settings, q, setting => [setting.key, setting.description, setting.valueText]).filter(
    setting => visibility === 'ALL' || setting.isPublic === (visibility === 'PUBLIC'),
  )

  async function addSetting() {
    const existing = await ask(SettingDialog, {})
    if (existing) await editSetting(existing)
  }

  return (
    <div className="grid grid-cols-1 gap-2">
      <SectionTitle
        title="الإعدادات القابلة للتعديل"
        subtitle="ابحث عن أي إعداد محفوظ وعدّله."
        trailing={<AppButton small icon={AddIcon} label={tr('admin.settings.add')} onPress={addSetting} />}
      />
      <FilterBar filters={filters} hint="ابحث بالمفتاح أو الوصف أو القيمة" found={found.length}>
        <FilterChips label="نوع الإعداد" choices={visibilities} {...filters.field('visibility')} />
      </FilterBar>
      <AppList
        label="الإعدادات القابلة للتعديل"
        rows={found}
        keyOf={setting => `${setting.key} ${settings.indexOf(setting)}`}
        columns={columns}
        actions={setting => [setting.key !== '' && { label: tr('common.edit'), onPress: () => editSetting(setting) }]}
        empty={<AppEmptyState title={tr('common.empty')} />}
      />
    </div>
  )
}
