import { Fragment } from 'react'
import { isolate } from './isolate'

/** What is known, in one line with dots between; blank parts are left out. `<Joined parts={[city, phone, date]} />` */
export const Joined = ({ parts }: { parts: readonly (string | false | null | undefined)[] }) =>
  parts
    .filter(part => part !== false && part?.trim())
    .map((part, index) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: the parts have no state
      <Fragment key={index}>
        {index > 0 && ' • '}
        <span className="inline-block max-w-full">{isolate(part)}</span>
      </Fragment>
    ))
