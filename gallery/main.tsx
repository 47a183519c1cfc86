import '@fontsource/tajawal/400.css'
import '@fontsource/tajawal/700.css'
import { createRoot } from 'preact/compat/client'
import { useSyncExternalStore } from 'react'
import { AppButton } from '@/ui/buttons/app-button'
import { DialogHost } from '@/ui/dialogs/dialog-host'
import { SnackHost } from '@/ui/feedback/snack'
import { AppTabs } from '@/ui/layout/app-tabs'
import { Buttons } from './sections/buttons'
import { Cards } from './sections/cards'
import { Charts } from './sections/charts'
import { Chat } from './sections/chat'
import { Commerce } from './sections/commerce'
import { ConsoleForms } from './sections/console-forms'
import { ConsoleLists } from './sections/console-lists'
import { Dialogs } from './sections/dialogs'
import { Feedback } from './sections/feedback'
import { FieldGroups } from './sections/field-groups'
import { Fields } from './sections/fields'
import './gallery.css'
import { Layout } from './sections/layout'
import { LongList } from './sections/long-list'
import { Search } from './sections/search'
import { Tables } from './sections/tables'

const groups = {
  buttons: ['أزرار', Buttons],
  fields: ['حقول', Fields],
  groups: ['مجموعات حقول', FieldGroups],
  cards: ['بطاقات', Cards],
  commerce: ['تجارة', Commerce],
  search: ['بحث', Search],
  feedback: ['حالات', Feedback],
  dialogs: ['أسئلة', Dialogs],
  layout: ['تخطيط', Layout],
  charts: ['رسوم وتصدير', Charts],
  tables: ['جداول', Tables],
  forms: ['نماذج وملفات', ConsoleForms],
  filters: ['قوائم ومصادر', ConsoleLists],
  chat: ['محادثة', Chat],
  list: ['قائمة طويلة', LongList],
} as const
type Group = keyof typeof groups

const names = Object.keys(groups) as Group[]
const subscribe = (changed: () => void) => {
  addEventListener('hashchange', changed)
  return () => removeEventListener('hashchange', changed)
}

/** Every piece of the kit in each of its states, for those who build pages: gallery/#fields opens one group. */
function Gallery() {
  const hash = useSyncExternalStore(subscribe, () => location.hash.slice(1))
  const group = names.find(name => name === hash) ?? 'buttons'
  const [, Pieces] = groups[group]
  const root = document.documentElement
  return (
    <div className="mx-auto max-w-6xl px-4 pb-32">
      <header className="flex items-center justify-between gap-3 py-4">
        <h1 className="text-2xl font-bold">قطع الواجهة</h1>
        <AppButton
          small
          outlined
          label="فاتح / داكن"
          onPress={() => {
            root.dataset.theme = root.dataset.theme === 'dark' ? 'light' : 'dark'
          }}
        />
      </header>
      <AppTabs
        label="المجموعات"
        value={group}
        onChange={name => location.replace(`#${name}`)}
        tabs={names.map(name => ({ value: name, label: groups[name][0] }))}
      />
      <main className="pt-2 [--table-top:0px]">
        <Pieces />
      </main>
      <DialogHost />
      <SnackHost />
    </div>
  )
}

const root = document.getElementById('app')
if (root) createRoot(root).render(<Gallery />)
