import { AppSteps } from '@/ui/layout/app-steps'

/** From the cart to the order; the same row on both pages. */
export const CheckoutFlowSteps = ({ current }: { current: number }) => (
  <AppSteps label="خطوات الطلب" steps={['السلة', 'عنوان الشحن', 'الدفع']} current={current} />
)
