/*
 * Holds the last table in a chain of three that draws a menu entry's icon by name.
 * `NavigationIcon` looks in its own small table first, then loads `ConsoleIcon`, which loads this
 * one for names it does not hold either. A name such as 'tune' therefore passes both earlier
 * tables and waits for two imports in turn, with an empty box of the icon's size in its place.
 * Importing this module statically from an earlier link would pull its drawings into that link's
 * code and undo the split.
 */
import AccountBalanceIcon from '~icons/material-symbols/account-balance-outline-rounded'
import AdminPanelSettingsIcon from '~icons/material-symbols/admin-panel-settings-outline-rounded'
import AnalyticsIcon from '~icons/material-symbols/analytics-outline-rounded'
import AssignmentIcon from '~icons/material-symbols/assignment-outline-rounded'
import AssignmentReturnIcon from '~icons/material-symbols/assignment-return-outline-rounded'
import CampaignIcon from '~icons/material-symbols/campaign-outline-rounded'
import DirectionsCarIcon from '~icons/material-symbols/directions-car-outline-rounded'
import EngineeringIcon from '~icons/material-symbols/engineering-outline-rounded'
import FavoriteIcon from '~icons/material-symbols/favorite-outline-rounded'
import GavelIcon from '~icons/material-symbols/gavel-rounded'
import HandymanIcon from '~icons/material-symbols/handyman-outline'
import HelpIcon from '~icons/material-symbols/help-outline-rounded'
import HistoryIcon from '~icons/material-symbols/history-rounded'
import MapIcon from '~icons/material-symbols/map-outline-rounded'
import MonitoringIcon from '~icons/material-symbols/monitoring-rounded'
import NotificationsIcon from '~icons/material-symbols/notifications-outline-rounded'
import PersonAddIcon from '~icons/material-symbols/person-add-outline-rounded'
import PersonIcon from '~icons/material-symbols/person-outline-rounded'
import PolicyIcon from '~icons/material-symbols/policy-outline-rounded'
import RedeemIcon from '~icons/material-symbols/redeem-rounded'
import RuleIcon from '~icons/material-symbols/rule-rounded'
import SecurityIcon from '~icons/material-symbols/security-rounded'
import SellIcon from '~icons/material-symbols/sell-outline'
import StoreIcon from '~icons/material-symbols/store-outline-rounded'
import StorefrontIcon from '~icons/material-symbols/storefront-outline-rounded'
import TranslateIcon from '~icons/material-symbols/translate-rounded'
import TuneIcon from '~icons/material-symbols/tune-rounded'
import { iconsOf } from './icons-of'

/**
 * No loader is passed, so the search ends here: a name that is in none of the three tables draws
 * nothing, and the entry keeps only its label. The keys are the names that navigation entries
 * carry in `icon`, so renaming one here means renaming it there too. A name repeated from an
 * earlier table would never be reached, because that table answers first. An icon needed in a
 * bottom bar belongs in `ConsoleIcon`, where it arrives one import sooner.
 */
export const MenuIcon = iconsOf({
  'account-balance': AccountBalanceIcon,
  'admin-panel-settings': AdminPanelSettingsIcon,
  analytics: AnalyticsIcon,
  assignment: AssignmentIcon,
  'assignment-return': AssignmentReturnIcon,
  campaign: CampaignIcon,
  'directions-car': DirectionsCarIcon,
  engineering: EngineeringIcon,
  favorite: FavoriteIcon,
  gavel: GavelIcon,
  handyman: HandymanIcon,
  help: HelpIcon,
  history: HistoryIcon,
  map: MapIcon,
  monitoring: MonitoringIcon,
  notifications: NotificationsIcon,
  person: PersonIcon,
  'person-add': PersonAddIcon,
  policy: PolicyIcon,
  redeem: RedeemIcon,
  rule: RuleIcon,
  security: SecurityIcon,
  sell: SellIcon,
  store: StoreIcon,
  storefront: StorefrontIcon,
  translate: TranslateIcon,
  tune: TuneIcon,
})
