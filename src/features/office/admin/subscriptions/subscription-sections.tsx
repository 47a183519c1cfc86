import { subscriptionIdentity, waitsForVerification } from '@/data/admin/subscriptions/subscription-rows'
import type { MerchantSubscriptionModel } from '@/data/subscriptions/subscription-models'
import { NothingFound } from '@/shell/lists/filter-bar'
import { AppEmptyState } from '@/ui/feedback/states'
import { SectionTitle } from '@/ui/layout/section-title'
import { AppList } from '@/ui/lists/app-list'
import { useWidth } from '@/ui/lists/use-width'
import { roomForBoth } from '../../finance/parts/details-list'
import { SubscriptionCard } from './subscription-card'
import { endsSoon, isRunning, sortSubscriptions, waitsForDecision } from './subscription-lists'
import { SubscriptionTable } from './subscription-table'
import type { Reviews } from './use-subscriptions'

type Row = MerchantSubscriptionModel

interface ListView {
  sections: { title: string; subtitle: string; holds: (row: Row) => boolean }[]
  empty: { title: string; message?: string }
}

const views = {
  all: {
    sections: [
      {
        title: 'تجديدات وترقيات قيد المراجعة',
        subtitle: 'طلبات مستقلة لحسابات معتمدة مسبقًا وتحتاج قرار الإدارة.',
        holds: waitsForDecision,
      },
      { title: 'قريبة الانتهاء', subtitle: 'اشتراكات نشطة تحتاج متابعة التجديد قريبًا.', holds: endsSoon },
      {
        title: 'الاشتراكات النشطة',
        subtitle: 'الحسابات المعتمدة التي تستطيع استخدام مزايا الباقة الآن.',
        holds: row => isRunning(row) && !endsSoon(row),
      },
      {
        title: 'حالات أخرى',
        subtitle: 'منتهية أو مرفوضة أو ملغية، محفوظة للمتابعة والسجل.',
        holds: row => !row.isPending && !isRunning(row),
      },
    ],
    empty: { title: 'لا توجد اشتراكات مستقلة هنا. الاشتراكات الأولى المعلّقة تُراجع ضمن طلبات الاعتماد.' },
  },
  review: {
    sections: [
      {
        title: 'تجديدات وترقيات قيد المراجعة',
        subtitle: 'هذه الطلبات فقط لحسابات معتمدة مسبقًا. الاشتراك الأول مرتبط بطلب الاعتماد ولا يملك زر موافقة مستقل.',
        holds: waitsForDecision,
      },
    ],
    empty: {
      title: 'لا توجد طلبات ترقية أو تجديد تحتاج موافقة مستقلة حاليًا.',
      message: 'الاشتراك الأول لا يظهر هنا؛ تتم مراجعته واعتماده مع طلب اعتماد التاجر أو الورشة كقرار واحد.',
    },
  },
  active: {
    sections: [{ title: 'الاشتراكات النشطة', subtitle: 'اشتراكات سارية ومعتمدة حاليًا.', holds: isRunning }],
    empty: { title: 'لا توجد اشتراكات نشطة حاليًا.' },
  },
  expiring: {
    sections: [
      {
        title: 'قريبة الانتهاء',
        subtitle: 'مرتبة حسب الأقرب انتهاءً لمتابعة التجديد.',
        holds: row => !waitsForVerification(row),
      },
    ],
    empty: { title: 'لا توجد اشتراكات قريبة الانتهاء خلال الفترة المحددة.' },
  },
} satisfies Record<string, ListView>

export type ListTab = keyof typeof views
export const isListTab = (tab: string): tab is ListTab => tab in views

interface SubscriptionSectionsProps {
  tab: ListTab
  /** What search and filters have left. */
  rows: readonly Row[]
  /** Those whose provider cannot work until they are decided. */
  urgent: ReadonlySet<Row>
  isNarrowed: boolean
  reviews: Reviews
}

export function SubscriptionSections({ tab, rows, urgent, isNarrowed, reviews }: SubscriptionSectionsProps) {
  const view: ListView = views[tab]
  const byUrgency = (one: Row, other: Row) => Number(urgent.has(other)) - Number(urgent.has(one))
  const ordered =
    tab === 'expiring' ? rows : [...rows].sort((one, other) => byUrgency(one, other) || sortSubscriptions(one, other))
  const sections = view.sections
    .map(section => ({ ...section, rows: ordered.filter(section.holds) }))
    .filter(section => section.rows.length)
  const [box, width] = useWidth<HTMLDivElement>()

  function content() {
    if (!width) return null
    if (!sections.length) return isNarrowed ? <NothingFound /> : <AppEmptyState {...view.empty} />
    // Requests are judged by all that their cards say; the others are looked through.
    if (width >= roomForBoth && tab !== 'review')
      return <SubscriptionTable tab={tab} sections={sections} urgent={urgent} reviews={reviews} />
    return sections.map(({ title, subtitle, rows }) => (
      <div key={title} className="grid grid-cols-1 gap-2">
        <SectionTitle low title={`${title} (${rows.length})`} subtitle={subtitle} />
        <AppList
          label={title}
          steady={tab}
          rows={rows}
          keyOf={subscriptionIdentity}
          card={row => (
            <SubscriptionCard whole={width >= roomForBoth} row={row} isUrgent={urgent.has(row)} reviews={reviews} />
          )}
        />
      </div>
    ))
  }
  return (
    <div ref={box} className="grid grid-cols-1 gap-4">
      {content()}
    </div>
  )
}
