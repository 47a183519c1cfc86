import { AppButton, type AppButtonTone, AppIconButton } from '@/ui/buttons/app-button'
import { AppCopyButton } from '@/ui/buttons/app-copy-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppCountBadge } from '@/ui/feedback/app-count-badge'
import BellIcon from '~icons/material-symbols/notifications-outline-rounded'
import CartIcon from '~icons/material-symbols/shopping-cart-outline-rounded'
import { longText, nothing, Piece, Row } from './frame'

const tones: AppButtonTone[] = ['primary', 'outline', 'soft', 'ghost', 'navy', 'danger']

export function Buttons() {
  return (
    <>
      <Piece name="href, tone danger with outlined">
        <Row>
          <AppButton outlined label="مركز المساعدة" href="/help-center" />
          <AppButton outlined tone="danger" label="إلغاء الطلب" onPress={nothing} />
          <AppButton tone="soft" label="نسخ 90915-YZZE1" onPress={nothing} />
        </Row>
      </Piece>{' '}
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
