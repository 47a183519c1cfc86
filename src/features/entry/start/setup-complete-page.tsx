import { usePageTitle } from '@/shell/frame/page-frame'
import { AppButton } from '@/ui/buttons/app-button'
import { AppLink } from '@/ui/buttons/app-link'
import { Logo } from '@/ui/layout/logo'
import CarRepairIcon from '~icons/material-symbols/car-repair-outline-rounded'
import LoginIcon from '~icons/material-symbols/login-rounded'
import PersonIcon from '~icons/material-symbols/person-outline-rounded'

export function SetupCompletePage() {
  usePageTitle('مرحبًا')
  return (
    <main className="grid min-h-(--screen) place-items-center bg-[linear-gradient(to_left,#194a24,#237531,#358a3f)] p-5 text-white sm:p-10">
      <div className="grid w-full max-w-[73rem] items-center gap-10 min-[900px]:grid-cols-2">
        <div className="mx-auto flex w-full max-w-[35rem] flex-col gap-5">
          <span className="grid size-20 place-items-center rounded-[1.25rem] bg-white">
            <Logo className="size-13" />
          </span>
          <h1 className="text-4xl leading-snug font-bold">
            كل ما تحتاجه لسيارتك
            <br />
            في مكان واحد
          </h1>
          <p className="text-lg text-white/85">
            سجّل دخولك للوصول الكامل إلى المزايا أو تابع كزائر لتصفح السوق والخدمات.
          </p>
          <AppButton
            wide
            icon={LoginIcon}
            label="تسجيل الدخول"
            href="/provider-onboarding/type"
            className="!bg-white !text-[#1f6329]"
          />
          <AppButton
            wide
            outlined
            icon={PersonIcon}
            label="الدخول كزائر"
            href="/marketplace"
            className="!border-white/60 !bg-transparent !text-white"
          />
          <p className="text-center">
            ليس لديك حساب؟{' '}
            <AppLink
              href="/provider-onboarding/type"
              className="inline-flex min-h-12 items-center px-2 font-bold underline"
            >
              إنشاء حساب
            </AppLink>
          </p>
        </div>
        <div className="mx-auto grid aspect-square w-full max-w-[32.5rem] place-items-center rounded-[2rem] bg-white/10">
          <CarRepairIcon aria-hidden className="size-2/5 text-white/85" />
        </div>
      </div>
    </main>
  )
}
