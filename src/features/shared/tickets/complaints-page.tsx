import { complaintsQuery } from '@/data/support/support-queries'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { anyEvent } from '@/shell/page/reloading'
import { usePageData } from '@/shell/page/use-page-data'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { ask } from '@/ui/dialogs/ask'
import { ComplaintList } from './support-lists'
import { SupportRequestDialog } from './support-request-dialog'

const forDesk = { title: 'شكاوى العملاء', subtitle: 'تابع شكاوى العملاء وأهميتها وحالاتها.' }
const forCustomer = {
  title: 'مركز الشكاوى',
  subtitle: 'أرسل شكواك وتابع معالجتها هنا.',
  actionLabel: 'إنشاء شكوى',
  onAction: () => ask(SupportRequestDialog, { kind: 'complaint' }),
}

export function ComplaintsPage({ manageMode = false }) {
  const complaints = usePageData(complaintsQuery(manageMode), { on: anyEvent })
  return (
    <AppScaffold title={manageMode ? 'إدارة الشكاوى' : 'الشكاوى'} onRefresh={complaints.reload}>
      <AppCommerceHero {...(manageMode ? forDesk : forCustomer)} className="mb-3" />
      <PageState of={complaints}>{rows => <ComplaintList rows={rows} empty="لا توجد شكاوى." />}</PageState>
    </AppScaffold>
  )
}
