import type { DataTag, QueryKey } from '@tanstack/react-query'
import { queryClient } from './query-client'

/**
 * Shows an accepted edit of a row at once, in this list and where it is filtered further. Whoever opens the row again
 * before the list has loaded would else find the old values, and could not put them back.
 *
 *     showEdit(adminUsersQuery(), user.id, changes)
 */
export function showEdit<Row extends { id: unknown }>(
  { queryKey }: { queryKey: DataTag<QueryKey, Row[], Error> },
  id: NoInfer<Row>['id'],
  changes: Partial<NoInfer<Row>>,
) {
  // Some rows are of a class, with getters.
  const edited = (row: Row): Row => Object.assign(Object.create(Object.getPrototypeOf(row)), row, changes)
  queryClient.setQueriesData<Row[]>({ queryKey }, rows => rows?.map(row => (row.id === id ? edited(row) : row)))
}
