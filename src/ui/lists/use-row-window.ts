import { flushSync } from 'preact/compat'
import { type ReactElement, useEffect, useLayoutEffect, useMemo, useReducer, useRef, useState } from 'react'
import { currentEntry } from '@/core/routes/go'
import {
  keptWithin,
  leavesGap,
  lengthOf,
  nextWindow,
  type RowKey,
  type RowWindow,
  type Standing,
  windowAround,
} from './row-window'

/** Kept by row, so that a page opened again is as long as it was and scrolls back to the old place. */
const knownHeights = new WeakMap<object, number>()

interface Landmark {
  /** Two lists of a page may hold rows with the same keys. */
  list?: string
  key: RowKey
  top: number
  scrollY: number
  screenHeight: number
  /** When the screen was turned, or its window became wider. */
  turnedAt?: number
}

/** A row that the person had before them and where it stood, by the page's entry in the history. */
const landmarks = new Map<string, Landmark>()

/** Out of sight the window grows by so many pixels a frame, which leaves a cheap phone free for the next press. */
const step = 200
/** After a search or a filter it waits so many milliseconds before it does, since another letter is likely to follow. */
const rest = 250

interface RowWindowOptions<Row> {
  /** The list's accessible name. */
  label?: string
  rows: readonly Row[]
  keyOf: (row: Row) => RowKey
  /** Draws a row as one element, with its key. */
  draw: (row: Row, index: number) => ReactElement
  /** About how tall a line is, in pixels. */
  guess: number
  /** A list of no more rows than this is drawn whole. */
  short: number
}

/** What a list remembers from one render to the next. */
interface Memory {
  drawn: RowWindow
  rows: readonly object[]
  /** Of the drawn rows. */
  keys: RowKey[]
  wasShort: boolean
  perLine: number
  /** How many of the drawn rows begin above the screen's lower edge. */
  aboveFold: number
  /** Whether the list begins above the screen's upper edge. */
  isScrolledInto?: boolean
  resting?: ReturnType<typeof setTimeout>
}

/**
 * Draws the rows of a long list that are in sight at once, and those near the screen in the frames after. `box` belongs
 * on the parent of `elements`; `before` and `after` are the styles of its two neighbours, which stand for the other rows.
 */
