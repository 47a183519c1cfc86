import AccountBalanceWalletIcon from '~icons/material-symbols/account-balance-wallet-outline'
import BuildIcon from '~icons/material-symbols/build-outline-rounded'
import CalculateIcon from '~icons/material-symbols/calculate-outline-rounded'
import CarRepairIcon from '~icons/material-symbols/car-repair-outline-rounded'
import ConfirmationNumberIcon from '~icons/material-symbols/confirmation-number-outline-rounded'
import DashboardIcon from '~icons/material-symbols/dashboard-outline-rounded'
import EventNoteIcon from '~icons/material-symbols/event-note-outline-rounded'
import FactCheckIcon from '~icons/material-symbols/fact-check-outline-rounded'
import ForumIcon from '~icons/material-symbols/forum-outline-rounded'
import GroupIcon from '~icons/material-symbols/group-outline-rounded'
import HandshakeIcon from '~icons/material-symbols/handshake-outline-rounded'
import Inventory2Icon from '~icons/material-symbols/inventory-2-outline-rounded'
import InventoryIcon from '~icons/material-symbols/inventory-rounded'
import LocalShippingIcon from '~icons/material-symbols/local-shipping-outline-rounded'
import ReportIcon from '~icons/material-symbols/report-outline-rounded'
import ReviewsIcon from '~icons/material-symbols/reviews-outline-rounded'
import ScheduleIcon from '~icons/material-symbols/schedule-outline-rounded'
import SettingsIcon from '~icons/material-symbols/settings-outline-rounded'
import SupportAgentIcon from '~icons/material-symbols/support-agent-rounded'
import UndoIcon from '~icons/material-symbols/undo-rounded'
import UploadFileIcon from '~icons/material-symbols/upload-file-outline-rounded'
import VerifiedUserIcon from '~icons/material-symbols/verified-user-outline-rounded'
import WarehouseIcon from '~icons/material-symbols/warehouse-outline-rounded'
import WorkspacePremiumIcon from '~icons/material-symbols/workspace-premium-outline-rounded'
import { iconsOf } from './icons-of'

/** What stands in the bottom bars of the consoles. The others are drawn only in a menu that is open. */
export const ConsoleIcon = iconsOf(
  {
    'account-balance-wallet': AccountBalanceWalletIcon,
    build: BuildIcon,
    calculate: CalculateIcon,
    'car-repair': CarRepairIcon,
    'confirmation-number': ConfirmationNumberIcon,
    dashboard: DashboardIcon,
    'event-note': EventNoteIcon,
    'fact-check': FactCheckIcon,
    forum: ForumIcon,
    group: GroupIcon,
    handshake: HandshakeIcon,
    inventory: InventoryIcon,
    'inventory-2': Inventory2Icon,
    'local-shipping': LocalShippingIcon,
    report: ReportIcon,
    reviews: ReviewsIcon,
    schedule: ScheduleIcon,
    settings: SettingsIcon,
    'support-agent': SupportAgentIcon,
    undo: UndoIcon,
    'upload-file': UploadFileIcon,
    'verified-user': VerifiedUserIcon,
    warehouse: WarehouseIcon,
    'workspace-premium': WorkspacePremiumIcon,
  },
  async () => (await import('./menu-icons')).MenuIcon,
)
