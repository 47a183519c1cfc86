import { AppButton } from '@/ui/buttons/app-button'
import { AppNotice, type AppNoticeTone } from '@/ui/feedback/app-notice'
import { AppProgressBar } from '@/ui/feedback/app-progress-bar'
import { AppRelativeTimeBadge } from '@/ui/feedback/app-relative-time-badge'
import { AppCardSkeletonList } from '@/ui/feedback/skeletons'
import { showSnack } from '@/ui/feedback/snack'
import { StaleNotice } from '@/ui/feedback/stale-notice'
import { AppEmptyState, AppErrorState, AppLoadingState } from '@/ui/feedback/states'
import SearchOffIcon from '~icons/material-symbols/search-off-rounded'
import { longText, nothing, Piece, Row, States } from './frame'

const tones: AppNoticeTone[] = ['info', 'success', 'warning', 'danger']

export function Feedback() {
  return (
    <>
      <Piece name="AppNotice, StaleNotice">
        <StaleNotice message="تعذر تحديث الطلبات. هذه آخر بيانات متاحة." onRetry={nothing} />
        <StaleNotice message="تعذر تحديث الطلبات. هذه آخر بيانات متاحة." onRetry={nothing} retrying />
        <States>
          {tones.map(tone => (
            <AppNotice key={tone} tone={tone}>
              {longText}
            </AppNotice>
          ))}
        </States>
      </Piece>
      <Piece name="showSnack">
        <Row>
          <AppButton outlined label="عادي" onPress={() => showSnack('تم حفظ العنوان')} />
          <AppButton outlined label="نجاح" onPress={() => showSnack('تم إلغاء الطلب', { tone: 'success' })} />
          <AppButton outlined label="فشل" onPress={() => showSnack(longText, { tone: 'danger' })} />
          <AppButton
            outlined
            label="مع تراجع"
            onPress={() => showSnack('حُذفت القطعة', { action: { label: 'تراجع', onPress: nothing } })}
          />
        </Row>
      </Piece>
      <Piece name="AppRelativeTimeBadge, AppProgressBar">
        <Row>
          <AppRelativeTimeBadge time={new Date()} tone="info" />
          <AppRelativeTimeBadge time={new Date(Date.now() - 5_000_000)} />
          <AppRelativeTimeBadge time={new Date(Date.now() - 500_000_000)} tone="error" />
          <AppRelativeTimeBadge time={null} />
        </Row>
        <AppProgressBar label="رفع الملف" value={64} />
        <AppProgressBar label="مؤشر الخطورة" value={82} className="h-1 text-danger" />
        <AppProgressBar label="تحديث" className="h-1 text-primary" />
      </Piece>
      <Piece name="AppEmptyState, AppErrorState, AppLoadingState">
        <States>
          <AppEmptyState
            title="لا توجد نتائج مطابقة"
            message="جرّب اسم القطعة أو SKU/OEM، أو وسّع الفلاتر مثل المدينة والسيارة والسعر."
            icon={SearchOffIcon}
            actionLabel="تعديل الفلاتر"
            onAction={nothing}
          />
          <AppErrorState message="تعذر الوصول إلى الخدمة مؤقتًا. تحقق من الاتصال وحاول مرة أخرى." onRetry={nothing} />
          <AppErrorState message="تعذر الوصول إلى الخدمة مؤقتًا." onRetry={nothing} retrying />
          <AppLoadingState />
        </States>
      </Piece>
      <Piece name="AppCardSkeletonList">
        <States>
          <AppCardSkeletonList />
          <AppCardSkeletonList count={1} pictures />
        </States>
      </Piece>
    </>
  )
}
