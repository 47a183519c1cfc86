import type { ReactNode } from 'react'
import { reformatDate } from '@/core/time/dates'
import { missingText } from '@/data/admin/stores/admin-store'
import {
  badgeOf,
  storeStatusLabels,
  storeSubscriptionLabels,
  storeTypeLabel,
  verificationLabels,
} from '@/data/admin/stores/store-labels'
import type { StoreRow } from '@/data/admin/stores/store-row'
import { planMoney } from '@/data/subscriptions/subscription-labels'
import { type AppCardStatusTone, AppIconContainer } from '@/ui/cards/app-card-details'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppNotice } from '@/ui/feedback/app-notice'
import type { Icon } from '@/ui/icon'
import { isolate } from '@/ui/text/isolate'
import PersonIcon from '~icons/material-symbols/person-outline-rounded'
import ReceiptIcon from '~icons/material-symbols/receipt-long-outline-rounded'
import StoreIcon from '~icons/material-symbols/storefront-outline-rounded'
import ShieldIcon from '~icons/material-symbols/verified-user-outline-rounded'
import WarningIcon from '~icons/material-symbols/warning-outline-rounded'
import PlanIcon from '~icons/material-symbols/workspace-premium-outline-rounded'

const dayText = (text: string) => reformatDate(text, 'yyyy-MM-dd') || text.split('T')[0] || 'غير محدد'

export function IntegrationSheet({ store, answer }: { store: StoreRow } & Asked<void>) {
  const { verification, subscription, owner } = store
  const amount = subscription.amount === null ? 'غير محدد' : planMoney(subscription.currency, subscription.amount)
  const missing = missingText(store)
  return (
    <AppDialog kind="sheet" title="ارتباط المتجر بالاعتماد والاشتراك" onDismiss={() => answer()}>
      <p className="mb-2 text-muted">ملخص سريع يساعد الإدارة تتأكد من الاعتماد، سند الدفع، والباقة المفعلة.</p>
      {missing && <AppNotice tone="warning">{missing}</AppNotice>}
      <ul className="divide-y divide-line">
        <LinkedInfoTile icon={StoreIcon} tone="primary" label={store.title}>
          {`${storeTypeLabel(store.type)} • ${badgeOf(store.status, storeStatusLabels).label}`}
        </LinkedInfoTile>
        <LinkedInfoTile icon={ShieldIcon} {...badgeOf(verification.status, verificationLabels)}>
          {verification.exists
            ? `المستندات: ${verification.documentsCount} • تاريخ الطلب: ${dayText(verification.submittedAt)}`
            : 'لا يوجد طلب اعتماد مرتبط بهذا الحساب.'}
        </LinkedInfoTile>
        <LinkedInfoTile icon={PlanIcon} {...badgeOf(subscription.status, storeSubscriptionLabels)}>
          {subscription.exists
            ? `الباقة: ${subscription.planName} • المبلغ: ${amount} • ينتهي: ${dayText(subscription.endsAt)}`
            : 'لا يوجد اشتراك مرتبط بهذا المتجر/الورشة.'}
        </LinkedInfoTile>
        {subscription.hasPaymentProof ? (
          <LinkedInfoTile icon={ReceiptIcon} tone="success" label="سند الدفع موجود">
            {subscription.proofName || 'يمكن مراجعته من تفاصيل الاشتراك/الاعتماد.'}
          </LinkedInfoTile>
        ) : (
          <LinkedInfoTile icon={WarningIcon} tone="warning" label="لا يوجد سند دفع واضح">
            لا تعتمد الحساب قبل رفع أو مراجعة سند الدفع.
          </LinkedInfoTile>
        )}
        {owner && (
          <LinkedInfoTile icon={PersonIcon} tone="info" label={owner.name || 'مالك الحساب'}>
            {owner.phone || owner.email || 'لا توجد بيانات تواصل'}
          </LinkedInfoTile>
        )}
      </ul>
    </AppDialog>
  )
}

function LinkedInfoTile(props: { icon: Icon; tone: AppCardStatusTone; label: string; children: ReactNode }) {
  return (
    <li className="flex items-center gap-3 py-3">
      <AppIconContainer icon={props.icon} tone={props.tone} />
      <div className="min-w-0">
        <p className="font-bold">{isolate(props.label)}</p>
        <p className="text-sm text-muted wrap-anywhere">{isolate(props.children)}</p>
      </div>
    </li>
  )
}
