import type { ConsoleTable } from '../router/page'

export const workshopPages: ConsoleTable<'workshop'> = {}
