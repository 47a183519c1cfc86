import type { ConsoleTable } from '../router/page'

export const officePages: ConsoleTable<'office'> = {}
