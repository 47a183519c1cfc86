import { AppButton, AppIconButton } from '@/ui/buttons/app-button'
import type { AppCardStatusProps } from '@/ui/cards/app-card-details'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppCommercePrice } from '@/ui/commerce/app-commerce-price'
import { AppCommerceStickyActionBar } from '@/ui/commerce/app-commerce-sticky-action-bar'
import { AppCommerceTrustStrip } from '@/ui/commerce/app-commerce-trust-strip'
import { AppCouponCard } from '@/ui/commerce/app-coupon-card'
import { AppHeroFigures } from '@/ui/commerce/app-hero-figures'
import { AppProductCard } from '@/ui/commerce/app-product-card'
import { AppStoreCard, AppWorkshopCard } from '@/ui/commerce/app-provider-card'
import { AppCarousel } from '@/ui/layout/app-carousel'
import CheckIcon from '~icons/material-symbols/check-circle-outline-rounded'
import CarIcon from '~icons/material-symbols/directions-car-outline-rounded'
import PlaceIcon from '~icons/material-symbols/location-on-outline-rounded'
import OfferIcon from '~icons/material-symbols/sell-outline-rounded'
import ShieldIcon from '~icons/material-symbols/shield-outline-rounded'
import CartIcon from '~icons/material-symbols/shopping-cart-checkout-rounded'
import StoreIcon from '~icons/material-symbols/storefront-outline-rounded'
import TuneIcon from '~icons/material-symbols/tune-rounded'
import { Picture } from '../picture'
import { longText, nothing, Piece, States } from './frame'

const statuses: AppCardStatusProps[] = [
  { icon: CarIcon, tone: 'success', label: 'متوافق مع سيارتك' },
  { icon: StoreIcon, tone: 'primary', label: 'متجر' },
  { icon: CheckIcon, tone: 'success', label: 'متوفر' },
]
const place = [{ icon: PlaceIcon, text: 'صنعاء - شارع الستين' }]
const offer: AppCardStatusProps = { icon: OfferIcon, tone: 'error', label: 'عرض' }

export function Commerce() {
  return (
    <>
      <Piece name="AppCommerceHero, AppHeroFigures">
        <States>
          <AppCommerceHero
            eyebrow="الخطوة 1 من 3 • مراجعة السلة"
            title="سلتك جاهزة للمراجعة"
            subtitle="2 منتجات • 4 قطعة • 1 مزود"
            icon={CartIcon}
            actionLabel="نسخ الملخص"
            onAction={nothing}
            secondaryLabel="تفريغ السلة"
            onSecondary={nothing}
          />
          <AppCommerceHero
            title="إدارة المنتجات وطلبات المنتجات"
            subtitle={longText}
            icon={StoreIcon}
            actionLabel="إضافة منتج لمزود"
            onAction={nothing}
            trailing={<AppIconButton icon={TuneIcon} label="الفلاتر" onPress={nothing} className="bg-white/12" />}
          />
          <AppCommerceHero title="10452">
            <AppHeroFigures
              figures={[
                ['قيد التجهيز', 'حالة الطلب الحالية'],
                ['21300 YER', 'إجمالي قيمة الطلب'],
                [longText, 'مزود الطلب'],
              ]}
            />
          </AppCommerceHero>
        </States>
      </Piece>
      <Piece name="AppProductCard, AppCarousel">
        <AppCarousel label="عروض مخفضة" items="*:w-56">
          {[140, 30, 210, 280, 60, 100].map((hue, index) => (
            <AppProductCard
              key={hue}
              title={index % 2 ? 'فلتر زيت هايلوكس' : longText}
              image={<Picture hue={hue} />}
              price="15000"
              currency="YER"
              oldPrice={index % 3 ? null : '18500 YER'}
              badge={index % 3 ? null : offer}
              statuses={statuses.slice(index % 3)}
              meta={place}
              onPress={nothing}
            />
          ))}
        </AppCarousel>
      </Piece>
      <Piece name="AppCommercePrice">
        <States>
          <AppCommercePrice amount="15000" currency="YER" size="small" />
          <AppCommercePrice amount="15000" currency="YER" oldAmount="18500 YER" note="-19%" />
          <AppCommercePrice amount="1,215,000" currency="YER" note="شامل التوصيل" size="large" />
        </States>
      </Piece>
      <Piece name="AppStoreCard, AppWorkshopCard">
        <States>
          <AppStoreCard
            name="مؤسسة النور لقطع الغيار"
            subtitle="متجر قطع تويوتا ونيسان"
            status={{ icon: CheckIcon, tone: 'success', label: 'موثق' }}
            tags={['توصيل', 'ضمان', 'أصلي']}
            meta={place}
            onPress={nothing}
          />
          <AppWorkshopCard
            name="خدمات الورش"
            subtitle="احجز خدمة أو تابع صيانة السيارة تويوتا هايلوكس 2018 من مكان واحد."
            status={{ icon: CheckIcon, tone: 'success', label: 'حجز ومتابعة' }}
            meta={place}
            actions={
              <>
                <AppButton label="احجز خدمة" onPress={nothing} />
                <AppButton outlined label="طلبات الصيانة" onPress={nothing} />
              </>
            }
          />
        </States>
      </Piece>
      <Piece name="AppCouponCard">
        <States>
          <AppCouponCard
            code="EID2026"
            title="خصم العيد على الفرامل"
            text="خصم 10% على كل طلب يزيد على 20000 ريال حتى نهاية الشهر."
            status={{ icon: CheckIcon, tone: 'success', label: 'متاح' }}
            meta={[{ icon: OfferIcon, text: 'توفير حتى 5000' }, ...place]}
            actions={
              <>
                <AppButton label="استخدام" onPress={nothing} />
                <AppButton outlined label="نسخ" onPress={nothing} />
              </>
            }
          />
          <AppCouponCard code="WELCOME" title={longText} />
        </States>
      </Piece>
      <Piece name="AppCommerceTrustStrip">
        <AppCommerceTrustStrip
          items={[
            { icon: ShieldIcon, title: 'مراجعة قبل الدفع', caption: 'لن يُنفذ الطلب قبل تأكيد بياناتك' },
            { icon: PlaceIcon, title: 'عنوان واضح', caption: 'اختر موقع التسليم المناسب', tone: 'info' },
          ]}
        />
      </Piece>
      <Piece name="AppCommerceStickyActionBar">
        <div className="border-t border-line bg-surface px-4 py-3">
          <AppCommerceStickyActionBar
            label="أضف للسلة"
            icon={CartIcon}
            onPress={nothing}
            secondaryLabel="تواصل"
            onSecondary={nothing}
            summary={<AppCommercePrice amount="15000" currency="YER" oldAmount="18500 YER" />}
          />
        </div>
      </Piece>
    </>
  )
}
