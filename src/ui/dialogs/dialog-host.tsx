import { useQuestions } from './ask'

/** Draws the open questions, the newest on top, and what covers them. Stands once, beside the pages. */
export function DialogHost() {
  const { open, covers } = useQuestions()
  return (
    <>
      {open.map(({ id, Question, props, answer }) => (
        <Question key={id} {...props} answer={answer} />
      ))}
      {covers.at(-1)?.view}
    </>
  )
}
