import { Fragment } from 'react'
import { isolate } from './isolate'

// The dot that is seen is painted on a space, so it goes with that space where the line breaks.
const separator = (
  <>
    <span className="text-[0px]"> •</span>
    <span className="bg-[radial-gradient(circle,currentColor_0.11em,transparent_0.15em)] [word-spacing:0.6em]"> </span>
  </>
)

/** What is known, in one line with dots between; blank parts are left out. `<Joined parts={[city, phone, date]} />` */
export const Joined = ({ parts }: { parts: readonly (string | false | null | undefined)[] }) =>
  parts
    .filter(part => part !== false && part?.trim())
    .map((part, index) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: the parts have no state
      <Fragment key={index}>
        {index > 0 && separator}
        <span className="inline-block max-w-full">{isolate(part)}</span>
      </Fragment>
    ))
