import { counted } from '@/core/format/counted'
import { followUp } from '@/core/saving/write-or-confirm'
import { missingText } from '@/data/admin/stores/admin-store'
import { adminStoresRepository } from '@/data/admin/stores/admin-stores-repository'
import {
  activeStatuses,
  badgeOf,
  storeStatusLabels,
  storeSubscriptionLabels,
  storeTypeLabel,
  verificationLabels,
} from '@/data/admin/stores/store-labels'
import { type StoreRow, switchedStatus } from '@/data/admin/stores/store-row'
import { adminVerificationsRepository } from '@/data/admin/verifications/admin-verifications-repository'
import { NothingFound } from '@/shell/lists/filter-bar'
import { askReason } from '@/shell/saving/ask-reason'
import { useAction } from '@/shell/saving/use-action'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardStatus, AppCardStatusList } from '@/ui/cards/app-card-details'
import { ask } from '@/ui/dialogs/ask'
import { confirm } from '@/ui/dialogs/confirm'
import { AppActions, type RowActions } from '@/ui/lists/app-actions'
import { AppList } from '@/ui/lists/app-list'
import { isolate } from '@/ui/text/isolate'
import { Joined } from '@/ui/text/joined'
import { OngoingTrade } from '../ongoing-trade'
import { BranchSheet } from './form/branch-sheet'
import { StoreSheet } from './form/store-sheet'
import { IntegrationSheet } from './integration-sheet'
import { liftSuspension } from './lift-suspension'
import { showChangedStore, showWithoutStore } from './shown-stores'

const showIntegration = (store: StoreRow) => ask(IntegrationSheet, { store })

const lookIn = 'قائمة المتاجر'
const suspended = 'تم تعطيل المتجر'

function useStoreActions() {
  const activate = useAction(
    async (id: string, store: StoreRow) => {
      const lifted = await liftSuspension(store)
      await adminStoresRepository.updateStoreStatus(id, 'ACTIVE')
      return lifted
    },
    {
      done: lifted => ['تم تفعيل المتجر', missingText(lifted)].filter(Boolean).join('\n'),
      lookIn,
      // With its approval: whoever switches it off again at once is asked for the reason, which goes to the approval.
      onDone: ({ raw }, id) => showChangedStore(id, { status: 'ACTIVE', latestVerification: raw.latestVerification }),
    },
  )
  const remove = useAction((id: string) => adminStoresRepository.deleteStore(id), {
    done: 'تم حذف المتجر',
    lookIn,
    onDone: (_result, id) => showWithoutStore(id),
  })

  async function deleteStore(store: StoreRow) {
    const sure = await confirm({
      title: 'حذف متجر',
      message: `هل تريد حذف ${store.title}؟ لا تنفذ هذه العملية إلا إذا كان المتجر تجريبياً أو بدون معاملات مهمة.`,
      dependents: <OngoingTrade stores={[store]} />,
      confirmLabel: 'حذف',
      danger: true,
    })
    if (sure) await remove.run(store.id)
  }

  const switchOff = useAction((id: string) => adminStoresRepository.updateStoreStatus(id, 'SUSPENDED'), {
    done: suspended,
    lookIn,
    onDone: (_result, id) => showChangedStore(id, { status: 'SUSPENDED' }),
  })

  /** A reason travels with the suspension of a store's approval, so a store that has none cannot be told one. */
  async function suspend(store: StoreRow) {
    const { id, title, verification: request } = store
    const question = {
      title: `تعطيل ${title}`,
      message: 'لن يظهر للعملاء ولن يستقبل طلبات جديدة حتى تفعّله من جديد.',
      dependents: <OngoingTrade stores={[store]} />,
      danger: true,
    }
    if (!request.id || request.status !== 'APPROVED')
      return (await confirm({ ...question, confirmLabel: 'تعطيل' })) && switchOff.run(id)
    return askReason({
      ...question,
      help: 'يقرؤه المتجر.',
      required: true,
      async send(notes) {
        await adminStoresRepository.updateStoreStatus(id, 'SUSPENDED')
        showChangedStore(id, { status: 'SUSPENDED' })
        return followUp(adminVerificationsRepository.suspendVerification(request.id, { notes, channel: 'BOTH' }))
      },
      done: failure => (failure ? `${suspended}، لكن السبب لم يصله: ${failure}` : suspended),
      submitLabel: 'تعطيل',
    })
  }

  return (store: StoreRow): RowActions => {
    const details = { label: 'تفاصيل الربط', onPress: () => showIntegration(store) }
    if (!store.id) return [details]
    const status = switchedStatus(store)
    return [
      { label: 'تعديل', onPress: () => ask(StoreSheet, { store }) },
      { label: 'فرع', onPress: () => ask(BranchSheet, { store }) },
      details,
      status && {
        label: status === 'ACTIVE' ? 'تفعيل' : 'تعطيل',
        danger: status !== 'ACTIVE',
        busy: activate.busyWith(store.id) || switchOff.busyWith(store.id),
        onPress: () => (status === 'ACTIVE' ? activate.run(store.id, store) : suspend(store)),
      },
      { label: 'حذف', danger: true, busy: remove.busyWith(store.id), onPress: () => deleteStore(store) },
    ]
  }
}

