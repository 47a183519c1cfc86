import { nothingLeft } from '@/core/http/body'
import { go } from '@/core/routes/go'
import { profileRepository } from '@/data/profile/profile-repository'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { SaveForm, useSave } from '@/shell/saving/use-save'
import { AppButton } from '@/ui/buttons/app-button'
import { AppTextField } from '@/ui/fields/app-text-field'
import { useFields } from '@/ui/fields/use-fields'

const checkName = (name: string) => {
  const { length } = name.trim()
  return length === 0 ? 'الاسم مطلوب' : length < 3 && 'الاسم قصير جدًا'
}

export function ProfileBasicsPage() {
  const form = useFields({ name: '' }, { name: checkName })
  const save = useSave(
    form,
    ({ name, ...rest }) => profileRepository.saveProfileName({ ...nothingLeft(rest), displayName: name.trim() }),
    {
      lookIn: 'ملفك الشخصي',
      onDone: () => go('/location-selection', { replace: true }),
    },
  )

  return (
    <AppScaffold title="البيانات الأساسية">
      <form
        noValidate
        className="mx-auto grid max-w-lg gap-5"
        onSubmit={event => {
          event.preventDefault()
          save.submit()
        }}
      >
        <SaveForm of={save}>
          <AppTextField label="الاسم الكامل" hint="أدخل اسمك" {...form.field('name')} />
        </SaveForm>
        <AppButton type="submit" label="حفظ ومتابعة" busy={save.busy} className="sm:justify-self-end" />
      </form>
    </AppScaffold>
  )
}
