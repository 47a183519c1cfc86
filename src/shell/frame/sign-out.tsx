import { useEffect, useState } from 'react'
import { go } from '@/core/routes/go'
import { within } from '@/core/time/within'
import { authController } from '@/data/auth/auth-controller'
import { confirmLogout } from '@/ui/dialogs/confirm'
import { AppNotice } from '@/ui/feedback/app-notice'

/** Drafts go with the sign-out. Of this one the store knows nothing, and the money may have left. */
export function ToldTransfer() {
  const [isTold, setTold] = useState(false)
  useEffect(() => {
    import('@/data/cart/checkout/checkout-draft').then(
      ({ hasToldTransfer }) => setTold(hasToldTransfer()),
      () => {},
    )
  }, [])
  return (
    isTold && (
      <AppNotice tone="warning">
        أدخلت بيانات تحويل لطلب لم تؤكده بعد. بتسجيل الخروج تُحذف من هذا الجهاز مع السند.
      </AppNotice>
    )
  )
}

/** Asks, and signs out with the press itself: whoever closes the app in that instant is signed out too. */
export async function askSignOut(closeMenu?: () => Promise<void> | void) {
  let leaving: Promise<void> | undefined
  const logout = () => {
    leaving ??= authController.logout(pageIsFree)
  }
  const asked = confirmLogout(logout, <ToldTransfer />)
  const pageIsFree = asked.then(async isSure => {
    // A menu that the phone's back has closed meanwhile never answers.
    if (isSure) await within(1000, Promise.resolve(closeMenu?.())).catch(() => {})
  })
  await pageIsFree
  if (!leaving) return
  await leaving
  go('/login', { replace: true })
}
