import { UserFacingError } from '@/core/http/api-exception'
import { categoryLabel } from '@/data/support/support-labels'
import {
  helpArticlesQuery,
  helpCategoriesQuery,
  supportFaqsQuery,
  whatsappLinksQuery,
} from '@/data/support/support-queries'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { type PageData, usePageData } from '@/shell/page/use-page-data'
import { AppCard } from '@/ui/cards/app-card'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { EnterpriseResponsiveGrid } from '@/ui/dashboard/metrics'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppCardSkeletonList } from '@/ui/feedback/skeletons'
import { AppErrorState } from '@/ui/feedback/states'
import { SectionTitle } from '@/ui/layout/section-title'
import { isolate } from '@/ui/text/isolate'

export function HelpCenterPage() {
  const categories = usePageData(helpCategoriesQuery())
  const articles = usePageData(helpArticlesQuery())
  const faqs = usePageData(supportFaqsQuery())
  const links = usePageData(whatsappLinksQuery())
  const all = [categories, articles, faqs, links]
  const [first] = all
  if (first?.error && all.every(one => one.error && !one.data)) {
    return (
      <AppScaffold title="مركز المساعدة">
        <AppErrorState
          title="تعذر تحميل مركز المساعدة"
          message={UserFacingError.message(first.error)}
          onRetry={() => all.map(one => one.reload())}
          retrying={all.some(one => one.reloading)}
        />
      </AppScaffold>
    )
  }
  return (
    <AppScaffold title="مركز المساعدة">
      <div className="grid grid-cols-1 gap-4">
        <AppCommerceHero title="مركز المساعدة والدعم" subtitle="مقالات وأسئلة شائعة وروابط للتواصل عبر واتساب." />
        {/* First, since every "contact support" leads here. */}
        <HelpSection
          title="روابط واتساب"
          of={links}
          empty="لا توجد روابط واتساب مفعلة."
          card={one => [one.titleAr, `${categoryLabel(one.department)} — `, one.phoneE164]}
        />
        <HelpSection
          title="الأقسام"
          of={categories}
          empty="لا توجد أقسام مساعدة."
          card={one => [one.titleAr, one.descriptionAr || one.code]}
        />
        <HelpSection
          title="مقالات مساعدة"
          of={articles}
          empty="لا توجد مقالات منشورة."
          card={one => [one.titleAr, one.summaryAr || one.bodyAr]}
        />
        <HelpSection
          title="الأسئلة الشائعة"
          of={faqs}
          empty="لا توجد أسئلة شائعة."
          card={one => [one.questionAr, one.answerAr]}
        />
      </div>
    </AppScaffold>
  )
}

const PhoneLink = ({ phone }: { phone: string }) => (
  <a href={`tel:${phone.replace(/[^\d+]/g, '')}`} className="link inline-flex min-h-11 items-center">
    <bdi dir="ltr">{phone}</bdi>
  </a>
)

interface HelpSectionProps<Item> {
  title: string
  of: PageData<Item[]>
  empty: string
  card: (item: Item) => [title: string, text: string, phone?: string]
}

function HelpSection<Item>({ title, of, empty, card }: HelpSectionProps<Item>) {
  return (
    <section className="grid grid-cols-1 gap-2">
      <SectionTitle title={title} />
      <PageState of={of} loading={<AppCardSkeletonList count={1} />} empty={<AppNotice>{empty}</AppNotice>}>
        {items => (
          <EnterpriseResponsiveGrid tile={300}>
            {items.map(card).map(([heading, text, phone]) => (
              <AppCard key={heading + text} padding="p-3">
                <h3 className="font-bold">{isolate(heading)}</h3>
                {text && (
                  <p className="whitespace-pre-line text-sm text-muted">
                    {isolate(text)}
                    {phone && <PhoneLink phone={phone} />}
                  </p>
                )}
              </AppCard>
            ))}
          </EnterpriseResponsiveGrid>
        )}
      </PageState>
    </section>
  )
}
