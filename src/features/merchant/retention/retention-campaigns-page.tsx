import { labelIn } from '@/core/texts/labels'
import { personalDraft } from '@/data/auth/personal-draft'
import { type Campaign, campaignAudiences, campaignStatuses } from '@/data/rewards/campaign'
import { campaignsQuery } from '@/data/rewards/rewards-queries'
import { walletLoyaltyRepository } from '@/data/rewards/wallet-loyalty-repository'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { SaveForm, useSave } from '@/shell/saving/use-save'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppTile } from '@/ui/cards/app-tile'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppTextField } from '@/ui/fields/app-text-field'
import { required } from '@/ui/fields/checks'
import { useFields } from '@/ui/fields/use-fields'
import { AppList } from '@/ui/lists/app-list'
import CampaignIcon from '~icons/material-symbols/campaign-outline-rounded'

export function RetentionCampaignsPage() {
  const campaigns = usePageData(campaignsQuery())
  return (
    <AppScaffold title="حملات الاحتفاظ" onRefresh={campaigns.reload}>
      <div className="@container">
        <div className="grid grid-cols-1 items-start gap-3 @3xl:grid-cols-2">
          <CampaignForm />
          <div>
            <PageState of={campaigns} errorTitle="تعذر تحميل الحملات">
              {rows => (
                <AppList
                  label="الحملات"
                  rows={rows}
                  keyOf={row => row.id ?? row.title}
                  card={campaignCard}
                  cardHeight={80}
                  empty={<AppEmptyState icon={CampaignIcon} title="لا توجد حملات." />}
                />
              )}
            </PageState>
          </div>
        </div>
      </div>
    </AppScaffold>
  )
}

const blankCampaign = { title: '', messageTitle: '', messageBody: '' }

function CampaignForm() {
  const form = useFields(
    blankCampaign,
    { title: required(), messageTitle: required(), messageBody: required() },
    { draft: personalDraft('brintova.new-campaign') },
  )
  const create = useSave(form, values => walletLoyaltyRepository.createCampaign(values), {
    done: 'تم إنشاء الحملة',
    lookIn: 'قائمة الحملات',
    onDone: () => form.refill(blankCampaign),
  })
  return (
    <AppPanel stack title="حملات العملاء" subtitle="أنشئ حملة برسالة من اختيارك. تبقى مسودة حتى ترسلها إدارة المنصة.">
      <SaveForm of={create}>
        <AppTextField label="اسم الحملة" {...form.field('title')} />
        <AppTextField label="عنوان الرسالة" {...form.field('messageTitle')} />
        <AppTextField label="نص الرسالة" lines={3} {...form.field('messageBody')} />
      </SaveForm>
      <AppButton label={create.busy ? 'جاري الإنشاء...' : 'إنشاء حملة'} busy={create.busy} onPress={create.submit} />
    </AppPanel>
  )
}

const campaignCard = ({ title, audienceType, status }: Campaign) => (
  <AppCard padding="px-4 py-1">
    <AppTile
      icon={CampaignIcon}
      title={title}
      text={`${labelIn(campaignAudiences, audienceType)} - ${labelIn(campaignStatuses, status)}`}
    />
  </AppCard>
)
