import SearchIcon from '~icons/material-symbols/search-rounded'
import { AppTextField } from './app-text-field'

/** Narrows the choices of a form. Enter ends the search, where in any other field it sends the form. */
export function FormSearchField(props: { label: string; value: string; onChange: (text: string) => void }) {
  return (
    <search onKeyDown={event => event.key === 'Enter' && event.preventDefault()}>
      <AppTextField icon={SearchIcon} {...props} />
    </search>
  )
}
