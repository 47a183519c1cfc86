import SearchIcon from '~icons/material-symbols/search-rounded'
import type { Choice } from './app-dropdown'
import { AppTextField } from './app-text-field'

/** Narrows the choices of a form. Enter ends the search, where in any other field it sends the form. */
export function FormSearchField(props: { label: string; value: string; onChange: (text: string) => void }) {
  return (
    <search onKeyDown={event => event.key === 'Enter' && event.preventDefault()}>
      <AppTextField icon={SearchIcon} {...props} />
    </search>
  )
}

const mostChoices = 200

/** For the dropdown under it: thousands of choices cannot be read, and would be drawn again at every letter. */
export const firstChoices = (all: readonly Choice<string>[]) => ({
  choices: all.slice(0, mostChoices),
  help: all.length > mostChoices ? `تظهر أول ${mostChoices} نتيجة. ابحث للوصول إلى غيرها.` : undefined,
})
