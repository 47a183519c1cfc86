import { identityOf, isComplete, type TranslationEntry } from '@/data/admin/translations/translation-entries'
import { copyAndSay } from '@/ui/buttons/app-copy-button'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { ask } from '@/ui/dialogs/ask'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppList } from '@/ui/lists/app-list'
import type { Columns } from '@/ui/lists/columns'
import { Code } from '@/ui/text/code'
import { isolate } from '@/ui/text/isolate'
import { Joined } from '@/ui/text/joined'
import SearchOffIcon from '~icons/material-symbols/search-off-rounded'
import { statusChoices, TranslationEditor } from './translation-editor'

const preview = (text: string) =>
  text ? (
    <span className="line-clamp-3">{isolate(text)}</span>
  ) : (
    <span className="text-warning">لم تتم إضافة النص بعد</span>
  )

const statusLabel = (status: string) => statusChoices.find(choice => choice.value === status)?.label ?? status

const columns: Columns<TranslationEntry> = [
  {
    title: 'مفتاح الترجمة',
    cell: entry => <Code>{entry.key}</Code>,
    note: entry => <Joined parts={[entry.namespace, statusLabel(entry.status)]} />,
    sortBy: entry => entry.key,
  },
  { title: 'AR', cell: entry => preview(entry.arabic) },
  { title: 'EN', cell: entry => preview(entry.english) },
  {
    title: 'حالة الاكتمال',
    cell: entry =>
      isComplete(entry) ? (
        <AppCardStatus label="مكتمل" tone="success" />
      ) : (
        <AppCardStatus label="ناقص" tone="warning" />
      ),
    onCard: 'corner',
  },
]

export function TranslationList({ entries, onAdd }: { entries: readonly TranslationEntry[]; onAdd: () => void }) {
  return (
    <AppList
      label="مفاتيح الترجمة"
      rows={entries}
      keyOf={identityOf}
      columns={columns}
      actions={entry => [
        { label: 'تعديل', onPress: () => ask(TranslationEditor, { entry }) },
        { label: 'نسخ المفتاح', onPress: () => copyAndSay(entry.key, `تم نسخ المفتاح: ${entry.key}`) },
      ]}
      empty={
        <AppEmptyState
          icon={SearchOffIcon}
          title="لا توجد مفاتيح مطابقة للفلاتر الحالية"
          message="جرّب تغيير البحث أو أضف مفتاح ترجمة جديد."
          actionLabel="إضافة مفتاح"
          onAction={onAdd}
        />
      }
    />
  )
}
