import type { ReactNode } from 'react'
import { hasArabic, splitByDirection } from './direction'

/**
 * Keeps codes, dates, phones and amounts the right way round, alone or inside an Arabic sentence: without it
 * 90915-YZZE1 shows as YZZE1-90915. The kit does this to every text it is given; a page needs it only for text in
 * elements of its own: `<p>{isolate(order.note)}</p>`. What is not text comes back as it is.
 */
export function isolate(text: ReactNode): ReactNode {
  if (typeof text === 'number') return text < 0 ? <bdi dir="ltr">{text}</bdi> : text
  if (typeof text !== 'string' || !text) return text
  if (!hasArabic(text)) return <bdi dir="ltr">{text}</bdi>
  const pieces = splitByDirection(text)
  if (pieces.length === 1) return text
  return (
    <bdi dir="rtl">
      {pieces.map((piece, index) =>
        index % 2 ? (
          // biome-ignore lint/suspicious/noArrayIndexKey: the pieces have no state
          <bdi key={index} dir="ltr" className={unbroken(piece)}>
            {piece}
          </bdi>
        ) : (
          piece
        ),
      )}
    </bdi>
  )
}

/** A code or phone that is broken over two lines reads in the wrong order; a long one still has to fit a narrow screen. */
const unbroken = ({ length }: string) =>
  length <= 12 ? 'whitespace-nowrap' : length <= 24 ? 'inline-block max-w-full' : undefined
