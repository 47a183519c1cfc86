import type { ConsoleTable } from '../router/page'

export const driverPages: ConsoleTable<'driver'> = {}
