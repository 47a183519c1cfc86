import { type ComponentType, useLayoutEffect, useState } from 'react'
import { type StoreApi, useStore } from 'zustand'
import { createStore } from 'zustand/vanilla'

interface FollowingProps {
  // biome-ignore lint/suspicious/noExplicitAny: `useFollowing` types what it gives
  Part: ComponentType<any>
  props: object
  data: StoreApi<object>
}

const Following = ({ Part, props, data }: FollowingProps) => <Part {...props} {...useStore(data)} />

/**
 * For a dialog or a filter sheet that shows what its page has loaded: a component that has `data` from the page, also
 * what comes while it is open.
 *
 *   const Sheet = useFollowing(FiltersSheet, { stores: page.data })
 *   … ask(Sheet, { filters })
 */
export function useFollowing<Props extends object, Data extends Partial<Props>>(
  Part: ComponentType<Props>,
  data: Data,
) {
  const [store] = useState(() => createStore<object>(() => data))
  // biome-ignore lint/correctness/useExhaustiveDependencies: the values count, not the object around them
  useLayoutEffect(() => store.setState(data, true), Object.values(data))
  const [part] = useState(() => (props: Omit<Props, keyof Data>) => (
    <Following Part={Part} props={props} data={store} />
  ))
  return part
}
