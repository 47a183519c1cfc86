import { labelIn } from '@/core/texts/labels'
import { showEdit } from '@/data/query/show-edit'
import { type Campaign, campaignAudiences, campaignChannels, campaignStatuses } from '@/data/rewards/campaign'
import { campaignsQuery } from '@/data/rewards/rewards-queries'
import { walletLoyaltyRepository } from '@/data/rewards/wallet-loyalty-repository'
import { NothingFound } from '@/shell/lists/filter-bar'
import { useAction } from '@/shell/saving/use-action'
import { ask } from '@/ui/dialogs/ask'
import { confirm } from '@/ui/dialogs/confirm'
import { AppList } from '@/ui/lists/app-list'
import type { Columns } from '@/ui/lists/columns'
import { isolate } from '@/ui/text/isolate'
import { DetailsSheet, dateText, StatusPill } from './offer-details'
import { StoppedCoupon } from './promised-coupon'

const columns: Columns<Campaign> = [
  { title: 'الحملة', cell: one => one.title || 'حملة', note: one => one.messageTitle || 'رسالة الحملة' },
  { title: 'الحالة', cell: ({ status }) => <StatusPill status={status} labels={campaignStatuses} />, onCard: 'corner' },
  {
    title: 'الجمهور',
    cell: one => labelIn(campaignAudiences, one.audienceType),
    note: one => labelIn(campaignChannels, one.channel),
  },
  { title: 'الكوبون', cell: one => one.couponCode || 'بدون كوبون' },
  { title: 'مستلمين', cell: one => one.recipients, sortBy: one => one.recipients },
  { title: 'نص الرسالة', cell: one => <span className="line-clamp-2 max-w-xs">{isolate(one.messageBody)}</span> },
]

const showDetails = (campaign: Campaign) =>
  ask(DetailsSheet, {
    title: campaign.title || 'حملة',
    subtitle: campaign.messageTitle,
    facts: [
      ['الحالة', labelIn(campaignStatuses, campaign.status)],
      ['الجمهور', labelIn(campaignAudiences, campaign.audienceType)],
      ['القناة', labelIn(campaignChannels, campaign.channel)],
      ['الكوبون', campaign.couponCode || 'بدون كوبون'],
      ['عدد المستلمين', campaign.recipients],
      ['تبدأ', dateText(campaign.startsAt)],
      ['تنتهي', dateText(campaign.endsAt)],
      ['أرسلت في', dateText(campaign.sentAt)],
      ['نص الرسالة', campaign.messageBody],
    ],
  })

export function CampaignList({ campaigns }: { campaigns: readonly Campaign[] }) {
  const dispatch = useAction((id: number) => walletLoyaltyRepository.dispatchCampaign(id), {
    done: 'تم إرسال الحملة للعملاء المستهدفين',
    failed: 'تعذر إرسال الحملة: ',
    lookIn: 'قائمة الحملات',
    // At once: until the list has loaded anew, a second press would message everybody again.
    onDone: (_, id) => showEdit(campaignsQuery(), id, { status: 'SENT' }),
  })

  async function send(id: number, { title, audienceType, couponCode }: Campaign) {
    const message = `تصل الرسالة فورًا إلى: ${labelIn(campaignAudiences, audienceType)}، ولا يمكن سحبها.`
    const dependents = couponCode && <StoppedCoupon code={couponCode} />
    if (await confirm({ title: `إرسال «${title}»`, message, dependents, confirmLabel: 'إرسال' })) await dispatch.run(id)
  }

  function sendAction(campaign: Campaign) {
    const { id, status } = campaign
    if (status === 'SENT' || status === 'CANCELLED') return { label: 'مرسلة' }
    return id !== null && { label: 'إرسال الحملة', busy: dispatch.busyWith(id), onPress: () => send(id, campaign) }
  }

  return (
    <AppList
      label="الحملات"
      rows={campaigns}
      keyOf={campaign => campaign.id ?? campaign.title}
      columns={columns}
      actions={campaign => [sendAction(campaign), { label: 'تفاصيل', onPress: () => showDetails(campaign) }]}
      empty={<NothingFound title="لا توجد حملات مطابقة" message="غيّر الفلاتر أو أضف حملة جديدة." />}
    />
  )
}
