import { ticketsQuery } from '@/data/support/support-queries'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { anyEvent } from '@/shell/page/reloading'
import { usePageData } from '@/shell/page/use-page-data'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { ask } from '@/ui/dialogs/ask'
import { TicketList } from './support-lists'
import { SupportRequestDialog } from './support-request-dialog'

const forDesk = { title: 'تذاكر العملاء', subtitle: 'راجع تذاكر العملاء ورد عليها.' }
const forCustomer = {
  title: 'الدعم الفني',
  subtitle: 'اكتب سؤالك أو مشكلتك، ويصلك الرد هنا.',
  actionLabel: 'إنشاء تذكرة',
  onAction: () => ask(SupportRequestDialog, { kind: 'ticket' }),
}

export function SupportTicketsPage({ manageMode = false }) {
  const tickets = usePageData(ticketsQuery(manageMode), { on: anyEvent })
  return (
    <AppScaffold title={manageMode ? 'إدارة تذاكر الدعم' : 'تذاكر الدعم'} onRefresh={tickets.reload}>
      <AppCommerceHero {...(manageMode ? forDesk : forCustomer)} className="mb-3" />
      <PageState of={tickets}>
        {rows => <TicketList rows={rows} manageMode={manageMode} empty="لا توجد تذاكر." />}
      </PageState>
    </AppScaffold>
  )
}