const orUnknown = (text: string) => text || 'غير محدد'
const statusOf = (store: StoreRow) => badgeOf(store.status, storeStatusLabels)
const contactOf = (store: StoreRow) => <Joined parts={[storeTypeLabel(store.type), orUnknown(store.phone)]} />

function Places({ store: { city, governorate, branches } }: { store: StoreRow }) {
  return (
    <div className="text-sm">
      <Joined
        parts={[
          orUnknown(city),
          orUnknown(governorate),
          branches.length ? counted(branches.length, 'فرع', 'فروع') : 'بلا فرع، فلا يستقبل طلبات',
        ]}
      />
      <ul className="text-muted">
        {branches.slice(0, 2).map(branch => (
          <li key={branch.id || branch.title}>
            <Joined parts={[branch.title, branch.city]} />
          </li>
        ))}
        {branches.length > 2 && <li>{isolate(`+${counted(branches.length - 2, 'فرع آخر', 'فروع أخرى')}`)}</li>}
      </ul>
    </div>
  )
}

function Standing({ store: { verification, subscription } }: { store: StoreRow }) {
  const badges = [
    badgeOf(verification.status, verificationLabels),
    badgeOf(subscription.status, storeSubscriptionLabels),
  ]
  const facts = [
    `الباقة: ${subscription.planName}`,
    counted(verification.documentsCount, 'وثيقة اعتماد', 'وثائق اعتماد'),
    subscription.hasPaymentProof ? 'سند الدفع موجود' : 'سند الدفع غير واضح',
  ]
  return (
    <div className="grid grid-cols-1 gap-1">
      <AppCardStatusList items={badges} />
      <p className="text-sm text-muted">
        <Joined parts={facts} />
      </p>
    </div>
  )
}

/** `isFirst` while there is no store at all. */
export function StoresList({ stores, isFirst }: { stores: readonly StoreRow[]; isFirst: boolean }) {
  const actionsOf = useStoreActions()
  return (
    <AppList
      label="نتائج المتاجر والورش"
      steady
      rows={stores}
      keyOf={store => store.id || store.title}
      onOpen={showIntegration}
      actions={actionsOf}
      cardHeight={250}
      empty={
        <NothingFound
          title="لا توجد متاجر مطابقة للفلاتر الحالية."
          message={isFirst ? 'ابدأ بزر «إضافة متجر»، أو اعتمد من يطلب الانضمام.' : undefined}
        />
      }
      columns={[
        { title: 'الجهة', cell: store => store.title, note: contactOf, sortBy: store => store.title },
        { title: 'الموقع والفروع', cell: store => <Places store={store} />, sortBy: store => store.city },
        { title: 'الاعتماد والاشتراك', cell: store => <Standing store={store} /> },
        { title: 'الحالة', cell: store => <AppCardStatus {...statusOf(store)} /> },
      ]}
      card={store => (
        <AppCard
          label={`${store.title} - ${statusOf(store).label}`}
          tone={activeStatuses.includes(store.status) ? 'standard' : 'warning'}
          onPress={() => showIntegration(store)}
          padding="px-4 py-3"
          className="flex flex-col gap-2"
        >
          <div>
            <div className="flex flex-wrap items-start justify-between gap-x-3">
              <span className="min-w-0 flex-[1_1_8rem] font-bold">{isolate(store.title)}</span>
              <AppCardStatus {...statusOf(store)} />
            </div>
            <div className="text-sm text-muted">{contactOf(store)}</div>
          </div>
          <Places store={store} />
          <Standing store={store} />
          <AppActions actions={actionsOf(store)} className="mt-auto flex-wrap" />
        </AppCard>
      )}
    />
  )
}
