export const walletEntryTypes = {
  TOPUP: 'شحن',
  PAYMENT: 'دفع',
  REFUND: 'استرداد',
  POINTS_REDEMPTION: 'استبدال نقاط',
  REFERRAL_REWARD: 'مكافأة إحالة',
  ADJUSTMENT: 'تسوية',
}
export const walletDirections = { CREDIT: 'إضافة', DEBIT: 'خصم' }
export const pointTypes = { EARN: 'اكتساب', REDEEM: 'استبدال', EXPIRE: 'انتهاء صلاحية', ADJUSTMENT: 'تسوية' }
export const pointSources = { ORDER: 'طلب', WALLET: 'المحفظة', REFERRAL: 'إحالة', SERVICE_ORDER: 'أمر صيانة' }
export const referralStatuses = {
  PENDING: 'بانتظار أول نشاط',
  QUALIFIED: 'مؤهلة',
  REWARDED: 'تمت المكافأة',
  CANCELLED: 'ملغاة',
}
