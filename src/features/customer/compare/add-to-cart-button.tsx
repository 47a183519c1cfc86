import { AppButton, type AppButtonTone } from '@/ui/buttons/app-button'
import CartIcon from '~icons/material-symbols/add-shopping-cart-rounded'

export interface AddToCartProps {
  busy: boolean
  /** Missing when the offer is sold out. */
  onAdd?: () => void
}

export const AddToCartButton = ({ busy, onAdd, tone }: AddToCartProps & { tone: AppButtonTone }) => (
  <AppButton
    tone={tone}
    icon={CartIcon}
    label="أضف للسلة"
    busy={busy}
    onPress={onAdd}
    className="px-2! whitespace-nowrap"
  />
)
