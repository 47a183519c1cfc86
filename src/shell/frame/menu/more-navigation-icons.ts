/*
 * Maps icon names to their drawings in one plain object, with no component and no lazy loading of
 * its own. Its 51 names are the 24 of the `ConsoleIcon` table and the 27 of the `MenuIcon` table
 * taken together, and none of the six that `NavigationIcon` draws at once. Each drawing is
 * imported statically and held by the same object, so whoever imports the table gets all of them,
 * however few are used.
 */
import AccountBalanceIcon from '~icons/material-symbols/account-balance-outline-rounded'
import AccountBalanceWalletIcon from '~icons/material-symbols/account-balance-wallet-outline'
import AdminPanelSettingsIcon from '~icons/material-symbols/admin-panel-settings-outline-rounded'
import AnalyticsIcon from '~icons/material-symbols/analytics-outline-rounded'
import AssignmentIcon from '~icons/material-symbols/assignment-outline-rounded'
import AssignmentReturnIcon from '~icons/material-symbols/assignment-return-outline-rounded'
import BuildIcon from '~icons/material-symbols/build-outline-rounded'
import CalculateIcon from '~icons/material-symbols/calculate-outline-rounded'
import CampaignIcon from '~icons/material-symbols/campaign-outline-rounded'
import CarRepairIcon from '~icons/material-symbols/car-repair-outline-rounded'
import ConfirmationNumberIcon from '~icons/material-symbols/confirmation-number-outline-rounded'
import DashboardIcon from '~icons/material-symbols/dashboard-outline-rounded'
import DirectionsCarIcon from '~icons/material-symbols/directions-car-outline-rounded'
import EngineeringIcon from '~icons/material-symbols/engineering-outline-rounded'
import EventNoteIcon from '~icons/material-symbols/event-note-outline-rounded'
import FactCheckIcon from '~icons/material-symbols/fact-check-outline-rounded'
import FavoriteIcon from '~icons/material-symbols/favorite-outline-rounded'
import ForumIcon from '~icons/material-symbols/forum-outline-rounded'
import GavelIcon from '~icons/material-symbols/gavel-rounded'
import GroupIcon from '~icons/material-symbols/group-outline-rounded'
import HandshakeIcon from '~icons/material-symbols/handshake-outline-rounded'
import HandymanIcon from '~icons/material-symbols/handyman-outline'
import HelpIcon from '~icons/material-symbols/help-outline-rounded'
import HistoryIcon from '~icons/material-symbols/history-rounded'
import Inventory2Icon from '~icons/material-symbols/inventory-2-outline-rounded'
import InventoryIcon from '~icons/material-symbols/inventory-rounded'
import LocalShippingIcon from '~icons/material-symbols/local-shipping-outline-rounded'
import MapIcon from '~icons/material-symbols/map-outline-rounded'
import MonitoringIcon from '~icons/material-symbols/monitoring-rounded'
import NotificationsIcon from '~icons/material-symbols/notifications-outline-rounded'
import PersonAddIcon from '~icons/material-symbols/person-add-outline-rounded'
import PersonIcon from '~icons/material-symbols/person-outline-rounded'
import PolicyIcon from '~icons/material-symbols/policy-outline-rounded'
import RedeemIcon from '~icons/material-symbols/redeem-rounded'
import ReportIcon from '~icons/material-symbols/report-outline-rounded'
import ReviewsIcon from '~icons/material-symbols/reviews-outline-rounded'
import RuleIcon from '~icons/material-symbols/rule-rounded'
import ScheduleIcon from '~icons/material-symbols/schedule-outline-rounded'
import SecurityIcon from '~icons/material-symbols/security-rounded'
import SellIcon from '~icons/material-symbols/sell-outline'
import SettingsIcon from '~icons/material-symbols/settings-outline-rounded'
import StoreIcon from '~icons/material-symbols/store-outline-rounded'
import StorefrontIcon from '~icons/material-symbols/storefront-outline-rounded'
import SupportAgentIcon from '~icons/material-symbols/support-agent-rounded'
import TranslateIcon from '~icons/material-symbols/translate-rounded'
import TuneIcon from '~icons/material-symbols/tune-rounded'
import UndoIcon from '~icons/material-symbols/undo-rounded'
import UploadFileIcon from '~icons/material-symbols/upload-file-outline-rounded'
import VerifiedUserIcon from '~icons/material-symbols/verified-user-outline-rounded'
import WarehouseIcon from '~icons/material-symbols/warehouse-outline-rounded'
import WorkspacePremiumIcon from '~icons/material-symbols/workspace-premium-outline-rounded'

/**
 * The keys are plain names, while the import paths end differently: most in "-outline-rounded",
 * 'handyman', 'sell' and 'account-balance-wallet' in "-outline", and others such as 'gavel' or
 * 'undo' in "-rounded" alone. A path can therefore not be built from its key; a new entry needs
 * its own import. 'inventory' and 'inventory-2' are two different drawings, not two versions of
 * one entry, so they must not be merged. The type is inferred from the literal, so adding or
 * removing a line also changes the set of names that the type checker accepts as keys.
 */
export const moreNavigationIcons = {
  'account-balance': AccountBalanceIcon,
  'account-balance-wallet': AccountBalanceWalletIcon,
  'admin-panel-settings': AdminPanelSettingsIcon,
  analytics: AnalyticsIcon,
  assignment: AssignmentIcon,
  'assignment-return': AssignmentReturnIcon,
  build: BuildIcon,
  calculate: CalculateIcon,
  campaign: CampaignIcon,
  'car-repair': CarRepairIcon,
  'confirmation-number': ConfirmationNumberIcon,
  dashboard: DashboardIcon,
  'directions-car': DirectionsCarIcon,
  engineering: EngineeringIcon,
  'event-note': EventNoteIcon,
  'fact-check': FactCheckIcon,
  favorite: FavoriteIcon,
  forum: ForumIcon,
  gavel: GavelIcon,
  group: GroupIcon,
  handshake: HandshakeIcon,
  handyman: HandymanIcon,
  help: HelpIcon,
  history: HistoryIcon,
  inventory: InventoryIcon,
  'inventory-2': Inventory2Icon,
  'local-shipping': LocalShippingIcon,
  map: MapIcon,
  monitoring: MonitoringIcon,
  notifications: NotificationsIcon,
  person: PersonIcon,
  'person-add': PersonAddIcon,
  policy: PolicyIcon,
  redeem: RedeemIcon,
  report: ReportIcon,
  reviews: ReviewsIcon,
  rule: RuleIcon,
  schedule: ScheduleIcon,
  security: SecurityIcon,
  sell: SellIcon,
  settings: SettingsIcon,
  store: StoreIcon,
  storefront: StorefrontIcon,
  'support-agent': SupportAgentIcon,
  translate: TranslateIcon,
  tune: TuneIcon,
  undo: UndoIcon,
  'upload-file': UploadFileIcon,
  'verified-user': VerifiedUserIcon,
  warehouse: WarehouseIcon,
  'workspace-premium': WorkspacePremiumIcon,
}
