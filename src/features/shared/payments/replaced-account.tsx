import { AppNotice } from '@/ui/feedback/app-notice'

interface ReplacedAccountProps {
  account: string
  /** Who has replaced it, in so many words. */
  news?: string
  /** They have not paid yet. */
  onNotPaid: () => void
}

/** Stands in the place of the new account until it is known that nobody pays twice. */
export const ReplacedAccount = ({ account, news = 'غيّر المتجر حسابه', onNotPaid }: ReplacedAccountProps) => (
  <AppNotice tone="warning" actionLabel="لم أحوّل بعد" onAction={onNotPaid}>
    {`${news}. إن كنت قد حوّلت إلى ${account} فلا تحوّل مرة أخرى؛ يكفي أن ترفع السند.`}
  </AppNotice>
)
