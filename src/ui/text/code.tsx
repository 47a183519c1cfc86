/** A key, a path or a table's name that is shown as it is on purpose. */
export const Code = ({ children }: { children: string }) => (
  <code dir="ltr" className="text-[0.9em] [overflow-wrap:anywhere] [unicode-bidi:isolate]">
    {children}
  </code>
)
