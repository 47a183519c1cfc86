import { useQuestions } from './ask'

/** Draws the open questions, the newest on top. Stands once, beside the pages. */
export function DialogHost() {
  const open = useQuestions(state => state.open)
  return open.map(({ id, Question, props, answer }) => <Question key={id} {...props} answer={answer} />)
}
