import { PageFrame } from '@/shell/frame/page-frame'
import { AppButton } from '@/ui/buttons/app-button'

/** Old links from e-mails end here: nobody signs in by e-mail any more. */
export function EmailLinkAuthPage({ accountType }: { accountType: string }) {
  const query = new URLSearchParams({ accountType })
  return (
    <PageFrame title="التحقق عبر SMS">
      <div className="mx-auto flex w-full max-w-[30rem] flex-col gap-4 p-5 pt-8">
        <h2 className="text-xl font-bold">تم إلغاء التحقق الخارجي القديم من هذه النسخة</h2>
        <p className="text-muted">
          هذه النسخة تعتمد على Backend OTP + CommPeak SMS فقط. استخدم رقم الجوال لإرسال رمز التحقق الحقيقي.
        </p>
        <AppButton wide label="العودة لتسجيل الدخول بالجوال" href={`/login?${query}`} />
        <AppButton outlined wide label="إنشاء حساب جديد بالجوال" href={`/register?${query}`} />
      </div>
    </PageFrame>
  )
}
