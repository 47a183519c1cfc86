import { useMemo } from 'react'
import { passes } from '@/core/search/row-search'
import { choicesOf, labelIn } from '@/core/texts/labels'
import { tr } from '@/core/texts/texts'
import { type AdminCoupon, couponScopes, couponStatuses, couponTypes } from '@/data/admin/coupons/admin-coupon'
import { adminCouponsQuery } from '@/data/admin/coupons/admin-coupons-queries'
import { type Campaign, campaignAudiences, campaignStatuses } from '@/data/rewards/campaign'
import { campaignsQuery } from '@/data/rewards/rewards-queries'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { FilterBar } from '@/shell/lists/filter-bar'
import { type Filters, useFilters } from '@/shell/lists/use-filters'
import { useSearch } from '@/shell/lists/use-search'
import { PageState } from '@/shell/page/page-state'
import { type PageData, usePageData } from '@/shell/page/use-page-data'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppHeroFigures } from '@/ui/commerce/app-hero-figures'
import { ask } from '@/ui/dialogs/ask'
import { AppLoadingState } from '@/ui/feedback/states'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppTabs } from '@/ui/layout/app-tabs'
import AddIcon from '~icons/material-symbols/add-rounded'
import CampaignIcon from '~icons/material-symbols/campaign-outline-rounded'
import CouponIcon from '~icons/material-symbols/confirmation-number-outline-rounded'
import { CampaignEditor } from './campaign-editor'
import { CampaignList } from './campaign-list'
import { CouponEditor } from './coupon-editor'
import { CouponList } from './coupon-list'

const noFilters = { q: '', status: 'ALL', discountType: 'ALL', scope: 'ALL', audienceType: 'ALL' }
type WithFilters = { filters: Filters<typeof noFilters> }

const countIn = (rows: readonly { status: string }[] | undefined, status = 'ALL') =>
  rows?.filter(row => passes(status, row.status)).length ?? '—'

export function AdminCouponsPage() {
  const coupons = usePageData(adminCouponsQuery())
  const campaigns = usePageData(campaignsQuery())
  const filters = useFilters('admin-coupons', noFilters)
  const section = useFilters('admin-coupons-section', { chosen: 'COUPONS' }).field('chosen')
  const reload = () => Promise.all([coupons.reload(), campaigns.reload()])
  const tabs = [
    { value: 'COUPONS', label: 'الكوبونات', icon: CouponIcon },
    { value: 'CAMPAIGNS', label: 'الحملات', icon: CampaignIcon },
  ]
  return (
    <AppScaffold title="الكوبونات والحملات" onRefresh={reload}>
      <div className="mb-3 grid grid-cols-1 gap-3">
        <AppCommerceHero
          low
          title="مركز الكوبونات والحملات"
          subtitle="إدارة الخصومات، التوصيل المجاني، وحملات الاحتفاظ من مكان واحد."
        >
          <AppHeroFigures
            figures={[
              [countIn(coupons.data, 'ACTIVE'), 'كوبونات نشطة'],
              [countIn(campaigns.data, 'SENT'), 'حملات مرسلة'],
              [countIn(coupons.data), 'إجمالي الكوبونات'],
              [countIn(campaigns.data), 'إجمالي الحملات'],
            ]}
          />
        </AppCommerceHero>
        <AppTabs label="القسم" tabs={tabs} {...section} />
      </div>
      {section.value === 'COUPONS' ? (
        <Coupons page={coupons} filters={filters} />
      ) : (
        <Campaigns page={campaigns} filters={filters} />
      )}
    </AppScaffold>
  )
}

const couponWords = (one: AdminCoupon) => [
  one.code,
  one.titleAr,
  one.titleEn,
  one.description,
  one.status,
  one.discountType,
  one.scope,
]

function Coupons({ page, filters }: { page: PageData<AdminCoupon[]> } & WithFilters) {
  const { q, status, discountType, scope } = filters.values
  const searched = useSearch(page.data, q, couponWords)
  const found = useMemo(
    () =>
      searched.filter(
        one => passes(status, one.status) && passes(discountType, one.discountType) && passes(scope, one.scope),
      ),
    [searched, status, discountType, scope],
  )
  return (
    <>
      <FilterBar
        filters={filters}
        hint={tr('common.search')}
        fields={CouponFilters}
        found={page.data && found.length}
        action={<AppButton small icon={AddIcon} label="إضافة كوبون" onPress={() => ask(CouponEditor, {})} />}
      />
      <PageState
        of={page}
        errorTitle="تعذر تحميل الكوبونات"
        loading={<AppLoadingState text="جاري تحميل الكوبونات..." />}
      >
        {() => <CouponList coupons={found} />}
      </PageState>
    </>
  )
}

const campaignWords = (one: Campaign) => [
  one.title,
  one.messageTitle,
  one.messageBody,
  one.status,
  one.audienceType,
  one.channel,
  one.couponCode,
]

function Campaigns({ page, filters }: { page: PageData<Campaign[]> } & WithFilters) {
  const { q, status, audienceType } = filters.values
  const searched = useSearch(page.data, q, campaignWords)
  const found = useMemo(
    () => searched.filter(one => passes(status, one.status) && passes(audienceType, one.audienceType)),
    [searched, status, audienceType],
  )
  return (
    <>
      <FilterBar
        filters={filters}
        hint={tr('common.search')}
        fields={CampaignFilters}
        found={page.data && found.length}
        action={<AppButton small icon={AddIcon} label="إضافة حملة" onPress={() => ask(CampaignEditor, {})} />}
      />
      <PageState of={page} errorTitle="تعذر تحميل الحملات" loading={<AppLoadingState text="جاري تحميل الحملات..." />}>
        {() => <CampaignList campaigns={found} />}
      </PageState>
    </>
  )
}

/** Both sections share one status, so it may hold a choice of the other's. */
function StatusFilter({ filters, labels }: WithFilters & { labels: Record<string, string> }) {
  return (
    <AppDropdown
      label="الحالة"
      choices={choicesOf({ ALL: 'كل الحالات', ...labels })}
      heldLabel={labelIn({ ...campaignStatuses, ...couponStatuses }, filters.values.status)}
      {...filters.field('status')}
    />
  )
}

function CouponFilters({ filters }: WithFilters) {
  return (
    <>
      <StatusFilter filters={filters} labels={couponStatuses} />
      <AppDropdown
        label="نوع الخصم"
        choices={choicesOf({ ALL: 'كل الأنواع', ...couponTypes })}
        {...filters.field('discountType')}
      />
      <AppDropdown
        label="النطاق"
        choices={choicesOf({ ...couponScopes, ALL: 'كل النطاقات' })}
        {...filters.field('scope')}
      />
    </>
  )
}

function CampaignFilters({ filters }: WithFilters) {
  const { DRAFT, SENT, CANCELLED } = campaignStatuses
  return (
    <>
      <StatusFilter filters={filters} labels={{ DRAFT, SENT, CANCELLED }} />
      <AppDropdown
        label="الجمهور"
        choices={choicesOf({ ALL: 'كل الجماهير', ...campaignAudiences })}
        {...filters.field('audienceType')}
      />
    </>
  )
}
