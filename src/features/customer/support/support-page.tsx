import type { FaqModel } from '@/data/support/support-models'
import { supportFaqsQuery } from '@/data/support/support-queries'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { type PageData, usePageData } from '@/shell/page/use-page-data'
import { AppLink } from '@/ui/buttons/app-link'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppNotice } from '@/ui/feedback/app-notice'
import { Spinner } from '@/ui/feedback/spinner'
import { AppExpander } from '@/ui/layout/app-expander'
import { SectionTitle } from '@/ui/layout/section-title'
import ReturnIcon from '~icons/material-symbols/assignment-return-outline-rounded'
import TicketIcon from '~icons/material-symbols/confirmation-number-outline-rounded'
import HelpIcon from '~icons/material-symbols/help-outline-rounded'
import OrdersIcon from '~icons/material-symbols/receipt-long-outline-rounded'
import ComplaintIcon from '~icons/material-symbols/report-outline-rounded'
import SupportIcon from '~icons/material-symbols/support-agent-rounded'
import ProblemIcon from '~icons/material-symbols/warning-outline-rounded'

export function SupportPage() {
  const faqs = usePageData({ ...supportFaqsQuery(), select: all => all.filter(faq => faq.answerAr) })
  return (
    <AppScaffold title="الدعم" onRefresh={faqs.reload} refreshLabel="تحديث">
      <div className="grid grid-cols-1 gap-4">
        <AppCommerceHero
          icon={SupportIcon}
          title="اختر مسار المساعدة المناسب."
          subtitle="المحادثة والطلبات مرتبطة بحسابك حتى تبقى المتابعة محفوظة."
        />
        <SupportActions />
        <section className="grid grid-cols-1 gap-3">
          <SectionTitle title="أسئلة مهمة" />
          <Questions faqs={faqs} />
        </section>
      </div>
    </AppScaffold>
  )
}

const ways = [
  { icon: TicketIcon, title: 'تذاكر الدعم', text: 'فتح تذكرة ومتابعتها', route: '/customer/support-tickets' },
  { icon: ComplaintIcon, title: 'الشكاوى', text: 'رفع شكوى ومتابعتها', route: '/customer/complaints' },
  { icon: ReturnIcon, title: 'ما بعد البيع', text: 'إرجاع واسترداد ونزاعات', route: '/customer/after-sales' },
  { icon: OrdersIcon, title: 'طلباتي', text: 'الطلبات والدفع والتتبع', route: '/marketplace/my-orders' },
] as const

const SupportActions = () => (
  <div className="@container">
    <nav aria-label="مسارات المساعدة" className="grid grid-cols-2 gap-3 @min-[520px]:grid-cols-4">
      {ways.map(({ icon: Icon, title, text, route }) => (
        <AppLink
          key={route}
          href={route}
          className="flex min-w-0 flex-col items-start gap-1 rounded-card border border-line bg-surface p-4 text-start transition hover:border-primary/40 active:scale-[0.98]"
        >
          <Icon aria-hidden className="size-6 text-primary" />
          <span className="max-w-full truncate font-bold">{title}</span>
          <span className="line-clamp-2 text-xs text-muted">{text}</span>
        </AppLink>
      ))}
    </nav>
  </div>
)

function Questions({ faqs: { data, error, reload, reloading } }: { faqs: PageData<FaqModel[]> }) {
  return (
    <>
      {error && (
        <AppNotice
          live
          tone="warning"
          icon={ProblemIcon}
          actionLabel="إعادة المحاولة"
          onAction={reload}
          busy={reloading}
        >
          تعذر تحميل الأسئلة الشائعة.
        </AppNotice>
      )}
      {!data && !error && (
        <div
          role="status"
          aria-label="جاري التحميل..."
          className="grid h-23 place-items-center rounded-card border border-line bg-surface text-primary"
        >
          <Spinner className="size-7" />
        </div>
      )}
      {data?.length === 0 && <AppNotice>لا توجد أسئلة شائعة منشورة حاليًا. يمكنك فتح تذكرة دعم مباشرة.</AppNotice>}
      {data?.map(({ questionAr: question, answerAr: answer }) => (
        <AppExpander key={question} icon={HelpIcon} title={question}>
          <p className="whitespace-pre-line">{answer}</p>
        </AppExpander>
      ))}
    </>
  )
}
