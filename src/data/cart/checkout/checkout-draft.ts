import { personalDraft } from '@/data/auth/personal-draft'

/** Under which the device keeps what was chosen and typed in the checkout. */
export const checkoutDraftKey = 'brintova.checkout'

/** Whether a transfer was told there whose order is not placed yet. The store knows nothing of it, and it goes with the draft. */
export const hasToldTransfer = () =>
  typeof personalDraft<{ paidAmount: number }>(checkoutDraftKey).read().paidAmount === 'number'