export function useRowWindow<Row extends object, Box extends HTMLElement>(options: RowWindowOptions<Row>) {
  const { label, rows, keyOf, draw, guess, short } = options
  const box = useRef<Box>(null)
  const [, redraw] = useReducer((count: number) => count + 1, 0)
  const list = useRef<Memory>({
    // About a screenful. Fewer would have the page laid out once more to learn that there is room.
    drawn: { from: 0, to: Math.ceil(innerHeight / guess) },
    rows,
    keys: [],
    wasShort: true,
    perLine: 1,
    aboveFold: 0,
  }).current
  const isShort = rows.length <= short
  const isPrinting = usePrinting()

  const hasOtherRows = rows !== list.rows && list.keys.length > 0
  const keysOf = ({ from, to }: RowWindow) => rows.slice(from, to).map(row => keyOf(row))

  // Rows that come or go above must not take the focus away, nor slide another record under the pointer.
  const isInUse = list.isScrolledInto || box.current?.contains(document.activeElement)
  const followed =
    hasOtherRows && isInUse && windowAround(list.keys, keysOf({ from: 0, to: rows.length }), list.perLine)
  let drawn = isShort && !list.resting ? { from: 0, to: rows.length } : clamped(followed || list.drawn, rows.length)

  const landmark = useLandmark(redraw, label)
  const wantedAt = isShort ? -1 : landmark.afterTurning(rows, keyOf)
  // Whole lines, whether these hold one card, two or three.
  if (wantedAt >= 0) drawn = clamped({ from: wantedAt - (wantedAt % 6) - 6, to: wantedAt + 6 }, rows.length)

  // A search or a filter brings other rows, where a poll brings one or two. Then only those in sight are drawn at first.
  const newcomers = keysOf(drawn).filter(key => !list.keys.includes(key))
  if (hasOtherRows && !followed && newcomers.length > 2 && !(isShort && list.wasShort)) {
    drawn = clamped({ from: list.drawn.from, to: list.drawn.from + list.aboveFold }, rows.length)
    clearTimeout(list.resting)
    list.resting = setTimeout(() => {
      list.resting = undefined
      redraw()
    }, rest)
  }
  Object.assign(list, { drawn, rows, keys: keysOf(drawn), wasShort: isShort })

  // The same element again is not rendered again: when the window moves, only the rows that it gains cost anything.
  // biome-ignore lint/correctness/useExhaustiveDependencies: other rows or another `draw` make other elements
  const made = useMemo(() => new Map<number, ReactElement>(), [rows, draw])
  const shown = isPrinting ? { from: 0, to: rows.length } : drawn
  const elements = rows
    .slice(shown.from, shown.to)
    .map((row, at) => made.get(shown.from + at) ?? draw(row, shown.from + at))
  made.clear()
  for (const [at, element] of elements.entries()) made.set(shown.from + at, element)

  const heightsNow = () => rows.map(row => knownHeights.get(row) ?? guess / list.perLine)

  function measure(): Standing | undefined {
    const lines = box.current && linesOf(box.current)
    if (!lines) return
    const { top, bottom, perLine, shares } = lines
    list.perLine = perLine
    for (const [at, row] of rows.slice(drawn.from, drawn.to).entries()) knownHeights.set(row, shares[at] ?? 0)
    return { drawn, top, bottom, heights: heightsNow(), perLine, screenHeight: innerHeight }
  }

  function move(standing: Standing | undefined, by: number) {
    if (!standing) return
    const next = nextWindow(standing, by)
    if (next.from === drawn.from && next.to === drawn.to) return
    list.drawn = next
    redraw()
  }

  useLayoutEffect(() => {
    landmark.place(list.keys, () => topsOf(box.current))
    if (!box.current || isPrinting || drawn.to - drawn.from === rows.length) return
    const standing = measure()
    if (standing && leavesGap(standing)) move(standing, 0)
    const grow = () => move(measure(), list.resting ? 0 : step)
    // A new observer tells how things stand after the next frame, which is what makes the window grow step by step.
    const observer = new IntersectionObserver(entries => entries.some(entry => entry.isIntersecting) && grow(), {
      rootMargin: `${list.resting ? 0 : keptWithin - step}px 0px`,
    })
    if (drawn.from > 0) observer.observe(box.current.previousElementSibling as Element)
    if (drawn.to < rows.length) observer.observe(box.current.nextElementSibling as Element)
    // The observer tells a frame late, and inside a dialog only once the empty place is in sight.
    addEventListener('scroll', grow, { capture: true, passive: true })
    // Keys can come faster than frames: the next row has to be there before the focus moves on, or it leaves the list.
    const drawAhead = ({ key }: KeyboardEvent) => key === 'Tab' && move(measure(), step)
    addEventListener('keydown', drawAhead)
    return () => {
      observer.disconnect()
      removeEventListener('scroll', grow, { capture: true })
      removeEventListener('keydown', drawAhead)
    }
  })

  // Noted beforehand, and after the page was painted: at any other moment the question would have it laid out once more.
  useEffect(() => {
    if (isPrinting) return
    const note = () => {
      const tops = topsOf(box.current)
      list.aboveFold = tops.filter(top => top < innerHeight).length
      list.isScrolledInto = tops.some(top => top < 0)
      landmark.putBack(list.keys, tops)
    }
    note()
    addEventListener('scroll', note, { capture: true, passive: true })
    return () => removeEventListener('scroll', note, { capture: true })
  })

  const heights = heightsNow()
  return {
    box,
    elements,
    before: emptyBox(lengthOf(heights, 0, shown.from)),
    after: emptyBox(lengthOf(heights, shown.to, rows.length)),
  }
}

/** On paper nobody scrolls, so there a list has all its rows. The browser prints what is drawn when the event has ended. */
function usePrinting() {
  const [isPrinting, setPrinting] = useState(false)
  useEffect(() => {
    const draw = ({ type }: Event) => flushSync(() => setPrinting(type === 'beforeprint'))
    addEventListener('beforeprint', draw)
    addEventListener('afterprint', draw)
    return () => {
      removeEventListener('beforeprint', draw)
      removeEventListener('afterprint', draw)
    }
  }, [])
  return isPrinting
}

/** So long the page holds on to the row, unless the person moves it. */
const holdFor = 4000

/**
 * On the way back a page scrolls to its old place in pixels. Other rows are drawn first then, which may be of another
 * height, so the row that stood there is put back to where it was. When the screen is turned, cards may become a table
 * many screens shorter: then the row is drawn first, and the page scrolls to it.
 */
