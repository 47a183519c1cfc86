import SparklesIcon from '~icons/material-symbols/auto-awesome-outline-rounded'
import PartsIcon from '~icons/material-symbols/build-circle-outline-rounded'
import WorkshopIcon from '~icons/material-symbols/car-repair-outline-rounded'
import CategoriesIcon from '~icons/material-symbols/category-outline-rounded'
import CompareIcon from '~icons/material-symbols/compare-arrows-rounded'
import CarIcon from '~icons/material-symbols/directions-car-outline-rounded'
import HeartIcon from '~icons/material-symbols/favorite-outline-rounded'
import ShippingIcon from '~icons/material-symbols/local-shipping-outline-rounded'
import LocationIcon from '~icons/material-symbols/location-on-outline-rounded'
import BellIcon from '~icons/material-symbols/notifications-outline-rounded'
import PersonIcon from '~icons/material-symbols/person-outline-rounded'
import OrdersIcon from '~icons/material-symbols/receipt-long-outline-rounded'
import SearchIcon from '~icons/material-symbols/search-rounded'
import OfferIcon from '~icons/material-symbols/sell-outline'
import CartIcon from '~icons/material-symbols/shopping-cart-outline-rounded'
import SupportIcon from '~icons/material-symbols/support-agent'
import VerifiedIcon from '~icons/material-symbols/verified-outline-rounded'

const icons = {
  orders: OrdersIcon,
  vehicle: CarIcon,
  favorite: HeartIcon,
  cart: CartIcon,
  search: SearchIcon,
  compare: CompareIcon,
  offer: OfferIcon,
  categories: CategoriesIcon,
  notifications: BellIcon,
  account: PersonIcon,
  parts: PartsIcon,
  workshop: WorkshopIcon,
  support: SupportIcon,
  verified: VerifiedIcon,
  shipping: ShippingIcon,
  location: LocationIcon,
}

/** The server names icons by a code. */
export const iconOf = (code: string) => (Object.hasOwn(icons, code) ? icons[code as keyof typeof icons] : SparklesIcon)
