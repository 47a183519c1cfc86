import { firstMap, firstMaps, firstNumber, firstText, type JsonMap } from '@/core/read/read'
import { dateTimeLabel } from '@/data/maintenance/appointments/appointment'
import { entityName, readNamed } from './readers'

export type WorkshopDashboard = ReturnType<typeof readDashboard>

function readDashboard(dashboard: JsonMap) {
  const figure = (key: string) => firstNumber(dashboard, `summary.${key}`) ?? 0
  const has = (capability: string) => firstMap(dashboard, 'capabilities')[capability] === true
  return {
    workshopName: firstText(dashboard, 'workshop.name'),
    branches: firstMaps(dashboard, 'filters.branches').map(readNamed('فرع')),
    capabilities: {
      services: has('services'),
      bookings: has('bookings'),
      serviceOrders: has('serviceOrders'),
      technicians: has('technicians'),
    },
    summary: {
      activeServices: figure('activeServices'),
      activeTechnicians: figure('activeTechnicians'),
      todayBookings: figure('todayBookings'),
      upcomingBookings: figure('upcomingBookings'),
      pendingBookings: figure('pendingBookings'),
      techniciansOnLeave: figure('techniciansOnLeave'),
      dailyCapacity: figure('dailyCapacity'),
      capacityUtilization: `${Math.trunc(figure('capacityUtilization'))}%`,
      activeOrders: figure('activeOrders'),
    },
    alerts: firstMaps(dashboard, 'alerts').map(alert => ({
      title: firstText(alert, 'title') || '—',
      message: firstText(alert, 'message'),
      route: firstText(alert, 'route'),
    })),
    upcomingBookings: firstMaps(dashboard, 'upcomingBookings')
      .slice(0, 8)
      .map((booking, position) => ({
        position,
        title: `${entityName(booking.service, 'خدمة')} — ${entityName(booking.customer, 'عميل')}`,
        scheduledAt: dateTimeLabel(firstText(booking, 'scheduledAt')),
        branchName: entityName(booking.branch, '—'),
        technicianName: entityName(booking.technician, 'أي فني'),
        status: firstText(booking, 'status'),
      })),
  }
}

export const WorkshopDashboard = { fromMap: readDashboard }
