import { Fragment } from 'react'

const sign = ' • '

/** A line made of parts, each read by itself: after Arabic words a browser writes 2014-2019 back to front. */
export const IsolatedParts = ({ text }: { text: string }) =>
  text.split(sign).map((part, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: the parts have no state
    <Fragment key={index}>
      {index > 0 && sign}
      <bdi>{part}</bdi>
    </Fragment>
  ))
