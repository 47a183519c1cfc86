import { AppButton, type AppButtonTone, AppIconButton } from '@/ui/buttons/app-button'
import { AppCopyButton } from '@/ui/buttons/app-copy-button'
import { AppCard } from '@/ui/cards/app-card'
import { confirm } from '@/ui/dialogs/confirm'
import { AppCountBadge } from '@/ui/feedback/app-count-badge'
import { AppActions } from '@/ui/lists/app-actions'
import DeleteIcon from '~icons/material-symbols/delete-outline-rounded'
import BellIcon from '~icons/material-symbols/notifications-outline-rounded'
import CartIcon from '~icons/material-symbols/shopping-cart-outline-rounded'
import { longText, nothing, Piece, Row } from './frame'

const tones: AppButtonTone[] = ['primary', 'outline', 'soft', 'ghost', 'navy', 'danger']

export function Buttons() {
  return (
    <>
      <Piece name="ما يحذف أو يوقف: danger">
        <Row>
          <AppButton outlined tone="danger" label="إلغاء الطلب" onPress={nothing} />
          <AppButton small outlined tone="danger" label="حظر" onPress={nothing} />
          <AppButton outlined tone="danger" label="غير متاح" />
          <AppIconButton icon={DeleteIcon} label="حذف" className="text-danger" onPress={nothing} />
        </Row>
        <AppActions
          shown={3}
          actions={[
            { label: 'قبول', onPress: nothing },
            { label: 'رفض', onPress: nothing, danger: true },
            { label: 'نسخ', onPress: nothing },
            { label: 'إنهاء العقد', onPress: nothing, danger: true },
          ]}
        />
        <AppButton
          outlined
          label="السؤال قبل الحذف"
          onPress={() =>
            confirm({ title: 'حذف الكوبون', message: 'لا يمكن التراجع.', confirmLabel: 'حذف', danger: true })
          }
        />
      </Piece>
      <Piece name="href">
        <Row>
          <AppButton outlined label="مركز المساعدة" href="/help-center" />
          <AppButton tone="soft" label="نسخ 90915-YZZE1" onPress={nothing} />
        </Row>
      </Piece>
      <Piece name="AppButton">
        {tones.map(tone => (
          <Row key={tone}>
            <AppButton tone={tone} label="إتمام الطلب" onPress={nothing} />
            <AppButton tone={tone} label="أضف للسلة" icon={CartIcon} onPress={nothing} />
            <AppButton tone={tone} label="أضف للسلة" busy onPress={nothing} />
            <AppButton tone={tone} label="غير متاح" />
            <AppButton tone={tone} label="صغير" small onPress={nothing} />
          </Row>
        ))}
        <AppButton wide label="بعرض الشاشة" onPress={nothing} />
        <AppButton wide label={longText} icon={CartIcon} onPress={nothing} />
      </Piece>
      <Piece name="AppButton في بطاقة داكنة">
        <AppCard tone="dark" className="flex flex-wrap gap-3">
          {tones.map(tone => (
            <AppButton key={tone} tone={tone} label="إتمام الطلب" onPress={nothing} />
          ))}
        </AppCard>
      </Piece>
      <Piece name="AppIconButton, AppCountBadge">
        <Row>
          <AppIconButton icon={BellIcon} label="الإشعارات" onPress={nothing} />
          <AppIconButton icon={BellIcon} label="الإشعارات" busy onPress={nothing} />
          <AppIconButton icon={BellIcon} label="الإشعارات" />
          {[0, 3, 42, 128].map(count => (
            <AppCountBadge key={count} count={count}>
              <AppIconButton icon={BellIcon} label="الإشعارات" onPress={nothing} />
            </AppCountBadge>
          ))}
        </Row>
      </Piece>
      <Piece name="AppCopyButton">
        <Row>
          <AppCopyButton text="BRN-2026-00451" label="نسخ رقم الطلب" />
          <AppCopyButton text="BRN-2026-00451" named outlined label="نسخ رقم الطلب" />
          <AppCopyButton text={async () => 'BRN'} named outlined label="نسخ نص يُحمّل أولًا" />
        </Row>
      </Piece>
    </>
  )
}
