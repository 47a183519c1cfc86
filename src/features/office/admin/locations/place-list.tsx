import { counted } from '@/core/format/counted'
import { showSavedPlace } from '@/data/admin/locations/admin-locations-queries'
import { adminLocationsRepository } from '@/data/admin/locations/admin-locations-repository'
import { countBelow, type PlaceRow, type PlaceTree } from '@/data/admin/locations/place-tree'
import { removePlace, togglePlace } from '@/data/admin/locations/place-writes'
import { NothingFound } from '@/shell/lists/filter-bar'
import { useAction } from '@/shell/saving/use-action'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { ask } from '@/ui/dialogs/ask'
import { confirm } from '@/ui/dialogs/confirm'
import type { RowActions } from '@/ui/lists/app-actions'
import { AppList } from '@/ui/lists/app-list'
import type { Column, Columns } from '@/ui/lists/columns'
import { Code } from '@/ui/text/code'
import { type LocationTab, levelOf, levels, missingBefore, switchedOffWith, tabs } from './levels'
import { LostDelivery } from './lost-delivery'
import { FeeSheet, PlaceSheet } from './place-sheets'

const text = (title: string, cell: (row: PlaceRow) => string): Column<PlaceRow> => ({ title, cell, sortBy: cell })
const named = (title: string, note?: (row: PlaceRow) => string) => ({ ...text(title, row => row.name), note })

const state = text('المحافظة', row => row.stateName || 'غير محددة')
const city = text('المدينة', row => row.cityName)
const fee: Column<PlaceRow> = {
  title: 'الرسوم',
  cell: row => (row.hasFee ? `${row.fee} ${row.currency}` : 'غير محددة'),
  sortBy: row => row.fee,
}
const status: Column<PlaceRow> = {
  title: 'الحالة',
  cell: row => <AppCardStatus label={row.isActive ? 'نشط' : 'معطل'} tone={row.isActive ? 'success' : 'warning'} />,
  sortBy: row => Number(row.isActive),
  onCard: 'corner',
}
const availability: Column<PlaceRow> = {
  title: 'التوصيل',
  cell: ({ hasFee, isDeliveryAvailable: yes }) =>
    hasFee ? (
      <AppCardStatus label={yes ? 'متاح' : 'غير متاح'} tone={yes ? 'success' : 'warning'} />
    ) : (
      <AppCardStatus label="غير محدد" />
    ),
  onCard: 'corner',
}

const columns: Record<LocationTab, Columns<PlaceRow>> = {
  states: [
    named('المحافظة', row => counted(row.childCount, 'مدينة', 'مدن')),
    { title: 'الكود', cell: row => (row.code ? <Code>{row.code}</Code> : 'غير محدد') },
    status,
  ],
  cities: [named('المدينة', row => counted(row.childCount, 'مديرية', 'مديريات')), state, fee, status],
  districts: [named('المديرية', row => counted(row.childCount, 'فرع/حي', 'فروع/أحياء')), city, status],
  areas: [named('الفرع/الحي', () => 'فرع/حي داخل نطاق التوصيل'), text('المديرية', row => row.districtName), status],
  fees: [named('المدينة', row => row.stateName), fee, availability],
  zones: [named('النطاق'), city, text('المديرية', row => row.districtName || 'كل المدينة'), fee, status],
}

export function PlaceList({ tab, rows, tree }: { tab: LocationTab; rows: readonly PlaceRow[]; tree: PlaceTree }) {
  const level = levelOf(tab)
  const lookIn = `قائمة ${tabs[level].label}`
  const toggle = useAction(
    async (_id: number, place: PlaceRow) =>
      showSavedPlace(level, await togglePlace(adminLocationsRepository, level, place)),
    { lookIn },
  )
  const remove = useAction((id: number) => removePlace(adminLocationsRepository, level, id), {
    done: 'تم تنفيذ العملية بنجاح',
    lookIn,
  })

  const lostWith = (place: PlaceRow) => <LostDelivery of={[tree, level, place, { isActive: false }]} />

  async function askToRemove(place: PlaceRow) {
    const { remove: removal, warning: message } = levels[level]
    const question = { title: `${removal}: ${place.name}`, message, dependents: lostWith(place) }
    if (await confirm({ ...question, confirmLabel: 'متابعة', danger: true })) await remove.run(place.id)
  }

  // Enabling a place again does not bring back what was disabled below it.
  async function askToToggle(place: PlaceRow) {
    const { name, isActive } = place
    const changing = countBelow(tree, level, place, isActive)
    const question = isActive
      ? {
          title: `تعطيل ${name}`,
          message: levels[level].warning + (changing && `\n\n${switchedOffWith(changing)}`),
          dependents: lostWith(place),
          confirmLabel: 'متابعة',
          danger: true,
        }
      : {
          title: `تفعيل ${name}`,
          message: `يبقى معطلاً بعد التفعيل: ${changing}. فعّل كل واحدة منها على حدة.`,
          confirmLabel: 'تفعيل',
        }
    if ((!isActive && !changing) || (await confirm(question))) await toggle.run(place.id, place)
  }

  function withClosed({ note, ...column }: Column<PlaceRow>): Column<PlaceRow> {
    const closedIn = (place: PlaceRow) => place.isActive && countBelow(tree, level, place, false)
    return {
      ...column,
      note(place) {
        const closed = closedIn(place)
        return closed ? (
          <>
            {note?.(place)}
            <div className="text-warning">ما زال معطلاً: {closed}</div>
          </>
        ) : (
          note?.(place)
        )
      },
    }
  }

  async function edit(place: PlaceRow) {
    const city = await ask(PlaceSheet, { level, tree, place })
    if (city) await ask(FeeSheet, { city, tree })
  }

  function actions(place: PlaceRow): RowActions {
    const editFee = () => ask(FeeSheet, { city: place, tree })
    if (tab === 'fees') return [{ label: 'تعديل', onPress: editFee }]
    return [
      { label: 'تعديل', onPress: () => edit(place) },
      tab === 'cities' && { label: 'الرسوم', onPress: editFee },
      {
        label: place.isActive ? 'تعطيل' : 'تفعيل',
        danger: place.isActive,
        onPress: () => askToToggle(place),
        busy: toggle.busyWith(place.id),
      },
      { label: 'حذف', danger: true, onPress: () => askToRemove(place), busy: remove.busyWith(place.id) },
    ]
  }

  return (
    <AppList
      label={tabs[tab].label}
      rows={rows}
      keyOf={place => place.id || place.name}
      columns={columns[tab].map((column, index) => (column && !index && tab !== 'fees' ? withClosed(column) : column))}
      actions={actions}
      empty={
        <NothingFound
          title={tabs[tab].empty}
          message={tree[level].length ? undefined : `ابدأ بزر «${tabs[missingBefore(tab, tree) ?? tab].add}».`}
        />
      }
    />
  )
}