function useLandmark(redraw: (action: undefined) => void, list?: string) {
  const landmarkAt = (entry: string) => {
    const landmark = landmarks.get(entry)
    return landmark?.list === list ? landmark : undefined
  }
  const state = useRef<{ entry: string; width: number; wanted?: Landmark; hasTurned: boolean }>(null)
  if (!state.current) {
    const entry = currentEntry().name
    const wanted = landmarkAt(entry)
    const hasTurned = performance.now() - (wanted?.turnedAt ?? Number.NEGATIVE_INFINITY) < holdFor
    state.current = { entry, width: innerWidth, wanted, hasTurned }
  }
  const own = state.current
  // biome-ignore lint/correctness/useExhaustiveDependencies: `redraw` and the list's name stay the same
  useEffect(() => {
    let stop = new AbortController()
    function hold() {
      stop.abort()
      stop = new AbortController()
      const { signal } = stop
      const settle = () => {
        own.wanted = undefined
        stop.abort()
        // Notes what is in sight now.
        redraw(undefined)
      }
      const timer = setTimeout(settle, holdFor)
      signal.addEventListener('abort', () => clearTimeout(timer))
      for (const event of ['wheel', 'touchstart', 'pointerdown', 'keydown']) {
        addEventListener(event, settle, { signal, passive: true })
      }
    }
    const turn = () => {
      // A keyboard that opens changes only the height.
      if (innerWidth === own.width) return
      own.width = innerWidth
      const wanted = landmarkAt(own.entry)
      if (!wanted) return
      // For the list that may take this one's place.
      wanted.turnedAt = performance.now()
      Object.assign(own, { wanted, hasTurned: true })
      hold()
      redraw(undefined)
    }
    if (own.wanted) hold()
    addEventListener('resize', turn)
    return () => {
      stop.abort()
      removeEventListener('resize', turn)
    }
  }, [own])

  return {
    /** Where the row is that has to be drawn first; -1 when all is as it was. */
    afterTurning: <Row>(rows: readonly Row[], keyOf: (row: Row) => RowKey) =>
      own.hasTurned ? rows.findIndex(row => keyOf(row) === own.wanted?.key) : -1,

    place(keys: readonly RowKey[], topsNow: () => readonly number[]) {
      if (!own.hasTurned) return
      own.hasTurned = false
      const { wanted } = own
      const top = topsNow()[wanted ? keys.indexOf(wanted.key) : -1]
      if (!wanted || top === undefined) return
      const wantedTop = (wanted.top / wanted.screenHeight) * innerHeight
      scrollBy(0, top - wantedTop)
      own.wanted = { ...wanted, top: wantedTop, scrollY }
    },

    putBack(keys: readonly RowKey[], tops: readonly number[]) {
      const { entry, width, wanted } = own
      // Turned, though the event that tells so is still to come: what is in sight by now is not what the person read.
      if (innerWidth !== width) return
      const at = wanted ? keys.indexOf(wanted.key) : tops.findIndex(top => top >= innerHeight / 3)
      const [key, top] = [keys[at], tops[at]]
      if (key === undefined || top === undefined) return
      if (!wanted) {
        // Who is at the top of the page stays there.
        if (at > 0 && scrollY > 0) landmarks.set(entry, { list, key, top, scrollY, screenHeight: innerHeight })
        else if (scrollY === 0) landmarks.delete(entry)
      } else if (Math.abs(scrollY - wanted.scrollY) < innerHeight && Math.abs(top - wanted.top) > 1) {
        scrollBy(0, top - wanted.top)
      }
    },
  }
}

function clamped({ from, to }: RowWindow, count: number): RowWindow {
  const first = Math.max(0, Math.min(from, count - 1))
  return { from: first, to: Math.min(count, Math.max(to, first + 1)) }
}

const topsOf = (box: HTMLElement | null) => [...(box?.children ?? [])].map(row => row.getBoundingClientRect().top)

/** Where the drawn rows stand, and what each adds to their length. Nothing while they are not displayed. */
function linesOf(box: HTMLElement) {
  const { top, bottom } = box.getBoundingClientRect()
  if (top === bottom) return
  const { gridTemplateColumns, rowGap } = getComputedStyle(box)
  const perLine = gridTemplateColumns.split(' ').length
  const end = bottom + (Number.parseFloat(rowGap) || 0)
  const tops = topsOf(box)
  const shares = tops.map((own, at) => ((tops[at + perLine - (at % perLine)] ?? end) - own) / perLine)
  return { top, bottom, perLine, shares }
}

/**
 * The browser keeps what is on screen in place when something above it grows. It must hold on to a row for that. The
 * rows are measured right after the box was resized, so it takes its new height at once, without a transition.
 */
const emptyBox = (height: number) => ({ height: `${height}px`, overflowAnchor: 'none', transition: 'none' }) as const
