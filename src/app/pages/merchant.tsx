import type { ConsoleTable } from '../router/page'

export const merchantPages: ConsoleTable<'merchant'> = {}
