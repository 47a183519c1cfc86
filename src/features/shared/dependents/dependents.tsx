import type { QueryKey, UseQueryOptions } from '@tanstack/react-query'
import { useEffect, useRef } from 'react'
import type { Address } from '@/core/routes/address'
import { DependentsNotice } from '@/shell/page/dependents-notice'
import { usePageData } from '@/shell/page/use-page-data'
import { useOpens } from '@/shell/rights/use-rights'

interface DependentsProps<Answer, Key extends QueryKey> {
  query: UseQueryOptions<Answer, Error, Answer, Key>
  /** The page that lists them: whoever may not open it may not read them either. */
  page: Address
  /** What is looked for, with its article. */
  what: string
  children: (answer: Answer) => string | undefined
}

/** A `DependentsNotice` for colleagues with different rights, which comes into sight in a long form. */
export function Dependents<Answer, Key extends QueryKey>(props: DependentsProps<Answer, Key>) {
  const { query, page, what, children: textOf } = props
  const mayRead = useOpens()(page)
  const answer = usePageData({ ...query, enabled: mayRead })
  const text = answer.data === undefined ? undefined : textOf(answer.data)
  const place = useRef<HTMLDivElement>(null)
  const isNamed = Boolean(text)
  useEffect(() => {
    if (isNamed) place.current?.scrollIntoView({ block: 'nearest' })
  }, [isNamed])

  // Silence would say that nobody is hit.
  if (!mayRead)
    return <p className="col-span-full text-sm text-muted">{`لا تظهر لك ${what}. اسأل من يديرها قبل المتابعة.`}</p>
  return (
    <div ref={place} className="col-span-full empty:hidden">
      <DependentsNotice of={answer} what={what}>
        {() => text}
      </DependentsNotice>
    </div>
  )
}
