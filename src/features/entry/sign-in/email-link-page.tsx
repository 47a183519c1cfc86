import { PageFrame } from '@/shell/frame/page-frame'
import { AppButton } from '@/ui/buttons/app-button'

/** For whoever follows a link that would sign in by e-mail: here people do so by phone. */
export function EmailLinkAuthPage({ accountType }: { accountType: string }) {
  const query = new URLSearchParams({ accountType })
  return (
    <PageFrame title="التحقق عبر SMS">
      <div className="mx-auto flex w-full max-w-[30rem] flex-col gap-4 p-5 pt-8">
        <h2 className="text-xl font-bold">الدخول برقم الجوال</h2>
        <p className="text-muted">يصلك رمز التحقق في رسالة SMS على رقم جوالك.</p>
        <AppButton wide label="العودة لتسجيل الدخول بالجوال" href={`/login?${query}`} />
        <AppButton outlined wide label="إنشاء حساب جديد بالجوال" href={`/register?${query}`} />
      </div>
    </PageFrame>
  )
}
